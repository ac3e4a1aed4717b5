/*
 * Shows the form that reports answers as problem papers: a reason, a comment and, in batch mode, a
 * choice among several students' answers. All input lives in one MarkingErrorPaperViewState, which
 * the three inner components read and change, so each of them redraws as an observer of what it
 * reads. The confirm button works only while the state allows it. When the state says the report
 * is made, the sheet closes and the caller is told; otherwise it stays open with the input intact.
 */
import { observer } from 'mobx-react-lite'
import { Tick } from '../../../common/icons/tick'
import { QorLoadView } from '../../../common/load/qor_load_view'
import { useInputFormatters } from '../../../common/input/use_input_formatters'
import { ZVTextFieldLengthFormatter } from '../../../common/input/zv_text_field_length_formatter'
import { useScreenState } from '../../../kit/life/use_screen_state'
import { useLayer } from '../../../kit/navigation/zv_navigator_view'
import { ZVConfirmBar } from '../../../kit/sheets/zv_confirm_bar'
import { OwnPicture } from '../../../kit/frame/own_picture'
import type { StuQuestionInfo } from '../../models/stu_question_info'
import { MarkingCommonPicker } from '../../controls/sheets/marking_common_picker'
import { MarkingAnswerPicture } from '../../controls/answers/marking_answer_picture'
import {
  type MarkingErrorPaperAnswers,
  MarkingErrorPaperViewState,
} from './marking_error_paper_view_state'
import './marking_error_paper_view.css'

interface MarkingErrorPaperViewProps extends MarkingErrorPaperAnswers {
  /** The report is made; the sheet is closed. */
  doneCallBack: () => void
  /** The sheet is closed, and nobody knows whether the server has the report. */
  doubtCallBack: () => void
}

/**
 * Used by both the formatter and the placeholder, so the limit that is announced is also the one
 * that is applied.
 */
const maxLength = 20
/**
 * Made once for the module, so the input hook is given the same array on every render.
 */
const formatters = [new ZVTextFieldLengthFormatter(maxLength)]

/** The sheet that reports answers as problem papers. */
export const MarkingErrorPaperView = observer(function MarkingErrorPaperView(
  props: MarkingErrorPaperViewProps,
) {
  // Takes the two callbacks out, so that what remains is just the description of the answers that
  // the state needs.
  const { doneCallBack, doubtCallBack, ...answers } = props
  // The doubt callback goes to the state and not to `confirm` below, because the doubt is settled
  // only when the screen ends: a later successful attempt can still remove it.
  const state = useScreenState(() => new MarkingErrorPaperViewState(answers, doubtCallBack))
  const layer = useLayer()
  const confirm = async () => {
    // False covers a refusal, a missing reply and a second click during a running request. In
    // these cases neither the sheet is closed nor the caller told, and the user can try again.
    if (!(await state.confirm())) return
    layer.close()
    doneCallBack()
  }
  const { isBatchMode, paperType, stuQuestionInfos } = answers
  // Only arbitration speaks of submitting. Batch mode merely notes the reports for the next
  // submission, which is why the tip in `Answers` asks for one more step.
  const [title, button] =
    paperType === 'arbitration' ? ['提交问题卷', '提交'] : ['标记问题卷', '确定']
  return (
    <MarkingCommonPicker title={title}>
      <div className="marking-error-paper-view">
        <div
          className={`marking-error-paper-view__report ${isBatchMode ? 'marking-error-paper-view__report--batch' : ''}`}
        >
          {isBatchMode && <Answers answers={stuQuestionInfos} state={state} />}
          <div className="marking-error-paper-view__why">
            <Reasons state={state} />
            <Comment state={state} />
          </div>
        </div>
        <ZVConfirmBar
          onConfirm={state.canConfirm ? () => void confirm() : undefined}
          confirmTitle={button}
        />
      </div>
    </MarkingCommonPicker>
  )
})

/**
 * The pictures from which batch mode chooses. An answer for which `canChoose` is false gets no
 * callback, so it is displayed but can't be toggled. The labels count from 1 in list order: the
 * answer at index 0 is 学生1.
 */
const Answers = observer(function Answers(props: {
  answers: readonly StuQuestionInfo[]
  state: MarkingErrorPaperViewState
}) {
  const { answers, state } = props
  return (
    <>
      <p className="marking-error-paper-view__tip">确定后，批阅界面点击【提交】完成问题卷标记</p>
      <div className="marking-error-paper-view__answers">
        {answers.map((answer, index) => (
          <div
            key={String(answer.markingMissionDetailId)}
            className={`marking-error-paper-view__answer ${state.isChosen(answer) ? 'marking-error-paper-view__answer--chosen' : ''}`}
          >
            <MarkingAnswerPicture
              url={answer.record.stuAnswerImgUrl}
              label={`学生${index + 1}`}
              isChosen={state.isChosen(answer)}
              callBack={state.canChoose(answer) ? () => state.toggle(answer) : undefined}
            />
            <Tick mark={state.isChosen(answer)} />
          </div>
        ))}
      </div>
    </>
  )
})

/**
 * Offers the reasons as radio buttons once they are loaded. An empty list also counts as loaded
 * and shows no buttons, so `canConfirm` stays false. Without a value the load view takes their
 * place, and it gets a retry only after the load has failed, not while it is running.
 */
const Reasons = observer(function Reasons({ state }: { state: MarkingErrorPaperViewState }) {
  const { reasons, reasonKey } = state
  return (
    <fieldset className="marking-error-paper-view__reasons">
      <legend>问题卷原因：</legend>
      {reasons.value ? (
        reasons.value.map(({ key, value }) => (
          <label key={key} className="marking-error-paper-view__reason">
            <input
              type="radio"
              name="reason"
              checked={key === reasonKey}
              onChange={() => state.setReason(key)}
            />
            <OwnPicture
              src={`images/icon_common_${key === reasonKey ? 'selected' : 'unselected'}.svg`}
              alt=""
              width={18}
              height={18}
            />
            {value}
          </label>
        ))
      ) : (
        <div className="marking-error-paper-view__wait">
          <QorLoadView
            failure={reasons.failure}
            retry={reasons.status === 'failed' ? () => void reasons.reload() : undefined}
          />
        </div>
      )}
    </fieldset>
  )
})

/**
 * The text goes through the formatters before `setComment` stores it, so the state holds the
 * comment within the length limit.
 */
const Comment = observer(function Comment({ state }: { state: MarkingErrorPaperViewState }) {
  const field = useInputFormatters(
    state.comment,
    (comment) => state.setComment(comment),
    formatters,
  )
  return (
    <label className="marking-error-paper-view__comment">
      备注：
      <textarea placeholder={`最多可输入${maxLength}字`} rows={2} {...field} />
    </label>
  )
})
