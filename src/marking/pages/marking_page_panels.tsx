/*
 * Connects the buttons of the marking page to the sheets and picture previews they open. A press
 * on the top bar comes in through `didClickNavBtns`, which checks whether the page can serve it
 * and then looks up a handler by title. The handlers keep no state of their own: they read the
 * page's questions and missions at the moment of the press and pass them to the sheet as props.
 * What the teacher then chooses comes back through callbacks on the page, and continuing or
 * changing the question goes through `page.leave` first.
 */
import { QorRouter } from '../../kit/navigation/qor_router'
import { HDPhotoPreviewPage } from '../../modules/homework/hd_photo_preview_page'
import { splitImageUrls } from '../models/stu_question_info'
import { showSheet } from '../controls/sheets/marking_common_picker'
import { MarkingQuestionPicker } from '../controls/sheets/marking_question_picker'
import { MarkingSettingView } from '../settings/marking_setting_view'
import { ArbitrationRecord } from '../panels/records/arbitration_record'
import { ExceptionRecord } from '../panels/records/exception_record'
import { ExceptionSwapPic } from '../controls/sheets/exception_swap_pic'
import { MarkingErrorPaperView } from '../panels/problem_paper/marking_error_paper_view'
import { MarkingRecord } from '../panels/records/marking_record'
import { MarkingScheduleList } from '../panels/progress/marking_schedule_list'
import type { MarkingPageState } from '../flow/marking_page_state'
import { MarkingUtils } from '../../common/media/marking_utils'
import { ZVToast } from '../../kit/feedback/zv_toast'
import type { MarkingNavTitle } from '../controls/bar/marking_nav_bar'
import type { MNButtonTitle } from '../controls/marking_ui_notify'
import { groupName } from '../manager/question_groups'
import { whyNoReport } from '../panels/problem_paper/marking_error_paper_view_state'

/** What the buttons of the top bar do. They need no picture: a problem paper may have none. */
export function didClickNavBtns(page: MarkingPageState, title: MarkingNavTitle): void {
  // Going back comes before the readiness check, so a page that is still loading or has failed can
  // be left as well.
  if (title === '返回') void page.leaveScreen()
  else if (page.markingContentReady || (page.isFailed && leadingOn.includes(title))) {
    // The table is partial: a title without a handler is passed over in silence.
    answerActions[title]?.(page)
  }
}

/** They are of use where no answer could be loaded. */
export const leadingOn: readonly MNButtonTitle[] = ['继续批阅', '进度', '记录', '设置']

/**
 * The handlers are function declarations further down; they are hoisted, so the table can name
 * them here.
 */
const answerActions: Partial<Record<MNButtonTitle, (page: MarkingPageState) => void>> = {
  继续批阅: continueMarking,
  重阅: (page) => void page.markAnew(),
  问题卷: showErrorPaperView,
  进度: showSchedule,
  记录: showRecords,
  原卷: showSheetOfStudent,
  打分板: ({ notifiers: { ui } }) => ui.change({ scoreBoardShow: !ui.scoreBoardShow }),
  设置: showSettingView,
}

function continueMarking(page: MarkingPageState): void {
  // The move is handed over as a function, not started here, so `leave` decides when it runs.
  void page.leave(() => page.moves.continueMarking())
}

function showSettingView(page: MarkingPageState): void {
  const { sheetQuestion } = page.settings
  const setting = page.missions.answers.shownSetting
  // Without both a question and a setting there is nothing to edit, and no sheet opens.
  if (!sheetQuestion || !setting) return
  showSheet(() => (
    <MarkingSettingView
      {...sheetQuestion}
      setting={setting}
      onConfirm={(edited) => void page.confirmSetting(edited)}
    />
  ))
}

const nothingToMark = {
  exam: '暂无阅卷任务，请选择其他题目批阅',
  arbitration: '暂无仲裁任务',
  exception: '暂无问题卷任务',
}

/**
 * The picker answers with a position in `groups`, which `selectQuestion` takes as the group index.
 * The list must therefore keep the order and length of `groupList`; leaving out a group here would
 * open the wrong question.
 */
export function showQuestionPicker(page: MarkingPageState): void {
  const { paperType, groupList, currentGroupIndex } = page.questions
  // Only the first question of the group lends its progress; an empty group passes undefined.
  const [current] = page.questions.getCurrentQuestions()
  const groups = groupList.map((group) => ({
    label: groupName(group),
    canAppeal: group[0]?.canAppeal === true,
  }))
  showSheet(() => (
    <MarkingQuestionPicker
      groups={groups}
      currentIndex={currentGroupIndex}
      nothingToMark={nothingToMark[paperType]}
      progress={current?.progress}
      onSelect={(index) => void page.leave(() => page.selectQuestion(index))}
    />
  ))
}

function showRecords(page: MarkingPageState): void {
  const { paperType, paper, currentSubject } = page.questions
  if (paperType === 'exam') showMarkingRecord(page)
  else if (paperType === 'arbitration') showSheet(() => <ArbitrationRecord {...currentSubject} />)
  else showSheet(() => <ExceptionRecord {...paper} />)
}

function showMarkingRecord(page: MarkingPageState): void {
  const { records, list } = page.missions
  // These figures are read once and stay as they are while the sheet is open. The mission list is
  // different: `dataSource` looks it up again for each score the sheet asks about, and
  // `toReversed` returns a copy, so the records keep their own order.
  const sheet = {
    selectedScore: list.selectedScore,
    assistedCount: list.missions.filter(({ assisted, hasMarked }) => assisted && hasMarked).length,
    selectedMission: list.getCurrentMissionInfo(),
    siftedScores: records.siftedScore(),
    canContinueAppeal: records.canContinueMarking(),
  }
  showSheet(() => (
    <MarkingRecord
      {...sheet}
      dataSource={(score) => records.missionListViewData(score).toReversed()}
      selectedCallBack={(mission, score) => void page.selectMission(mission, score)}
      continueCallBack={() => continueMarking(page)}
    />
  ))
}

/** How far all teachers are with the current question. */
function showSchedule({ questions: { currentSubject } }: MarkingPageState): void {
  showSheet(() => <MarkingScheduleList {...currentSubject} />, {
    customWidth: '300px',
    customHeight: '300px',
  })
}

function showErrorPaperView(page: MarkingPageState): void {
  const { questions, missions, scoring, loading, isBatch } = page
  // A refusal is the text to show. It is checked before any answers are gathered, so no sheet
  // opens for a paper that can't be reported.
  const refusal = whyNoReport(questions, loading.paperStatus)
  if (refusal) {
    ZVToast.show(refusal)
    return
  }
  // Gathered at the press, before the sheet is drawn, so the sheet keeps these values even if the
  // page later puts other ones in their place.
  const answers = {
    stuQuestionInfos: missions.answers.currentStuQuestionInfos,
    groupMissions: missions.list.getCurrentGroup(),
    isBatchMode: isBatch,
    examPaperId: questions.paper.examPaperId,
    paperType: questions.paperType,
  }
  // A single answer counts as saved once its report is done. In a batch the outcome is left to
  // `passReported`, as other students may still need a score.
  const done = () => void page.run(() => (isBatch ? scoring.passReported() : 'saved'))
  const doubt = () => void page.run(() => 'reportDoubted')
  // A batch gets a fixed height: in a window 1050px high that is (1050 - 50) * 0.8 = 800px.
  // Otherwise no height is passed.
  showSheet(
    () => <MarkingErrorPaperView {...answers} doneCallBack={done} doubtCallBack={doubt} />,
    {
      customHeight: isBatch ? 'calc((100vh - 50px) * 0.8)' : undefined,
    },
  )
}

/** Another answer of the student has the pictures of the problem paper on the board. */
export async function swapPicAction(page: MarkingPageState): Promise<void> {
  const current = page.missions.answers.getCurrentQuestionInfo()
  // Without a current answer nothing is requested; then, or when the load returns nothing, no
  // sheet opens.
  const all = current && (await page.loading.loadAnswersOf(current.record))
  if (!all) return
  // The current entry is found by question, not by mission detail, and is -1 when the loaded
  // answers don't include that question.
  showSheet(() => (
    <ExceptionSwapPic
      dataSource={all.map(({ seqName: name, markingMissionDetailId: id, stuAnswerImgUrl }) => ({
        name,
        id,
        imageUrls: splitImageUrls(stuAnswerImgUrl),
      }))}
      currentIndex={all.findIndex(({ questionId }) => questionId === current.record.questionId)}
      callback={({ imageUrls, id }) => page.replacePicture(imageUrls, id)}
    />
  ))
}

/** The whole sheet of a student, its pages below each other. */
function showSheetOfStudent({ missions }: MarkingPageState): void {
  const answer = missions.answers.getCurrentQuestionInfo()
  showPictures(splitImageUrls(answer?.record.stuExampaperImgUrl ?? ''), true)
}

/** The answer with what lies around it on the scanned sheet. */
export function showSurroundings({ missions }: MarkingPageState): void {
  // In a batch this shows the first student's answer only.
  const [answer] = missions.answers.currentStuQuestionInfos
  const urls = splitImageUrls(answer?.record.stuAnswerImgUrl ?? '')
  showPictures(
    urls.map((url) => MarkingUtils.getOriginImgUrlInExam(url)),
    false,
  )
}

function showPictures(images: readonly string[], needMerge: boolean): void {
  // Callers may pass an empty list: no page is opened for it.
  if (images.length === 0) return
  void QorRouter.fadeJump(() => (
    <HDPhotoPreviewPage images={images} index={0} needMerge={needMerge} canRota={false} />
  ))
}
