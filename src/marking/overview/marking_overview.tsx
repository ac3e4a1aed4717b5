/*
 * Lays out a marking overview from slots that its caller fills: facts on top, then a card with
 * title, counts, hints and body, then the footer. The smaller parts below are made to go into
 * those slots. Nothing here keeps state: the way of marking and the missing students come in as
 * props, and a new choice goes out through `onWay`.
 */
import type { ReactNode } from 'react'
import { RowArrow } from '../../common/icons/arrows'
import { CommonTextPickerSheet } from '../../common/pickers/common_text_picker_sheet'
import { ZVInkWell } from '../../kit/buttons/zv_ink_well'
import { ZVSheet } from '../../kit/sheets/zv_sheet'
import { UnSubmitStudentSheet } from './un_submit_student_sheet'
import './marking_overview.css'

interface MarkingOverviewProps {
  facts: ReactNode
  title: string
  /** At the other end of the title's line. */
  counts?: ReactNode
  /**
   * Joined with line breaks into one paragraph. Without hints, or with an empty list, that
   * paragraph is left out.
   */
  hints?: readonly string[]
  children: ReactNode
  footer: ReactNode
}

/** The page that shows how far the marking of a homework or a classwork has come. */
export function MarkingOverview(props: MarkingOverviewProps) {
  const { facts, title, counts, hints = [], children, footer } = props
  return (
    <div className="marking-overview">
      <div className="marking-overview__facts">{facts}</div>
      <section className="marking-overview__card">
        <div className="marking-overview__summary">
          <h2 className="marking-overview__title">{title}</h2>
          {counts}
        </div>
        {hints.length > 0 && <p className="marking-overview__hint">{hints.join('\n')}</p>}
        <div className="marking-overview__body">{children}</div>
      </section>
      {footer}
    </div>
  )
}

interface OverviewCountProps {
  group: 'waiting' | 'marked'
  children: number
}

/** How many wait, or are marked, in the colour of that. */
export function OverviewCount({ group, children }: OverviewCountProps) {
  // The group becomes part of the class name, so "waiting" gives `overview-count--waiting`. A new
  // group needs a style of that name.
  return <em className={`overview-count--${group}`}>{children}</em>
}

export function OverviewFact({ name, children }: { name: string; children: ReactNode }) {
  return (
    <div className="marking-overview__fact">
      {name}
      <span>{children}</span>
    </div>
  )
}

interface OverviewClassFactsProps {
  isByQuestion: boolean
  /**
   * Gets true when the first way, by question, is picked.
   */
  onWay: (isByQuestion: boolean) => void
  /** Those who have not handed in. Absent until that is known. */
  missing: readonly { stuName: string }[] | undefined
}

export function OverviewClassFacts({ isByQuestion, onWay, missing }: OverviewClassFactsProps) {
  // The order counts: index 0 must stay the way by question, because both `way` and `onSelected`
  // translate between index and flag by it.
  const ways = ['按题批改', '按人批改']
  const way = isByQuestion ? 0 : 1
  const wayPicker = () => (
    <CommonTextPickerSheet
      title="选择批改方式"
      dataSource={ways}
      selectedIndex={way}
      onSelected={(index) => onWay(index === 0)}
    />
  )
  // The fallback only satisfies the type, as the row that opens this sheet is drawn once `missing`
  // is known. An empty list counts as known: the row then shows 0 and still opens.
  const missingSheet = () => <UnSubmitStudentSheet students={missing ?? []} />
  return (
    <>
      <SheetFact name="批改方式" sheet={wayPicker}>
        {ways[way]}
      </SheetFact>
      {missing ? (
        <SheetFact name="未提交" sheet={missingSheet}>
          <em>{missing.length}</em> 人
        </SheetFact>
      ) : (
        <OverviewFact name="未提交">{null}</OverviewFact>
      )}
    </>
  )
}

/**
 * A fact that opens a sheet when tapped. The sheet comes as a function, so its content isn't built
 * while the page itself is drawn.
 */
function SheetFact(props: { name: string; sheet: () => ReactNode; children: ReactNode }) {
  return (
    <ZVInkWell
      callBack={() => ZVSheet.sheet(props.sheet)}
      clickGap={300}
      className="marking-overview__fact"
    >
      {props.name}
      <span>{props.children}</span>
      <RowArrow />
    </ZVInkWell>
  )
}
