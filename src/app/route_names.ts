import type { QorId } from '../json/qor_json'
import type { QorAppType } from '../global/qor_environment'
import type { ExamMarkingTaskModel } from '../modules/examMarking/models/exam_marking_task_model'
import type { PaperType } from '../net/exam_marking_net'

/**
 * The names of all screens. A screen that takes arguments has its line in `RouteArguments`.
 */
export const routeNames = [
  '/MyHomePage',
  '/QorSystemUnusablePage',
  '/TabPage',
  '/AccountLoginPage',
  '/ForceChangepwdPage',
  '/CAInfoPage',
  '/LDScanPage',
  '/LDSmsPage',
  '/QorRPAccountPage',
  '/QorRPCaptchaPage',
  '/QorRPSuccessPage',
  '/QorCommonWeb',
  '/CommonWebView',
  '/BindPhonePage',
  '/BindPhoneResultPage',
  '/UnbindPhonePage',
  '/ChangePhonePage',
  '/ChangePwdPage',
  '/ChangePwdCaptchaPage',
  '/SuggestReplyPage',
  '/SuggestAcceptPage',
  '/SuggestReplyAddPage',
  '/UsercenterSettingPage',
  '/CancelAccountDecidePage',
  '/VideoexplainListPage',
  '/VideoexplainSearchPage',
  '/ClassManagePage',
  '/ClassStudentManagePage',
  '/ClassStudentSearchPage',
  '/SetClassPositionsPage',
  '/StudentPickerPage',
  '/ResourceAuditPage',
  '/QorScanPage',
  '/ExamMarkingMonitorPage',
  '/ExamMarkingMonitorByClassPage',
  '/MonitorQuestionDetailPage',
  '/MonitorTeacherProgressDetailPage',
  '/AssignPage',
  '/TeacherPickerPage',
  '/MonitorTotalReviewDetailPage',
  '/MonitorClassProgressDetailPage',
  '/ExamMarkingFinishAndPublishPage',
  '/ExamMarkingClassListPage',
  '/ClassworkMarkingReopenPage',
  '/ClassworkMarkingClassListPage',
  '/HolidayHomeworkMarkingListPage',
  '/HolidayHomeworkMarkingSearchListPage',
  '/ScheduleDetailPage',
  '/OnlineOrFreelyMakingOverviewPage',
  '/HolidayOnlineOrFreelyMakingOverviewPage',
  '/ScheduleOrReadingReopenPage',
  '/HolidayScheduleOrReadingReopenPage',
  '/OnlineOrFreelyReopenPage',
  '/HolidayOnlineOrFreelyReopenPage',
  '/ScheduleOrReadingMonitorPage',
  '/OnlineOrFreelyMonitorPage',
  '/MonitorHomeworkStudentScoreRatePage',
  '/MonitorVideoClazzDetailPage',
  '/HolidayHomeworkModulesMonitorPage',
  '/fullScreenVideoPage',
  '/HolidayResourcePage',
  '/RecommendGatherPage',
  '/HolidayTaskPage',
  '/TeacherProgressBarChartPage',
  '/QuestionMarkReviewBarChartPage',
  '/MyAnswerPage',
  '/MyAnswerSearchPage',
  '/HolidayTaskHomeworkListPage',
  '/HolidayTaskHomeworkSearchListPage',
  '/videoHomeworkPage',
  '/QorViedoPage',
  '/ScanLoginPage',
  '/MarkingPage',
  '/SamplePage',
  '/AnnouncementListPage',
  '/AddAnnouncementPage',
  '/HomeworkMarkingPage',
  '/AnswerQuesListPage',
  '/AskQuestionInfoPage',
  '/TchTogetherAskPage',
  '/TchQuoteAskPage',
  '/AskShowAllPage',
  '/AskChartCreate',
  '/AskChatListPage',
  '/TchGroupMemberPage',
  '/SNBAnswerImagePage',
  '/AHAnswerPreviewPage',
  '/AudioHomeworkAnswerPage',
  '/ScheduleHWPreviewPage',
  '/HolidayHomeworkSearchPage',
  '/StuNoteBoardPage',
  '/AnswerQuesVideoWithSectionPage',
  '/AnswerQuesVideoListPage',
  '/HolidayAskDetailPage',
  '/VideoAuditPage',
  '/VideoListReviewPage',
  '/VideoReviewDeleteListPage',
  '/VideoReviewPage',
  '/TchRecordBoardPage',
  '/HandleSuggestionPage',
  '/LDAuthPage',
  '/LDAuthSuccessPage',
  '/PIHCorrectPage',
  '/AHCorrectPage',
  '/VideoPlayPage',
  '/QuestionInfoPage',
  '/ExceptionPaperEnterPage',
  '/ExceptionPaperClassPage',
  '/HDFilePreviewPage',
  '/ClassworkMarkingEffectDownloadPage',
  '/TchAiCheckListPage',
  '/TchAiCheckDetailPage',
] as const

export type RouteName = (typeof routeNames)[number]

/** What each screen expects from whoever opens it. */
export interface RouteArguments {
  '/AccountLoginPage': {
    loginBtnClick: (account: string, password: string) => void
    appType: QorAppType
    /** Offers the choice of the server environment. */
    isDebugEnv: boolean
  }
  /** Called with the new password. */
  '/ForceChangepwdPage': (newPassword: string) => void
  '/CAInfoPage': { type?: CAInfoType; userVerToken?: string }
  '/LDSmsPage': DeviceToVerify & { phone: string }
  '/LDScanPage': DeviceToVerify & { has_mobile?: boolean }
  /** The screen that a password reset returns to. */
  '/QorRPAccountPage': RouteName
  '/QorCommonWeb': { title: string; url: string }
  '/BindPhonePage': { isExchange?: boolean; callBack: () => void }
  /** Called once the number is gone. */
  '/UnbindPhonePage': () => void
  /** Called once the password is changed. */
  '/ChangePwdPage': () => void
  /** `nextPageCallBack` is called when the login that was scanned is over. */
  '/QorScanPage': { sacnType?: QorScanType; nextPageCallBack?: () => void }
  /** The title. */
  '/VideoexplainListPage': string
  '/MarkingPage': {
    exam_paper_id: string
    /** Absent: the answers of all classes. */
    class_id?: string | undefined
    /** Absent: "exam". */
    paper_type?: PaperType
    /** How many tasks the list has promised. */
    entry_pending_count?: number
  }
  '/ExamMarkingMonitorPage': { exam_marking_task_model: ExamMarkingTaskModel }
  '/ExamMarkingMonitorByClassPage': { exam_marking_task_model: ExamMarkingTaskModel }
  '/ExamMarkingFinishAndPublishPage': ExamPaper & {
    distribute_way: string
    scan_marking: boolean
  }
  '/ExamMarkingClassListPage': ExamPaper & {
    subject_name: string
    class_auth: true | undefined
    /** The user's own classes. Absent: the user has no role in the paper. */
    class_ids: readonly QorId[] | undefined
  }
  '/ExceptionPaperEnterPage': {
    schoolId: string
    semester: string
    year: string
    exampaperId: string
    isScanMarking: boolean
    exampaperTitle: string
    examStatus: string
  }
}

interface ExamPaper {
  exam_paper_id: QorId
  exam_paper_title: string
  /** Several schools take the exam. */
  is_union: boolean
}

/** What a code is scanned for. */
export type QorScanType = 'login'

/** The state of an account's cancellation: just applied for, or to be taken back. */
export type CAInfoType = 'result' | 'recover'

interface DeviceToVerify {
  user_name: string
  user_id: QorId
  /** Called once the user holds a session. */
  callback: () => void
}
