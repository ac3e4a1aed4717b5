/*
 * Provides the parts of the marking settings that deal with scores: the values offered while
 * marking, and the default given to a batch. Both draw from one MarkingSettingViewState and write
 * back through it or through its setting, so a choice comes back to the rows as observed state.
 * The appeal type decides which rows appear and which choices are active.
 */
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { ZVTextFieldNumFormatter } from '../../common/input/common_text_field_num_formatter'
import { useInputFormatters } from '../../common/input/use_input_formatters'
import { ZVSingleBtn } from '../../kit/buttons/zv_single_btn'
import { OwnPicture } from '../../kit/frame/own_picture'
import { isSameScore } from '../controls/scores/score_text'
import {
  MarkingSettingChoice,
  MarkingSettingOption,
  MarkingSettingRow,
} from '../controls/sheets/marking_setting_row'
import { MarkingStepRows } from '../controls/sheets/marking_setting_sheet'
import type { MarkingSettingViewState } from './marking_setting_view_state'
import { shortScore } from '../controls/scores/score_values'
import './marking_setting_score_rows.css'

interface ScoreRowsProps {
  state: MarkingSettingViewState
}

/** Which scores the keypad, the columns and the click marks offer. */
export const MarkingSettingScoreRows = observer(function MarkingSettingScoreRows({
  state,
}: ScoreRowsProps) {
  const { setting, hasAppointScore, points } = state
  // Marking right or wrong offers no score values, so there is nothing to choose here.
  if (setting.appealType === 'right') return null
  if (setting.appealType === 'click') return <ClickScoreRows state={state} />
  // The remaining appeal types share the step and point rows. These are active as long as
  // hasAppointScore is false.
  return (
    <MarkingStepRows
      fullScore={state.question.fullScore}
      step={setting.step}
      points={points}
      isActive={!hasAppointScore}
      chooseStep={(step) => state.chooseStep(step)}
      switchPoint={(point) => state.switchPoint(point)}
    />
  )
})

/**
 * Chooses between adding and subtracting, then lists the scores a click can give, with a field for
 * adding another.
 */
const ClickScoreRows = observer(function ClickScoreRows({ state }: ScoreRowsProps) {
  const { setting } = state
  // The score text serves as the React key, so the offered click scores must be distinct. A remove
  // button appears just for those that canRemove accepts.
  return (
    <>
      <MarkingSettingChoice
        title="设置打分分值:"
        options={[
          { value: 'plus', title: '加法' },
          { value: 'sub', title: '减法' },
        ]}
        isChosen={(value) => value === setting.clickType}
        choose={(clickType) => setting.change({ clickType })}
      />
      <MarkingSettingRow title="">
        {state.offeredClickScores.map((clickScore) => (
          <div key={clickScore.score} className="marking-setting-click-score">
            <MarkingSettingOption
              title={clickScore.score}
              selected={clickScore.selected}
              tap={() => state.switchClickScore(clickScore)}
              shape="square"
            />
            {state.canRemove(clickScore) && (
              <ZVSingleBtn
                callBack={() => state.removeClickScore(clickScore)}
                label={`删除${clickScore.score}`}
                className="marking-setting-click-score__remove"
              >
                <OwnPicture src="images/icon_close_white.svg" alt="" width={10} height={10} />
              </ZVSingleBtn>
            )}
          </div>
        ))}
        <CustomScore state={state} />
      </MarkingSettingRow>
    </>
  )
})

const CustomScore = observer(function CustomScore({ state }: ScoreRowsProps) {
  // Created once per mount, with the full score at that moment as its argument. The lazy
  // initializer keeps the same formatter across renders, so typing does not replace it.
  const [formatter] = useState(() => new ZVTextFieldNumFormatter(Number(state.question.fullScore)))
  // The text lives in the view state and not in the field, which is why saveCustomScore needs no
  // argument.
  const input = useInputFormatters(state.customScore, (text) => state.setCustomScore(text), [
    formatter,
  ])
  return (
    <div className="marking-setting-custom-score">
      <input
        className="marking-setting-custom-score__input"
        inputMode="decimal"
        placeholder="自定义分值"
        aria-label="自定义分值"
        {...input}
      />
      <ZVSingleBtn
        callBack={() => state.saveCustomScore()}
        clickGap={0}
        className="marking-setting-custom-score__save"
      >
        保存
      </ZVSingleBtn>
    </div>
  )
})

/** What every answer has before it is marked. */
export const MarkingSettingDefaultRows = observer(function MarkingSettingDefaultRows({
  state,
}: ScoreRowsProps) {
  // The flag canHaveDefault governs the three real defaults, while 'none' is offered without a
  // condition. A default score also needs an appeal type other than 'right': with that type and
  // the flag set, 全对 and 全错 are active but 分值 is not.
  const { setting, hasDefault, canHaveDefault: isActive } = state
  if (!hasDefault) return null
  // The second row appears once 'score' is the chosen default. Its options compare with
  // isSameScore instead of ===, because one score can be written in more than one way, such as '2'
  // and '2.0'.
  return (
    <>
      <MarkingSettingChoice
        title="批量默认值:"
        options={[
          { value: 'none', title: '无' },
          { value: 'right', title: '全对', isActive },
          { value: 'wrong', title: '全错', isActive },
          { value: 'score', title: '分值', isActive: isActive && setting.appealType !== 'right' },
        ]}
        isChosen={(value) => value === setting.defaultValue}
        choose={(defaultValue) => setting.change({ defaultValue })}
      />
      {setting.defaultValue === 'score' && (
        <MarkingSettingChoice
          title=""
          options={state.defaultScores.map((value) => ({ value, title: shortScore(value) }))}
          isChosen={(value) => isSameScore(value, setting.defaultScoreValue)}
          choose={(defaultScoreValue) => setting.change({ defaultScoreValue })}
          shape="round"
        />
      )}
    </>
  )
})
