/*
 * Shows remarks about the current answer: why it is a problem paper, what earlier markers gave,
 * and why it was sent back. MarkingPageNotes draws these rows above the answer and
 * MarkingPageCorner the small tags at its edge. Both share the flag showCallBackComment in the ui
 * notifier: the fold button of the row clears it, and the button in the corner sets it again. As
 * observers they follow the flag and the current answer, and without an answer they draw nothing.
 */
import { observer } from 'mobx-react-lite'
import { ZVSingleBtn } from '../../kit/buttons/zv_single_btn'
import { OwnPicture } from '../../kit/frame/own_picture'
import type { StuQuestionRecord, TeacherMarkingInfo } from '../models/stu_question_info'
import { MarkingProblemReason } from '../controls/frame/marking_problem_reason'
import { shortScore } from '../controls/scores/score_values'
import type { PageProps } from './marking_page_controls'
import { swapPicAction } from './marking_page_panels'
import '../controls/frame/marking_notes.css'

/** What others have said about the answer, above it. */
export const MarkingPageNotes = observer(function MarkingPageNotes({ page }: PageProps) {
  const { questions, missions, notifiers } = page
  const answer = missions.answers.getCurrentQuestionInfo()
  if (!answer) return null
  // Exception mode has its own reason row in place of the returned tip, so at most one of the two
  // is shown.
  const isException = questions.paperType === 'exception'
  return (
    <>
      {isException && answer.exception && (
        <ProblemReason answer={answer.record} swap={() => void swapPicAction(page)} />
      )}
      {notifiers.ui.showTeacherMarkingInfo && (
        <EarlierMarkers infos={answer.record.teacherMarkingInfos} />
      )}
      {notifiers.ui.showCallBackComment && !isException && (
        <ReturnedTip page={page} answer={answer.record} />
      )}
    </>
  )
})

/**
 * The button for swapping pictures is offered only for label code 1; otherwise no handler is
 * passed. The comment in brackets is left out when it is empty.
 */
function ProblemReason({ answer, swap }: { answer: StuQuestionRecord; swap: () => void }) {
  const { exceptionMessage, comment, submitUser, exceptionLabelCode } = answer
  return (
    <MarkingProblemReason
      reason={
        <>
          {exceptionMessage}
          {comment && <i> ({comment})</i>}
        </>
      }
      submitUser={submitUser}
      swap={exceptionLabelCode === 1 ? swap : undefined}
    />
  )
}

/** Only two markers can disagree. */
function EarlierMarkers({ infos }: { infos: readonly TeacherMarkingInfo[] }) {
  // The position gives the label, so the order of the list matters: the first entry is 一评, the
  // second 二评. Item scores come before the total: [2, 0, 3] is shown as 2,0,3, and only an empty
  // list falls back to the shortened score.
  return (
    <div className="marking-page-notes__row">
      {infos.slice(0, 2).map(({ teacherName, itemScores, score }, index) => (
        <p key={index} className="marking-page-notes__marker">
          <i>{index === 0 ? '一评：' : '二评：'}</i>
          {teacherName} (<b>{itemScores.length > 0 ? itemScores.join() : shortScore(score)}</b>)
        </p>
      ))}
    </div>
  )
}

/** The answer was marked, and sent back to be marked again. */
function ReturnedTip({ page, answer }: PageProps & { answer: StuQuestionRecord }) {
  // The mode decides whose name stands here: in arbitration the arbitrator who was sent the answer
  // back, otherwise the teacher who marked it.
  const isArbitration = page.questions.paperType === 'arbitration'
  return (
    <div className="marking-page-notes__row marking-page-notes__row--returned">
      <p className="marking-page-notes__text">
        <b>{isArbitration ? '原仲裁人：' : '原评卷员：'}</b>
        {isArbitration ? answer.backArbitratorName : answer.markingTeacherName}
        <span className="marking-page-notes__divider" />
        <b>打回原因：</b>
        <em>{answer.comment}</em>
      </p>
      <ZVSingleBtn
        callBack={() => page.notifiers.ui.change({ showCallBackComment: false })}
        clickGap={0}
        className="marking-page-notes__fold"
      >
        收起
        <OwnPicture src="images/audio_collect_arrow.svg" alt="" width={12} height={12} />
      </ZVSingleBtn>
    </div>
  )
}

/** At the left edge of the answer: it is a problem paper, or was sent back. */
export const MarkingPageCorner = observer(function MarkingPageCorner({ page }: PageProps) {
  const { questions, missions, notifiers } = page
  const answer = missions.answers.getCurrentQuestionInfo()
  if (!answer) return null
  // Each mode has its own sign of a problem paper: an exam looks at the answer's exception, an
  // arbitration at the ids in its record. In exception mode the tag is never shown.
  const isProblem = {
    exam: answer.exception,
    arbitration: answer.record.exceptionIds.length > 0,
    exception: false,
  }[questions.paperType]
  // The opposite of the condition for the returned tip, so the row and its unfold button never
  // appear together.
  const isFolded = !notifiers.ui.showCallBackComment && questions.paperType !== 'exception'
  // Needs both a comment and a label code other than 0. With either missing, there is no button to
  // unfold the row.
  const isReturned = answer.record.comment !== '' && answer.record.exceptionLabelCode !== 0
  return (
    <div className="marking-page-notes__corner">
      {isProblem && <span className="marking-page-notes__tag">问题卷</span>}
      {isFolded && isReturned && (
        <ZVSingleBtn
          callBack={() => notifiers.ui.change({ showCallBackComment: true })}
          clickGap={0}
          className="marking-page-notes__unfold"
        >
          打回
          <OwnPicture src="images/icon_red_down_arrow.svg" alt="" width={12} height={12} />
        </ZVSingleBtn>
      )}
    </div>
  )
})
