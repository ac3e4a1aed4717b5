/*
 * Puts the exam marking screen together around one `MarkingPageState`, which each part receives as
 * `page`. Its `view` decides what is seen: "answers" leaves the board uncovered, and any other
 * view lays a cover over it. What the teacher does goes back to that state, mostly through
 * `page.run` and `page.leave`, and the observers redraw from what changes there.
 */
import { observer } from 'mobx-react-lite'
import { useEffect } from 'react'
import { QorLoadView } from '../../common/load/qor_load_view'
import { useScreenState } from '../../kit/life/use_screen_state'
import { useBackHandler, useLayer } from '../../kit/navigation/zv_navigator_view'
import { ZVWhiteBoard } from '../../whiteboard/zv_white_board'
import { askWithoutPicture } from '../controls/answers/ask_without_picture'
import { MarkingFrame } from '../controls/frame/marking_frame'
import { type MarkingPageArguments, MarkingPageState } from '../flow/marking_page_state'
import { MarkingWhiteListView } from '../panels/batch/marking_white_list_view'
import { MarkingNoMissionView } from '../panels/progress/marking_no_mission_view'
import { MarkingQuestionProgress } from '../panels/progress/marking_question_progress'
import { MarkingGroupView } from '../panels/score_boxes/marking_group_view'
import {
  Arrows,
  Bar,
  Columns,
  Keypad,
  type PageProps,
  Submit,
  Tools,
  Wait,
} from './marking_page_controls'
import { MarkingPageCorner, MarkingPageNotes } from './marking_page_notes'
import { showSurroundings } from './marking_page_panels'

/** Marks an exam paper, question by question: ordinary marking, arbitration and problem papers. */
export const MarkingPage = observer(function MarkingPage({ args }: { args: MarkingPageArguments }) {
  const layer = useLayer()
  const page = useScreenState(() => new MarkingPageState(args, layer))
  // Going back calls the page state, and `void` drops the result, so nothing here waits for it.
  useBackHandler(() => void page.leaveScreen())
  // A slot whose condition fails gets false, which React draws as nothing. The list needs the view
  // "answers" and the cover needs another one, so they never appear together. Only a failed load
  // gets a second set of arrows, for its cover.
  return (
    <MarkingFrame
      notify={page.notifiers.ui}
      bar={<Bar page={page} />}
      notes={<MarkingPageNotes page={page} />}
      board={<Board page={page} />}
      list={page.isBatch && page.view === 'answers' && <StudentList page={page} />}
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

/**
 * Not an observer, unlike the list and the cover: a change in what it reads itself, such as
 * `paperType`, doesn't redraw it unless its parent renders again.
 */
function Board({ page }: PageProps) {
  const { boardController, questions, missions, gate, scoring, notifiers } = page
  // Set in an effect because rendering must not change the controller. It is set anew only when
  // the controller or the page is another one.
  useEffect(() => {
    boardController.scanCallback = () => showSurroundings(page)
  }, [boardController, page])
  return (
    <>
      <ZVWhiteBoard
        controller={boardController}
        fixType="portraitFirst"
        showTools={questions.paperType !== 'exception'}
        lineColor="#cb1a1a"
        askWithoutPicture={askWithoutPicture}
      />
      <MarkingPageCorner page={page} />
      <MarkingGroupView
        questions={questions}
        answers={missions.answers}
        gate={gate}
        selectItemCallBack={(path) => scoring.selectItem(path)}
        scoreChangeCallBack={() => notifiers.updateScoreBoardAndColumns()}
      />
    </>
  )
}

const StudentList = observer(function StudentList({ page }: PageProps) {
  // A score goes through `page.run`, while a change of group, which leads away from the answers
  // shown, goes through `page.leave`.
  const { missions, gate, notifiers, scoring, moves } = page
  return (
    <MarkingWhiteListView
      list={missions.list}
      answers={missions.answers.currentStuQuestionInfos}
      gate={gate}
      hasKeypad={notifiers.ui.scoreBoardShow}
      scoreCallBack={(score) => void page.run(() => scoring.listCallBack(score))}
      lastGroupCallBack={() => void page.leave(() => moves.lastGroupStu())}
      nextGroupCallBack={() => void page.leave(() => moves.nextGroupStu())}
    />
  )
})

/** Stands in place of the answers when there are none to mark. */
const Cover = observer(function Cover({ page }: PageProps) {
  // The views are told apart in order: "failed", then "progress", and whatever is left besides
  // "answers" ends at the view for no missions.
  const { questions, missions, notifiers, moves, assisting, loading, view, failure } = page
  if (view === 'failed') {
    // it may be another answer's by now
    if (missions.activity.status !== 'none') return null
    // Reached only while the activity is "none", so a retry can't be tapped during another one.
    return <QorLoadView failure={failure} retry={() => void page.retry()} />
  }
  // Both ways out of the progress view, to marked answers and to helping others, go through
  // `page.leave`.
  if (view === 'progress') {
    return (
      <MarkingQuestionProgress
        questions={questions.currentSubject}
        offer={notifiers.ui.assistViewModel}
        modifyCallBack={() => void page.leave(() => moves.modifyMarkedAction())}
        assistCallBack={() => void page.leave(() => assisting.assistAction())}
      />
    )
  }
  // `refreshAction` gets true only for "reset", judged by the view as it was when this was drawn.
  return (
    <MarkingNoMissionView
      paperType={questions.paperType}
      questionName={questions.currentQuestionName()}
      refreshCallBack={() => void page.leave(() => loading.refreshAction(view === 'reset'))}
    />
  )
})
