/*
 * Binds the state of the marking page to the shared controls of bar, tools, arrows, keypad,
 * columns, submit button and wait view. Values go down as props, and taps come back through
 * callbacks that end in the scoring, loading and moves of the same page object. Score entry,
 * submitting and reloading the questions go through page.run, and changing the group through
 * page.leave. The components that read changing values while they render are wrapped in observer,
 * so that MobX renders them again.
 */
import { observer } from 'mobx-react-lite'
import { markingCountText } from '../controls/bar/marking_count_text'
import { MarkingNavBar, MarkingNavQuestion } from '../controls/bar/marking_nav_bar'
import { MarkingScoreColumns } from '../controls/columns/marking_score_columns'
import { MarkingArrows, MarkingSubmit } from '../controls/frame/marking_frame'
import { MarkingWait } from '../controls/frame/marking_wait'
import { MarkingScoreBoard } from '../controls/keypad/marking_score_board'
import { MarkingBoardController } from '../controls/tools/marking_board_controller'
import type { MarkingPageState } from '../flow/marking_page_state'
import { didClickNavBtns, leadingOn, showQuestionPicker } from './marking_page_panels'

// The shared controls, each with what it shows of an exam and what its taps do there

export interface PageProps {
  /**
   * The one state object of the page. The controls keep no state of their own, so whatever they
   * show must be reachable from here.
   */
  page: MarkingPageState
}

/** The records of the other modes are more than a list of marks. */
const bars = {
  exam: { menu: ['重阅', '问题卷', '进度', '记录', '继续批阅'] },
  arbitration: { menu: ['重阅', '记录', '问题卷', '继续批阅'], labels: { 记录: '处理记录' } },
  exception: { menu: ['重阅', '记录', '原卷', '继续批阅'], labels: { 记录: '查看记录' } },
} as const

/**
 * The paper type picks the menu, and for arbitration and exception also other labels for 记录. While
 * the view is 'failed', leadingOn is passed as the usable titles; otherwise no restriction is
 * passed.
 */
export const Bar = observer(function Bar({ page }: PageProps) {
  return (
    <MarkingNavBar
      notify={page.notifiers.ui}
      {...bars[page.questions.paperType]}
      usable={page.view === 'failed' ? leadingOn : undefined}
      callBack={(title) => didClickNavBtns(page, title)}
    >
      <Title page={page} />
    </MarkingNavBar>
  )
})

const Title = observer(function Title({ page }: PageProps) {
  const { questions, missions, notifiers, loading } = page
  // The first question stands for the whole group; with no question the bar has no title.
  const [question] = questions.getCurrentQuestions()
  if (!question) return null
  const { length } = missions.list.missions
  // an exam's list is complete, and newer than the count; the other modes hand out one by one
  const isComplete = questions.paperType === 'exam' && length > 0
  // An exam with 30 loaded missions shows 30, even if missionTotal still says 28. An arbitration
  // with missionTotal 12 and one loaded mission shows 12, and the larger number also keeps the
  // total from falling below what is loaded.
  const total = isComplete ? length : Math.max(question.missionTotal, length)
  const shownTotal = notifiers.ui.showMarkingCount ? total : '-'
  return (
    <MarkingNavQuestion
      name={questions.currentQuestionName()}
      count={markingCountText(missions.list.getCurrentGroup(), shownTotal)}
      callBack={() => void page.run(() => loading.reloadQuestions(() => showQuestionPicker(page)))}
    />
  )
})

/**
 * Not an observer: it reads no changing value itself and only hands the notifier on.
 */
export function Tools({ page: { notifiers, gate, scoring } }: PageProps) {
  return (
    <MarkingBoardController
      notify={notifiers.ui}
      gate={gate}
      callBack={(name, isOn) => scoring.toolCallBack(name, isOn)}
    />
  )
}

export const Arrows = observer(function Arrows({ page }: PageProps) {
  const { currentGroupIndex } = page.missions.list
  // Both moves go through page.leave, since they take the teacher away from the current group.
  const last = () => void page.leave(() => page.moves.lastGroupStu())
  const next = () => void page.leave(() => page.moves.nextGroupStu())
  return (
    <MarkingArrows
      last={currentGroupIndex > 0 ? last : undefined}
      next={page.canPassGroup ? next : undefined}
    />
  )
})

/**
 * The submit key, canConfirm and the saved score are read during render, so this has to stay an
 * observer to keep the keypad current.
 */
export const Keypad = observer(function Keypad({ page }: PageProps) {
  const { notifiers, gate, scoring } = page
  return (
    <MarkingScoreBoard
      notify={notifiers.keypad}
      gate={gate}
      submitKey={scoring.submitKey}
      canSubmit={scoring.canConfirm}
      savedScore={scoring.savedScore}
      callBack={(score, key) => void page.run(() => scoring.keypadCallBack(score, key))}
    />
  )
})

export function Columns({ page }: PageProps) {
  const { notifiers, gate, scoring } = page
  return (
    <MarkingScoreColumns
      notify={notifiers.columns}
      gate={gate}
      callBack={(value, rightWrong) =>
        void page.run(() => scoring.columnsCallBack(value, rightWrong))
      }
    />
  )
}

/** Beside it stands what the click marks, or a saved result, add up to. */
export const Submit = observer(function Submit({ page }: PageProps) {
  const { missions, gate } = page
  const mission = missions.list.getCurrentMissionInfo()
  const isClick = missions.answers.shownSetting?.appealType === 'click'
  // A total is passed for a single student only, never in a batch, and only once a result is saved
  // or when the marks are set by clicks. Without a current mission it stays undefined too.
  const hasTotal = !page.isBatch && mission && (mission.hasMarked || isClick)
  return (
    <MarkingSubmit
      gate={gate}
      total={hasTotal ? missions.answers.getAllItemScore() : undefined}
      tap={page.canSubmit ? () => void page.run(() => 'submitWanted') : undefined}
    />
  )
})

export const Wait = observer(function Wait({ page: { missions, submit } }: PageProps) {
  return <MarkingWait status={missions.activity.status} submittedScore={submit.submittedScore} />
})
