/*
 * Shows the settings sheet and keeps its edits apart until they are confirmed. MarkingSettingView
 * makes one MarkingSettingViewState and hands it to the groups of rows, which read it while
 * rendering and write back through its methods or through setting.change. Confirming asks the
 * state for the edited copy; if it gives one, the layer closes and the copy goes to onConfirm.
 */
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { useLayer } from '../../kit/navigation/zv_navigator_view'
import type { MarkingSetting } from '../models/marking_setting'
import {
  MarkingDirectionRow,
  MarkingSettingSheet,
  MarkingSettingSwitch,
  MarkingSettingTips,
} from '../controls/sheets/marking_setting_sheet'
import { MarkingSettingDefaultRows, MarkingSettingScoreRows } from './marking_setting_score_rows'
import { MarkingSettingChoice } from '../controls/sheets/marking_setting_row'
import { clickMarksGoTip, markingSettingTips } from './marking_setting_tips'
import { type MarkingSettingQuestion, MarkingSettingViewState } from './marking_setting_view_state'

interface MarkingSettingViewProps extends MarkingSettingQuestion {
  /** Of the scoring item under work. The sheet leaves it as it is. */
  setting: MarkingSetting
  onConfirm: (edited: MarkingSetting) => void
}

/** The sheet with the settings of a scoring item. */
export function MarkingSettingView({ setting, onConfirm, ...question }: MarkingSettingViewProps) {
  const layer = useLayer()
  // The initializer runs on the first render only, so edits outlive a re-render, and a setting or
  // question that changes while the sheet is open does not reach it.
  const [state] = useState(() => new MarkingSettingViewState(setting, question))
  const confirm = () => {
    const edited = state.confirm()
    // Undefined means that the state has already shown a toast about what is missing; the sheet
    // stays open with its edits.
    if (!edited) return
    layer.close()
    onConfirm(edited)
  }
  return (
    <MarkingSettingSheet confirm={confirm}>
      <Tips state={state} />
      <ModeRows state={state} />
      <MarkingSettingScoreRows state={state} />
      <PictureRows state={state} />
    </MarkingSettingSheet>
  )
}

interface RowsProps {
  state: MarkingSettingViewState
}

const Tips = observer(function Tips({ state }: RowsProps) {
  // Five numerals are enough because markingSettingTips returns at most five tips; a sixth would
  // be shown with "undefined" in front.
  const tips = markingSettingTips(state.setting, state.question).map((tip, index) => ({
    text: `${'①②③④⑤'[index]} ${tip}`,
    isNote: tip === clickMarksGoTip,
  }))
  return <MarkingSettingTips tips={tips} />
})

const appealTypeTitles = { right: '对错批阅', score: '分值批阅', click: '点击打分' }

/**
 * Choices that affect other fields go through the state: batch mode, for instance, also sets
 * appealCount and appealType. The 打分方式 row is left out where appealTypes has one entry, as it has
 * in batch mode.
 */
const ModeRows = observer(function ModeRows({ state }: RowsProps) {
  const { setting, question, appealTypes } = state
  return (
    <>
      {state.isExam && !question.isFill && (
        <MarkingSettingChoice
          title="批阅方式:"
          options={[
            { value: '0', title: '单题批阅' },
            { value: '1', title: '批量批阅', isActive: question.canClickMarking },
          ]}
          isChosen={(value) => value === setting.batchMode}
          choose={(batchMode) => state.chooseBatchMode(batchMode)}
        />
      )}
      {appealTypes.length > 1 && (
        <MarkingSettingChoice
          title="打分方式:"
          options={appealTypes.map((value) => ({
            value,
            title: appealTypeTitles[value],
            isActive: value !== 'click' || state.canClick,
          }))}
          isChosen={(value) => value === setting.appealType}
          choose={(appealType) => state.chooseAppealType(appealType)}
        />
      )}
      {state.canAutoSubmit && (
        <MarkingSettingSwitch
          name="自动提交"
          isOn={setting.autoSubmit}
          toggle={() => state.switchAutoSubmit()}
        />
      )}
      {state.isBatch && (
        <MarkingSettingChoice
          title="同时批阅人数:"
          options={[2, 3, 4, 5, 6, 7, 8].map((value) => ({ value, title: String(value) }))}
          isChosen={(value) => value === setting.appealCount}
          choose={(appealCount) => setting.change({ appealCount })}
          shape="round"
        />
      )}
    </>
  )
})

/**
 * The two directions are written straight to the setting, as no other field is adjusted with them
 * here. The picture direction is offered outside batch mode only.
 */
const PictureRows = observer(function PictureRows({ state }: RowsProps) {
  const { setting, isBatch } = state
  return (
    <>
      {!isBatch && (
        <MarkingDirectionRow
          of="pictures"
          chosen={setting.picDirenction}
          choose={(picDirenction) => setting.change({ picDirenction })}
        />
      )}
      <MarkingSettingDefaultRows state={state} />
      <MarkingDirectionRow
        of="screen"
        chosen={setting.appealDirection}
        choose={(appealDirection) => setting.change({ appealDirection })}
      />
    </>
  )
})
