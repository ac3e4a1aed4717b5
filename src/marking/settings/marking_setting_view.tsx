import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { useLayer } from '../../kit/navigation/zv_navigator_view'
import { ZVSingleBtnView } from '../../kit/buttons/zv_single_btn_view'
import type { MarkingSetting } from '../models/marking_setting'
import { MarkingCommonPicker } from '../controls/sheets/marking_common_picker'
import { MarkingSettingDefaultRows, MarkingSettingScoreRows } from './marking_setting_score_rows'
import { MarkingSettingChoice, MarkingSettingRow } from '../controls/sheets/marking_setting_row'
import { clickMarksGoTip, markingSettingTips } from './marking_setting_tips'
import { type MarkingSettingQuestion, MarkingSettingViewState } from './marking_setting_view_state'
import './marking_setting_view.css'

interface MarkingSettingViewProps extends MarkingSettingQuestion {
  /** Of the scoring item under work. The sheet leaves it as it is. */
  setting: MarkingSetting
  onConfirm: (edited: MarkingSetting) => void
}

/** The sheet with the settings of a scoring item. */
export function MarkingSettingView({ setting, onConfirm, ...question }: MarkingSettingViewProps) {
  const layer = useLayer()
  const [state] = useState(() => new MarkingSettingViewState(setting, question))
  const confirm = () => {
    const edited = state.confirm()
    if (!edited) return
    layer.close()
    onConfirm(edited)
  }
  return (
    <MarkingCommonPicker title="设置">
      <div className="marking-setting-view">
        <div className="marking-setting-view__rows">
          <Tips state={state} />
          <ModeRows state={state} />
          <MarkingSettingScoreRows state={state} />
          <PictureRows state={state} />
        </div>
        <ZVSingleBtnView title="确定" callBack={confirm} bgColor="var(--main-color)" />
      </div>
    </MarkingCommonPicker>
  )
}

interface RowsProps {
  state: MarkingSettingViewState
}

const Tips = observer(function Tips({ state }: RowsProps) {
  const tips = markingSettingTips(state.setting, state.question)
  if (tips.length === 0) return null
  return (
    <ol className="marking-setting-view__tips">
      {tips.map((tip, index) => (
        <li
          key={tip}
          className={tip === clickMarksGoTip ? 'marking-setting-view__note' : undefined}
        >
          {'①②③④⑤'[index]} {tip}
        </li>
      ))}
    </ol>
  )
})

const appealTypeTitles = { right: '对错批阅', score: '分值批阅', click: '点击打分' }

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
        <MarkingSettingRow title="自动提交:">
          <input
            type="checkbox"
            role="switch"
            aria-label="自动提交"
            className="marking-setting-view__switch"
            checked={setting.autoSubmit}
            onChange={() => state.switchAutoSubmit()}
          />
        </MarkingSettingRow>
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

const PictureRows = observer(function PictureRows({ state }: RowsProps) {
  const { setting, isBatch } = state
  return (
    <>
      {!isBatch && (
        <MarkingSettingChoice
          title="图片拼接:"
          options={[
            { value: 'horizontal', title: '横向' },
            { value: 'vertical', title: '竖向' },
          ]}
          isChosen={(value) => value === setting.picDirenction}
          choose={(picDirenction) => setting.change({ picDirenction })}
        />
      )}
      <MarkingSettingDefaultRows state={state} />
      <MarkingSettingChoice
        title="批改模式:"
        options={[
          { value: 'horizontal', title: '横屏' },
          { value: 'vertical', title: '竖屏' },
        ]}
        isChosen={(value) => value === setting.appealDirection}
        choose={(appealDirection) => setting.change({ appealDirection })}
      />
    </>
  )
})
