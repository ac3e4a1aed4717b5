/*
 * Shows one drawn answer at a time on a whiteboard, with its score and marker above and buttons to
 * step, to draw another and to send back. What is shown follows manager.draw, which the manager
 * replaces or fills as it loads. Button taps go either straight to the draw, for stepping through
 * it, or to the page state, for whatever may need an alert. While there is no answer, a cover over
 * the board tells whether the sample is loading, has failed or is empty.
 */
import { observer } from 'mobx-react-lite'
import { QorEmptyView } from '../../../common/load/qor_empty_view'
import { QorLoadView } from '../../../common/load/qor_load_view'
import { scoreWithUnit } from '../../../marking/controls/scores/score_values'
import { ZVDialog } from '../../../kit/alerts/zv_dialog'
import { ZVSingleBtn } from '../../../kit/buttons/zv_single_btn'
import { ZVAppBar } from '../../../kit/frame/zv_app_bar'
import { ZVScaffold } from '../../../kit/frame/zv_scaffold'
import { useScreenState } from '../../../kit/life/use_screen_state'
import type { PageProps } from '../../../kit/navigation/qor_routes'
import { OwnPicture } from '../../../kit/frame/own_picture'
import { MarkingArrows } from '../../../marking/controls/frame/marking_frame'
import { ZVWhiteBoard } from '../../../whiteboard/zv_white_board'
import type { SampledAnswer } from '../manager/sample_draw'
import type { SampleQuestionManager } from '../manager/sample_question_manager'
import { SampleCallbackDialog } from './sample_callback_dialog'
import { SampleNavBar } from './sample_nav_bar'
import { SamplePageState } from './sample_page_state'
import './sample_page.css'

/** A leader looks through marked answers that were drawn at random, and sends some back. */
export const SamplePage = observer(function SamplePage({ args }: PageProps<'/SamplePage'>) {
  const state = useScreenState(() => new SamplePageState(args))
  const { manager } = state
  const { draw } = manager
  // Undefined while there is no draw or it holds no answer. The change and send-back buttons then
  // get no callback, and the cover is shown instead of a score.
  const answer = draw?.current
  return (
    <ZVScaffold
      appBar={<ZVAppBar backgroundColor="var(--main-color)" toolbarHeight={0} elevation={0} />}
      backgroundColor="white"
      body={
        <div className="sample-page">
          <SampleNavBar manager={manager} />
          <div className="sample-page__head">
            {answer && <ScoreTag answer={answer} />}
            <MarkingArrows
              last={draw?.hasLast ? () => draw.lastStuQuestion() : undefined}
              next={draw?.hasNext ? () => draw.nextStuQuestion() : undefined}
            />
            <ZVSingleBtn
              callBack={answer && (() => void state.changeNext())}
              clickGap={300}
              className="sample-page__change"
            >
              <OwnPicture src="images/ic_monitor_async.svg" alt="" width={14} height={14} />
              换一份
            </ZVSingleBtn>
          </div>
          <main className="sample-page__area">
            <ZVWhiteBoard controller={state.board} fixType="maxCofFirst" showTools={false} />
            {!answer && <NoAnswer manager={manager} />}
            <ZVSingleBtn
              callBack={answer && (() => askForReason(state, answer))}
              nullClickGray={false}
              className="sample-page__send-back"
            >
              打回
            </ZVSingleBtn>
          </main>
        </div>
      }
    />
  )
})

/**
 * The answer is fixed at the moment of the tap. If the sample moves on while the dialog is open,
 * the reason still goes with the answer that the user was looking at.
 */
function askForReason(state: SamplePageState, answer: SampledAnswer): void {
  // By now offersSendBack has shown its own alert, so there is nothing more to say here.
  if (!state.offersSendBack()) return
  ZVDialog.show(
    () => <SampleCallbackDialog onConfirm={(reason) => void state.sendBack(answer, reason)} />,
    { barrierDismissible: true },
  )
}

function ScoreTag({ answer }: { answer: SampledAnswer }) {
  return (
    <>
      <output className="sample-page__score">{scoreWithUnit(answer.stuScore)}</output>
      <span className="sample-page__marker">评卷员：{answer.markingTeacherName}</span>
    </>
  )
}

/**
 * An observer of its own, because the page does not read status or failure. Without it, a change
 * from loading to failed would leave the cover as it was, since the manager passed in stays the
 * same object.
 */
const NoAnswer = observer(function NoAnswer({ manager }: { manager: SampleQuestionManager }) {
  // Ready without an answer means that there is nothing to show. Any other status goes to the load
  // view, which gets a retry only after a failure.
  const { status, failure } = manager
  return (
    <div className="sample-page__cover">
      {status === 'ready' ? (
        <QorEmptyView tip="暂无阅卷记录" />
      ) : (
        <QorLoadView
          failure={failure}
          retry={status === 'failed' ? () => void manager.retry() : undefined}
        />
      )}
    </div>
  )
})
