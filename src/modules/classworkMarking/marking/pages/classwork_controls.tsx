/*
 * Connects the page state to the shared marking controls. Values come down from the place, the
 * scoring, the submit and the activity; taps go back up through the page, scores by run and moves
 * by leave, so no control changes the scores or the place itself. Components that read changing
 * values are observers and render again when those change.
 */
import { observer } from 'mobx-react-lite'
import { MarkingNavBar, MarkingNavQuestion } from '../../../../marking/controls/bar/marking_nav_bar'
import { MarkingScoreColumns } from '../../../../marking/controls/columns/marking_score_columns'
import { MarkingArrows } from '../../../../marking/controls/frame/marking_frame'
import { MarkingWait } from '../../../../marking/controls/frame/marking_wait'
import { MarkingScoreBoard } from '../../../../marking/controls/keypad/marking_score_board'
import { MarkingBoardController } from '../../../../marking/controls/tools/marking_board_controller'
import { groupName } from '../../models/classwork_question_section'
import type { ClassworkMarkingPageState } from '../flow/classwork_marking_page_state'
import { action, showPicker } from './classwork_panels'

// The shared controls, each with what it shows of classwork and what its taps do there

export interface PageProps {
  page: ClassworkMarkingPageState
}

/**
 * By question the group is the title and the student stands beside it; by student the student's
 * name is the title and the second name is left out.
 */
export const Bar = observer(function Bar({ page }: PageProps) {
  const { byQuestion, currentGroup, student, titleProgress } = page.place
  return (
    <MarkingNavBar
      notify={page.uiNotify}
      menu={['原题', '原卷', '记录']}
      callBack={(title) => action(page, title)}
    >
      <MarkingNavQuestion
        name={byQuestion ? groupName(currentGroup) : student.stuName}
        count={`（${titleProgress}）`}
        student={byQuestion ? student.stuName : undefined}
        callBack={() => showPicker(page)}
      />
    </MarkingNavBar>
  )
})

/**
 * Passes its objects on without reading a changing value, so it needs no observer; reading one
 * here would call for it.
 */
export function Tools({ page }: PageProps) {
  return (
    <MarkingBoardController
      notify={page.uiNotify}
      gate={page.gate}
      callBack={(name, isOn) => page.toolCallBack(name, isOn)}
    />
  )
}

export const Arrows = observer(function Arrows({ page }: PageProps) {
  // canMove is asked while rendering, so an arrow without a target gets no callback. The move
  // itself is handed to leave as a function, not carried out by the tap directly.
  const tapFor = (delta: 1 | -1) =>
    page.moves.canMove(delta) ? () => void page.leave(() => page.move(delta)) : undefined
  return <MarkingArrows last={tapFor(-1)} next={tapFor(1)} />
})

export const Keypad = observer(function Keypad({ page }: PageProps) {
  const { gate, scoring, submit } = page
  // The key decides which condition counts. In an unmarked group of three, items 0 and 1 have
  // 'finish', which needs only their own score; item 2 has 'submit', which needs every score and a
  // shown answer. A marked group has 'submit' on each item.
  const { submitKey, scoreText } = scoring
  return (
    <MarkingScoreBoard
      notify={scoring.keypad}
      gate={gate}
      submitKey={submitKey}
      canSubmit={submitKey === 'submit' ? submit.canSubmit : scoreText !== ''}
      savedScore={scoreText}
      callBack={(score, key) => void page.run(() => scoring.keypadCallBack(score, key))}
    />
  )
})

export const Columns = observer(function Columns({ page }: PageProps) {
  // The verdict is passed on as it is, because undefined and empty differ: undefined means that
  // the current item has points, empty that some items are not judged yet.
  const { gate, scoring } = page
  return (
    <MarkingScoreColumns
      notify={scoring.columns}
      gate={gate}
      verdict={scoring.groupVerdict}
      allowsHalf={scoring.allowsHalf}
      callBack={(score, rightWrong) =>
        void page.run(() => scoring.columnsCallBack(score, rightWrong))
      }
    />
  )
})

export const Wait = observer(function Wait({ page: { activity, submit } }: PageProps) {
  const { status } = activity
  // Advancing counts as submitting, so the wait and the score stay up without a gap between the
  // two steps. Of the other statuses only 'loading' is shown; the rest, a failure included, become
  // 'none'.
  const isSubmittedShown = status === 'submitting' || status === 'advancing'
  return (
    <MarkingWait
      status={isSubmittedShown ? 'submitting' : status === 'loading' ? status : 'none'}
      // it lies on the answer that got it, and on no other
      submittedScore={isSubmittedShown ? submit.submittedScore : ''}
    />
  )
})
