import type { ReactNode } from 'react'
import { ZVSingleBtnView } from '../../../kit/buttons/zv_single_btn_view'
import { scoreSteps, stepsUpTo } from '../scores/score_values'
import { MarkingCommonPicker } from './marking_common_picker'
import {
  MarkingSettingChoice,
  MarkingSettingOption,
  MarkingSettingRow,
} from './marking_setting_row'
import { ZVSwitch } from '../../../kit/buttons/zv_switch'
import { ZVPopupList } from '../../../kit/sheets/zv_popup_list'
import './marking_setting_sheet.css'

// The sheet of settings, and the rows that it has in every kind of marking

export function MarkingSettingSheet(props: { confirm: () => void; children: ReactNode }) {
  return (
    <MarkingCommonPicker title="设置">
      <div className="marking-setting-sheet">
        <ZVPopupList className="marking-setting-sheet__rows">{props.children}</ZVPopupList>
        <ZVSingleBtnView title="确定" callBack={props.confirm} bgColor="var(--main-color)" />
      </div>
    </MarkingCommonPicker>
  )
}

/** Each is a limit, unless it `isNote`. */
export function MarkingSettingTips({
  tips,
}: {
  tips: readonly { text: string; isNote?: boolean }[]
}) {
  if (tips.length === 0) return null
  return (
    <ol className="marking-setting-sheet__tips">
      {tips.map(({ text, isNote }) => (
        <li key={text} className={isNote ? 'marking-setting-sheet__note' : undefined}>
          {text}
        </li>
      ))}
    </ol>
  )
}

interface MarkingSettingSwitchProps {
  name: string
  isOn: boolean
  toggle: () => void
  /** Stands beside the switch. */
  hint?: string | undefined
  isWarning?: boolean
}

export function MarkingSettingSwitch(props: MarkingSettingSwitchProps) {
  const { name, isOn, toggle, hint, isWarning } = props
  return (
    <MarkingSettingRow title={`${name}:`}>
      <ZVSwitch name={name} isOn={isOn} toggle={toggle} />
      {hint && (
        <span
          className={`marking-setting-sheet__hint ${isWarning ? 'marking-setting-sheet__hint--warning' : ''}`}
        >
          {hint}
        </span>
      )}
    </MarkingSettingRow>
  )
}

interface MarkingStepRowsProps {
  fullScore: string
  step: string
  /** The common scores that are chosen. */
  points: readonly string[]
  /** False: the question appoints its scores. */
  isActive?: boolean
  chooseStep: (step: number) => void
  switchPoint: (point: string) => void
}

/** Which scores the keypad and the columns offer. */
export function MarkingStepRows(props: MarkingStepRowsProps) {
  const { fullScore, step, points, isActive = true, chooseStep, switchPoint } = props
  return (
    <>
      <MarkingSettingChoice
        title="打分步长:"
        options={stepsUpTo(fullScore).map((value) => ({ value, title: String(value), isActive }))}
        isChosen={(value) => isActive && value === Number(step)}
        choose={chooseStep}
        shape="round"
      />
      <MarkingSettingRow title="常用分值:">
        {scoreSteps(step, fullScore).map((point) => (
          <MarkingSettingOption
            key={point}
            title={point}
            selected={points.includes(point)}
            tap={isActive ? () => switchPoint(point) : undefined}
            shape="square"
          />
        ))}
      </MarkingSettingRow>
    </>
  )
}

type Direction = 'horizontal' | 'vertical'

const directionRows = {
  pictures: { title: '图片拼接:', horizontal: '横向', vertical: '竖向' },
  screen: { title: '批改模式:', horizontal: '横屏', vertical: '竖屏' },
}

/** How several pictures are joined, or how the screen is held. */
export function MarkingDirectionRow(props: {
  of: keyof typeof directionRows
  chosen: Direction
  choose: (direction: Direction) => void
}) {
  const row = directionRows[props.of]
  return (
    <MarkingSettingChoice
      title={row.title}
      options={(['horizontal', 'vertical'] as const).map((value) => ({ value, title: row[value] }))}
      isChosen={(value) => value === props.chosen}
      choose={props.choose}
    />
  )
}
