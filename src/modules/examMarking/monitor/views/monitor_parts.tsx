/*
 * Small display pieces for the monitor screens: dots and counts for who is online, bars that offer
 * a choice, row buttons and labelled figures. The larger ones are built from the smaller, as
 * `WheelBar` from `ChoiceBar`. None of them holds state; what is chosen lives with the caller and
 * returns to it through a callback.
 */
import type { ReactNode } from 'react'
import { MenuArrow } from '../../../../common/icons/arrows'
import { CommonTextPickerSheet } from '../../../../common/pickers/common_text_picker_sheet'
import { ZVSingleBtn } from '../../../../kit/buttons/zv_single_btn'
import { ZVSmallBtn } from '../../../../kit/buttons/zv_small_btn'
import { ZVSheet } from '../../../../kit/sheets/zv_sheet'
import './monitor_parts.css'

/** A text behind the dot that tells who is online. */
export function OnlineName({ isOnline, children }: { isOnline: boolean; children: string }) {
  return (
    <span className="monitor-online-name">
      <i role="img" aria-label={isOnline ? '在线' : '离线'} data-online={isOnline} />
      <span>{children}</span>
    </span>
  )
}

export function OnlineCounts({ people }: { people: readonly { isOnline: boolean }[] | undefined }) {
  // no figure before they have loaded
  if (!people) return null
  // Whoever is not online counts as offline, so 5 people with 2 online give 2 and 3, and an empty
  // list gives 0 and 0.
  const online = people.filter(({ isOnline }) => isOnline).length
  return (
    <span className="monitor-online-counts">
      <OnlineName isOnline>{`在线 ${online}`}</OnlineName>
      <OnlineName isOnline={false}>{`离线 ${people.length - online}`}</OnlineName>
    </span>
  )
}

/** Names the school, class or question that is shown. A tap offers the others. */
export function ChoiceBar(props: { name: string; onTap: () => void; children?: ReactNode }) {
  // The children stand beside the button, not in it, so a tap on them does not call `onTap`.
  return (
    <div className="monitor-choice-bar">
      <ZVSingleBtn callBack={props.onTap} clickGap={400} className="monitor-choice-bar__choice">
        <span>{props.name}</span>
        <MenuArrow />
      </ZVSingleBtn>
      {props.children}
    </div>
  )
}

interface WheelBarProps {
  title: string
  names: readonly string[]
  /**
   * Counts from 0 within `names`.
   */
  index: number
  onSelected: (index: number) => void
  children?: ReactNode
}

/** A `ChoiceBar` that opens a wheel. */
export function WheelBar({ title, names, index, onSelected, children }: WheelBarProps) {
  // The sheet is built from the props of the render in which the bar was tapped; names that change
  // later do not reach it through this closure.
  const choose = () =>
    ZVSheet.sheet(() => (
      <CommonTextPickerSheet {...{ title, onSelected }} dataSource={names} selectedIndex={index} />
    ))
  // An index without a name, such as 0 while `names` is empty, shows an empty text.
  return (
    <ChoiceBar name={names[index] ?? ''} onTap={choose}>
      {children}
    </ChoiceBar>
  )
}

interface RowButtonProps {
  children: string
  isEnabled?: boolean
  isOutlined?: boolean
  onTap: () => void
}

/**
 * A disabled button stays in the row but gets no callback, so `onTap` can't run. The comparison
 * with `true` turns an omitted `isOutlined` into a plain false.
 */
export function RowButton({ children, isEnabled = true, isOutlined, onTap }: RowButtonProps) {
  return (
    <ZVSmallBtn
      callBack={isEnabled ? onTap : undefined}
      nullClickGray={isOutlined === true}
      className={`monitor-row-button ${isOutlined ? 'monitor-row-button--outlined' : ''}`}
    >
      {children}
    </ZVSmallBtn>
  )
}

/** A grey label and its dark value. */
export function Figure({ label, children }: { label: string; children: ReactNode }) {
  return (
    <span className="monitor-figure">
      <span>{label}</span>
      {children}
    </span>
  )
}
