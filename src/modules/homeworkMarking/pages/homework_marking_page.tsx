/*
 * Lays out the marking screen and creates the one page state that its parts share. The frame
 * receives the bar, board, tools and score controls as slots, and each slot gets the same `page`.
 * `page.view` decides whether the answer is visible or a cover lies over it, and the mode decides
 * whether the reason for a problem paper is shown. Most slots observe the state themselves, so a
 * new answer need not redraw the whole frame.
 */
import { observer } from 'mobx-react-lite'
import { EmptyView } from '../../../common/load/empty_view'
import { QorLoadView } from '../../../common/load/qor_load_view'
import { useScreenState } from '../../../kit/life/use_screen_state'
import type { PageProps } from '../../../kit/navigation/qor_routes'
import { useBackHandler, useLayer } from '../../../kit/navigation/zv_navigator_view'
import { askWithoutPicture } from '../../../marking/controls/answers/ask_without_picture'
import { MarkingFrame } from '../../../marking/controls/frame/marking_frame'
import { MarkingProblemReason } from '../../../marking/controls/frame/marking_problem_reason'
import { ZVWhiteBoard } from '../../../whiteboard/zv_white_board'
import { HomeworkMarkingPageState } from '../flow/homework_marking_page_state'
import { exceptionReasonMap } from '../models/homework_marking_texts'
import { HomeworkMarkingAssistView } from '../panels/homework_marking_assist_view'
import { HomeworkMarkingGroupView } from '../panels/homework_marking_group_view'
import {
  Arrows,
  Columns,
  type ControlProps,
  Keypad,
  Submit,
  Tools,
  Wait,
} from './homework_marking_controls'
import { HomeworkMarkingNavBar } from './homework_marking_nav_bar'
import { swapPicAction } from './homework_marking_sheets'

/** Marks a homework: by question, by student, under a quota, or its problem papers. */
export const HomeworkMarkingPage = observer(function HomeworkMarkingPage({
  args,
}: PageProps<'/HomeworkMarkingPage'>) {
  const layer = useLayer()
  // Must live as long as the screen: strokes, scores and the loaded missions hang on this one
  // object, and a new one would lose them.
  const page = useScreenState(() => new HomeworkMarkingPageState(args, layer))
  // The system's way back takes the same path as the bar's 返回 button, so whatever `leaveScreen`
  // does on leaving applies to both.
  useBackHandler(() => void page.leaveScreen())
  // The cover is present for every view but `answers`. Only a failed load gets arrows on the cover
  // as well, so that the user can move on from an answer that will not load.
  return (
    <MarkingFrame
      notify={page.ui}
      bar={<HomeworkMarkingNavBar page={page} />}
      notes={page.work.markingMode === 'exception' && <ProblemReason page={page} />}
      board={<Board page={page} />}
      tools={<Tools page={page} />}
      arrows={<Arrows page={page} />}
      keypad={<Keypad page={page} />}
      columns={<Columns page={page} />}
      submit={<Submit page={page} />}
      cover={page.view !== 'answers' && <Cover page={page} />}
      coverArrows={page.view === 'failed' && <Arrows page={page} />}
      wait={<Wait page={page} />}
    />
  )
})

const Board = observer(function Board({ page }: ControlProps) {
  // Read here and not in the page, so that a change of answer redraws the board's slot alone.
  const { answer } = page.missions
  return (
    <>
      <ZVWhiteBoard
        controller={page.boardController}
        fixType="maxCofFirst"
        showTools={false}
        lineColor="#cb1a1a"
        askWithoutPicture={askWithoutPicture}
      />
      <HomeworkMarkingGroupView answer={answer} gate={page.gate} />
    </>
  )
})

const ProblemReason = observer(function ProblemReason({ page }: ControlProps) {
  // The reason belongs to the loaded record, so nothing appears until there is an answer. A code
  // that is not in the map gives an undefined reason, and pictures can be swapped for an
  // `UPLOAD_ERROR` alone.
  const record = page.missions.answer?.record
  if (!record) return null
  return (
    <MarkingProblemReason
      reason={exceptionReasonMap[record.exceptionMessage]}
      submitUser={record.submitUserName}
      swap={record.exceptionMessage === 'UPLOAD_ERROR' ? () => void swapPicAction(page) : undefined}
    />
  )
})

/** Stands in place of the answer when there is none to mark. */
const Cover = observer(function Cover({ page }: ControlProps) {
  const { questions, missions, moves, loading, view, failure } = page
  // it may be another question's by now
  if (missions.activity.status !== 'none') return null
  // Checked after the activity, so an old failure is hidden while something is under way,
  // including a retry. What remains after these two cases is the offer to help with marking or to
  // change marked answers, the latter starting from the first mission.
  if (view === 'failed') return <QorLoadView retry={() => void page.retry()} failure={failure} />
  if (view === 'nothing') return <EmptyView tip="暂无可批改的作答" />
  return (
    <HomeworkMarkingAssistView
      questionName={questions.getCurrentQuestion()?.name ?? ''}
      offer={page.ui.assistViewModel}
      modifyMarkedCallback={() => void page.leave(() => moves.selectMission(0))}
      continueAssistCallback={() => void page.leave(() => loading.assistAction())}
    />
  )
})
