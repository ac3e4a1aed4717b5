/*
 * Turns taps on the top bar into page actions and opens the sheets for questions, records,
 * progress, settings and replacement pictures. `clickNavButton` first checks whether the page is
 * in a state for the action, then looks it up by title in one table. The sheets get their data
 * when they open and report a choice through a callback, which goes back to the page. Moves to
 * another answer run through `page.leave`, changes to the present one mostly through `page.run`.
 */
import type { MarkingNavTitle } from '../../../marking/controls/bar/marking_nav_bar'
import type { MNButtonTitle } from '../../../marking/controls/marking_ui_notify'
import {
  ExceptionSwapPic,
  type SwapAnswer,
} from '../../../marking/controls/sheets/exception_swap_pic'
import { showSheet } from '../../../marking/controls/sheets/marking_common_picker'
import { MarkingQuestionPicker } from '../../../marking/controls/sheets/marking_question_picker'
import type { HomeworkMarkingPageState as Page } from '../flow/homework_marking_page_state'
import { HomeworkExceptionRecord } from '../panels/homework_exception_record'
import { HomeworkMakingProgressPopup } from '../panels/homework_making_progress_popup'
import {
  HomeworkMakingRecordPopup,
  missionRows,
  studentRows,
} from '../panels/homework_making_record_popup'
import { HomeworkMarkingSettingPopup } from '../settings/homework_marking_setting_popup'

/** What the buttons of the top bar do. They need no picture: a problem paper may have none. */
export function clickNavButton(page: Page, title: MarkingNavTitle): void {
  // Going back is possible in any state. Titles in `leadingOn` only need that no activity runs, so
  // they also work on a cover; the others need a ready page. A title without an entry does
  // nothing.
  if (title === '返回') void page.leaveScreen()
  else if (leadingOn.includes(title) ? isIdle(page) : page.isReady) answerActions[title]?.(page)
}

/** They are good for something where no answer is shown. */
const leadingOn: readonly MarkingNavTitle[] = ['记录', '继续批阅', '进度']

/**
 * No answer is required, unlike with `page.isReady`.
 */
function isIdle({ missions }: Page): boolean {
  return missions.activity.status === 'none'
}

/**
 * Keyed by the menu titles, not by the labels that the bar may show for them.
 */
const answerActions: Partial<Record<MNButtonTitle, (page: Page) => void>> = {
  // It goes to another answer, hence `leave`; marking anew stays on this one and uses `run`.
  继续批阅: (page) => void page.leave(() => page.moves.continueMarking()),
  重阅: (page) => void page.run(() => page.markAnew()),
  进度: ({ work: { homeworkId }, questions: { currentQuestionSeq } }) =>
    showSheet(() => (
      <HomeworkMakingProgressPopup homeworkId={homeworkId} questionSeq={currentQuestionSeq} />
    )),
  记录: showRecords,
  // A plain toggle of the shared notifier: it touches no answer.
  打分板: ({ ui }) => ui.change({ scoreBoardShow: !ui.scoreBoardShow }),
  设置: showSettingPopup,
}

/** Problem papers have no sections. */
export function showQuestionPicker(page: Page): void {
  const { questions, missions, work } = page
  // The sections are flattened, since the picker counts questions straight through. Headings and
  // the selection below both rely on this one order.
  const sections = questions.sectionsWith(missions.stuQuestionInfos)
  const offered = sections.flatMap((section) => section.questions)
  if (!isIdle(page) || offered.length === 0) return
  const groups = offered.map(({ name }) => ({ label: name }))
  // `before` is the number of questions ahead of the heading. Sections of 3, 2 and 4 questions get
  // 0, 3 and 5.
  const headings = sections.map(({ name }, at) => ({
    text: name,
    before: sections.slice(0, at).flatMap((section) => section.questions).length,
  }))
  // Matched by `totalSeq`, as the place in the list need not equal the question's number. It is -1
  // if the current question is not offered.
  const currentIndex = offered.findIndex(
    ({ totalSeq }) => totalSeq === questions.currentQuestionSeq,
  )
  // The zoom and shift belong to the question being left, so they are reset before the move.
  const select = (index: number) => {
    page.boardController.initScaleAndTranslate()
    void page.leave(() => offered[index] && page.moves.selectQuestion(offered[index].totalSeq))
  }
  showSheet(() => (
    <MarkingQuestionPicker
      {...{ groups, currentIndex }}
      headings={work.markingMode === 'exception' ? [] : headings}
      closesOnCurrent
      onSelect={select}
    />
  ))
}

function showRecords(page: Page): void {
  const { work, questions, missions, loading } = page
  // Problem papers have a sheet of their own, which needs just the homework, so nothing below
  // applies to them.
  if (work.markingMode === 'exception') {
    showSheet(() => <HomeworkExceptionRecord homeworkId={work.homeworkId} />)
    return
  }
  const isOnline = page.entry.is_online_homework === true
  // Compared with false on purpose: as long as it is not known whether there are points, the rows
  // are not treated as verdicts.
  const hasVerdicts = isOnline || missions.hasPoints === false
  const choose = (index: number) => page.chooseRecord(index)
  // By student a row stands for a student, otherwise for a mission. Both report an index to
  // `chooseRecord`, so the rows must keep the order of their list.
  const rows = questions.isByPerson
    ? studentRows(questions, isOnline, choose)
    : missionRows(missions.list, hasVerdicts, choose)
  const assistCount = loading.allowAssist ? questions.assistCount : undefined
  showSheet(() => <HomeworkMakingRecordPopup rows={rows} assistCount={assistCount} />, {
    customWidth: 'min(46vw, 480px)',
  })
}

function showSettingPopup(page: Page): void {
  const { answer, list } = page.missions
  // Without a setting there is nothing to edit, and no sheet opens.
  const setting = page.questions.getCurrentSetting()
  if (!setting) return
  // Taken once on opening; the sheet does not follow a later change of answer.
  const question = { fullScore: answer?.fullScore, hasMarked: list.current?.hasMarked === true }
  showSheet(() => (
    <HomeworkMarkingSettingPopup
      {...question}
      setting={setting}
      onConfirm={(edited) => void page.run(() => page.changeCurrentSetting(edited))}
    />
  ))
}

/** Another answer of the student has the pictures of the problem paper on the board. */
export async function swapPicAction(page: Page): Promise<void> {
  const { answer } = page.missions
  // Falsy if the page is not ready, there is no answer or the load yields nothing; no sheet opens
  // then.
  const all = page.isReady && answer && (await page.loading.loadAnswersOf(answer.record))
  if (!all) return
  // `replacePictures` also drops the strokes, which belonged to the old pictures. The board must
  // be updated after it, or it would go on showing the former ones. The chosen `id` is kept with
  // the answer, which counts as changed until it is saved.
  const swap = ({ imageUrls, id }: SwapAnswer) => {
    answer.replacePictures(imageUrls, id)
    page.board.updateWhiteBoardData()
  }
  showSheet(() => (
    <ExceptionSwapPic
      dataSource={all.map(({ questionName: name, id, stuAnswerImgUrls: imageUrls }) => ({
        name,
        id,
        imageUrls,
      }))}
      currentIndex={all.findIndex(({ totalSeq }) => totalSeq === answer.record.totalSeq)}
      callback={swap}
    />
  ))
}
