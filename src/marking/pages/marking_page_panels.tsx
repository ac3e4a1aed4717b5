import type { ReactNode } from 'react'
import { QorRouter } from '../../kit/navigation/qor_router'
import { HDPhotoPreviewPage } from '../../modules/homework/hd_photo_preview_page'
import { splitImageUrls, type StuQuestionInfo } from '../manager/stu_question_info'
import { MarkingCommonPicker } from '../controls/marking_common_picker'
import { MarkingQuestionPicker } from '../panels/questions/marking_question_picker'
import { MarkingSettingView } from '../settings/marking_setting_view'
import { ArbitrationRecord } from '../panels/records/arbitration_record'
import { ExceptionRecord } from '../panels/records/exception_record'
import { ExceptionSwapPic } from '../panels/problem_paper/exception_swap_pic'
import { MarkingErrorPaperView } from '../panels/problem_paper/marking_error_paper_view'
import { MarkingRecord } from '../panels/records/marking_record'
import { MarkingScheduleList } from '../panels/progress/marking_schedule_list'
import type { MarkingPageState } from './marking_page_state'

type SheetSize = { customWidth?: string | undefined; customHeight?: string | undefined }

/** A touch beside the sheet would lose what was entered. */
function showSheet(build: () => ReactNode, size: SheetSize = {}): void {
  MarkingCommonPicker.showPicker(build, { clickMaskDismiss: false, ...size })
}

export function showSettingView(page: MarkingPageState): void {
  const { questionManager, missionManager } = page
  const item = questionManager.getCurrentQuestionItem()
  if (!item) return
  const question = {
    paperType: questionManager.paperType,
    fullScore: item.score,
    appointScores: item.appointScores,
    isFill: questionManager.currentQuestionIsFill(),
    isGroup: questionManager.getCurrentQuestions().length > 1,
    canClickMarking: questionManager.currentQuestionCanClickMarking(),
    doubleMarking: questionManager.getCurrentQuestionInfo()?.doubleMarking === true,
    hasMarked: missionManager.getCurrentMissionInfo()?.hasMarked === true,
  }
  showSheet(() => (
    <MarkingSettingView
      {...question}
      setting={item.setting}
      onConfirm={(edited) => page.settings.changeCurrentSetting(edited)}
    />
  ))
}

export function showQuestionPicker({ questionManager, moves }: MarkingPageState): void {
  const { paperType, groupList, currentGroupIndex } = questionManager
  showSheet(() => (
    <MarkingQuestionPicker
      paperType={paperType}
      groups={groupList}
      currentIndex={currentGroupIndex}
      onSelect={(index) => void moves.selectQuestion(index)}
    />
  ))
}

export function showRecords(page: MarkingPageState): void {
  const { paperType, paperId, classId } = page.questionManager
  const questionIds = page.questionManager.getCurrentQuestionids()
  if (paperType === 'exam') {
    showMarkingRecord(page)
  } else if (paperType === 'arbitration') {
    showSheet(() => <ArbitrationRecord examPaperId={paperId} questionIds={questionIds} />)
  } else {
    showSheet(() => <ExceptionRecord examPaperId={paperId} classId={classId} />)
  }
}

function showMarkingRecord({ missionManager, navigation }: MarkingPageState): void {
  const { records, missions, selectedScore } = missionManager
  const sheet = {
    dataSource: records.missionListViewData.toReversed(),
    selectedScore,
    assistedCount: missions.filter(({ assisted, hasMarked }) => assisted && hasMarked).length,
    selectedMission: missionManager.getCurrentMissionInfo(),
    siftedScores: records.siftedScore(),
    canContinueAppeal: records.canContinueMarking(),
  }
  showSheet(() => (
    <MarkingRecord
      {...sheet}
      filterCallBack={(score) => records.missionListViewDidSelectedScore(score)}
      selectedCallBack={(mission, score) => void navigation.selectMission(mission, score)}
      continueCallBack={() => void navigation.continueMarking()}
    />
  ))
}

/** How far all teachers are with the current question. */
export function showSchedule({ questionManager }: MarkingPageState): void {
  const { paperId, classId = '' } = questionManager
  const questionIds = questionManager.getCurrentQuestionids()
  showSheet(
    () => <MarkingScheduleList examPaperId={paperId} questionIds={questionIds} classId={classId} />,
    { customWidth: '300px', customHeight: '300px' },
  )
}

export function showErrorPaperView(page: MarkingPageState): void {
  const { questionManager, missionManager } = page
  const isBatchMode = questionManager.isBatchMode()
  const answers = {
    stuQuestionInfos: missionManager.currentStuQuestionInfos,
    groupMissions: missionManager.getCurrentGroup(),
    isBatchMode,
    examPaperId: questionManager.paperId,
    paperType: questionManager.paperType,
  }
  const done = () => {
    page.uiNotify.clearAnswerFlag()
    if (isBatchMode) page.settings.updateScoreBoardAndColumns()
    else void page.moves.submitNextAxtion()
  }
  showSheet(() => <MarkingErrorPaperView {...answers} doneCallBack={done} />, {
    customHeight: isBatchMode ? 'calc((100vh - 50px) * 0.8)' : undefined,
  })
}

/** `all` are the answers of the student whose problem paper is on the board. */
export function showSwapPic(
  page: MarkingPageState,
  current: StuQuestionInfo,
  all: readonly StuQuestionInfo[],
): void {
  showSheet(() => (
    <ExceptionSwapPic
      dataSource={all}
      currentQuestionId={current.questionId}
      callback={(imgUrls, missionDetailId) => {
        current.replacePicture(imgUrls, missionDetailId)
        page.settings.updateWhiteBoardData()
      }}
    />
  ))
}

/** The whole sheet of a student, its pages below each other. */
export function showSheetOfStudent({ stuExampaperImgUrl }: StuQuestionInfo): void {
  const images = splitImageUrls(stuExampaperImgUrl)
  if (images.length === 0) return
  void QorRouter.fadeJump(() => (
    <HDPhotoPreviewPage images={images} index={0} needMerge canRota={false} />
  ))
}

export function showPictures(images: readonly string[]): void {
  void QorRouter.fadeJump(() => <HDPhotoPreviewPage images={images} index={0} canRota={false} />)
}
