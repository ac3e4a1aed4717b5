/*
 * Edits a copy of a marking setting and hands it back on confirmation. The popup owns the copy;
 * its rows are given the current values and a function that merges changed fields into it. Which
 * rows appear depends on whether the question has points, whether this is classwork and whether
 * the answer has been marked.
 */
import { useState } from 'react'
import { useLayer } from '../../../kit/navigation/zv_navigator_view'
import { halfStepTip } from '../../../marking/controls/scores/can_auto_next'
import {
  joinValues,
  shortScore,
  splitValues,
  switchValue,
} from '../../../marking/controls/scores/score_values'
import {
  MarkingSettingChoice,
  MarkingSettingRow,
} from '../../../marking/controls/sheets/marking_setting_row'
import {
  MarkingDirectionRow,
  MarkingSettingSheet,
  MarkingSettingSwitch,
  MarkingSettingTips,
  MarkingStepRows,
} from '../../../marking/controls/sheets/marking_setting_sheet'
import { type HomeworkMarkingSetting, withStep } from './homework_marking_setting'

interface HomeworkMarkingSettingPopupProps {
  setting: HomeworkMarkingSetting
  /** A decimal text. Absent: the question is right or wrong, without points. */
  fullScore: string | undefined
  /** The answer on the screen has a saved result. */
  hasMarked?: boolean
  /** Adds the look of the score boxes and the quick buttons. */
  isClasswork?: boolean
  /**
   * Leaving this out counts as true.
   */
  supportsAutoSubmit?: boolean
  /** Why classwork is not submitted by itself. */
  autoSubmitUnsupportedTip?: string | undefined
  /** Told as the sheet begins to close. A turn of the screen should wait until it is gone. */
  onConfirm: (edited: HomeworkMarkingSetting) => void
}

/** The sheet with the settings of a question, or of a student, in homework and classwork. */
export function HomeworkMarkingSettingPopup(props: HomeworkMarkingSettingPopupProps) {
  const { fullScore, hasMarked, isClasswork, supportsAutoSubmit = true } = props
  const layer = useLayer()
  // The prop is just the starting value: a later change of it does not reach the open sheet, and
  // edits reach the caller through `confirm` alone.
  const [setting, setSetting] = useState(props.setting)
  // Takes the changed fields and makes a new object, since a setting is read-only.
  const change = (values: Partial<HomeworkMarkingSetting>) => setSetting({ ...setting, ...values })
  const confirm = () => {
    layer.close()
    props.onConfirm(setting)
  }
  // Matches steps such as "0.5" and "1.5", but not "2.0". Questions without points have no step,
  // so they don't count.
  const isHalfStep = fullScore !== undefined && setting.step.includes('.5')
  // Where auto submit is supported, classwork shows its switch at all times, and homework just
  // while the answer is unmarked. The half-step hint sits on the switch in homework; classwork has
  // it among the tips at the top.
  return (
    <MarkingSettingSheet confirm={confirm}>
      {isClasswork && <ClassworkTip {...props} />}
      {isClasswork && <BoxRow setting={setting} change={change} />}
      {supportsAutoSubmit && (isClasswork || !hasMarked) && (
        <MarkingSettingSwitch
          name="自动提交"
          isOn={setting.autoSubmit}
          toggle={() => change({ autoSubmit: !setting.autoSubmit })}
          hint={isHalfStep && !isClasswork ? halfStepTip : undefined}
          isWarning
        />
      )}
      {fullScore !== undefined && (
        <StepRows setting={setting} change={change} fullScore={fullScore} />
      )}
      <MarkingDirectionRow
        of="pictures"
        chosen={setting.picDirection}
        choose={(picDirection) => change({ picDirection })}
      />
      <MarkingDirectionRow
        of="screen"
        chosen={setting.appealDirection}
        choose={(appealDirection) => change({ appealDirection })}
      />
      {isClasswork && <QuickButtonRows setting={setting} change={change} />}
    </MarkingSettingSheet>
  )
}

/**
 * The rows keep no state of their own. `change` needs just the fields that differ.
 */
interface RowProps {
  setting: HomeworkMarkingSetting
  change: (values: Partial<HomeworkMarkingSetting>) => void
}

function StepRows({ setting, change, fullScore }: RowProps & { fullScore: string }) {
  // The stored text is split once, for display and for switching a point on or off. A new step
  // goes through `withStep`, which changes step and points together: choosing 2 with "0,1,3,4"
  // leaves "0,4".
  const points = splitValues(setting.pointsStr)
  return (
    <MarkingStepRows
      fullScore={shortScore(fullScore)}
      step={setting.step}
      points={points}
      chooseStep={(step) => change(withStep(setting, step))}
      switchPoint={(point) => change({ pointsStr: joinValues(switchValue(points, point)) })}
    />
  )
}

function ClassworkTip({ autoSubmitUnsupportedTip, fullScore }: HomeworkMarkingSettingPopupProps) {
  // A reason why auto submit is unsupported takes precedence. Otherwise a question with points
  // gets the half-step tip, and one without points gets none.
  const text = autoSubmitUnsupportedTip ?? (fullScore && `① ${halfStepTip}`)
  return <MarkingSettingTips tips={text ? [{ text }] : []} />
}

/**
 * The choice works with texts while the setting holds a boolean, so 'clear' stands for true in
 * both directions.
 */
function BoxRow({ setting, change }: RowProps) {
  return (
    <MarkingSettingChoice
      title="打分框背景:"
      options={[
        { value: 'clear', title: '半透明' },
        { value: 'opaque', title: '不透明' },
      ]}
      isChosen={(value) => (value === 'clear') === setting.scoreBoxTransparent}
      choose={(value) => change({ scoreBoxTransparent: value === 'clear' })}
    />
  )
}

/**
 * `as const` keeps the second entries as exact field names, so that `setting[flag]` is known to be
 * a boolean.
 */
const quickButtons = [
  ['全对提交', 'showAllCorrectButton'],
  ['全错提交', 'showAllWrongButton'],
] as const

function QuickButtonRows({ setting, change }: RowProps) {
  return (
    <>
      <MarkingSettingRow title="快捷按钮:" />
      {quickButtons.map(([name, flag]) => (
        <MarkingSettingSwitch
          key={flag}
          name={name}
          isOn={setting[flag]}
          toggle={() => change({ [flag]: !setting[flag] })}
          hint={setting[flag] ? '显示' : '隐藏'}
        />
      ))}
    </>
  )
}
