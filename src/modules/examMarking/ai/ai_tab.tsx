/*
 * Draws a card for each class and in it a row for each question type that the paper's subject
 * allows. The rows keep no state: they ask AiTabState what is possible and hand taps back to it. A
 * job's startButton.show decides between 启动 and 回退, and a started job with a known rate also links
 * to its progress page.
 */
import { observer } from 'mobx-react-lite'
import { ZVFormatterUtils } from '../../../common/format/zv_formatter_utils'
import { ClassCardFrame, ClassCards } from '../../../global/task_tab/class_card'
import { ZVSingleBtn } from '../../../kit/buttons/zv_single_btn'
import { uploadText } from '../models/class_progress_model'
import type { AiClassProgressModel, AiQuestionProgressModel } from './ai_models'
import { aiTypeLabel } from './ai_rules'
import type { AiTabState } from './ai_tab_state'
import './ai_marking.css'

/** The classes with a row for each question type that the machine marks. */
export const AiTab = observer(function AiTab(props: { title: string; state: AiTabState }) {
  const { title, state } = props
  // The cards are told that the load is ready whatever its real status, so they show the list the
  // state has, which is empty before the first answer.
  return (
    <ClassCards
      title={title}
      above={<p className="ai-hint">【启动】需满足：答题卡已上传，相关题型阅卷设置已完善</p>}
      load={{ value: state.aiClassProgresses, status: 'ready', reload: () => state.reload() }}
    >
      {(one) => (
        <ClassCardFrame name={one.className} status={uploadText(one)}>
          {state.questionsOf(one).map((question, at) => (
            <QuestionRow key={at} state={state} one={one} question={question} />
          ))}
        </ClassCardFrame>
      )}
    </ClassCards>
  )
})

const QuestionRow = observer(function QuestionRow(props: {
  state: AiTabState
  one: AiClassProgressModel
  question: AiQuestionProgressModel
}) {
  const { state, one, question } = props
  // Only an undefined rate hides the progress link; a started job at 0 still has one.
  const { questionType, startButton, rate } = question
  const label = aiTypeLabel(questionType)
  // Goes in as nullCallBack too, so a faint 启动 still has a handler and the state can decline with
  // a reason. 回退 has no such second handler.
  const start = () => void state.start(one, question)
  const reset = () => void state.reset(one, question)
  return (
    <div role="group" aria-label={label} className="ai-question">
      <span>{label}：</span>
      {startButton.show ? (
        <ZVSingleBtn
          key="start"
          callBack={state.isStartFaint(one, question) ? undefined : start}
          nullCallBack={start}
        >
          启动
        </ZVSingleBtn>
      ) : (
        <ZVSingleBtn callBack={state.isOnlineStarted(one) ? undefined : reset}>回退</ZVSingleBtn>
      )}
      {!startButton.show && rate !== undefined && (
        <ZVSingleBtn
          callBack={() => void state.openProgress(one, question)}
          className="ai-question__rate"
        >
          {ZVFormatterUtils.progress(rate, 1)} →
        </ZVSingleBtn>
      )}
    </div>
  )
})
