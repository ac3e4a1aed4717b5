/*
 * Checks what the pages make of a write whose answer was lost, from publishing scores to changing
 * a password. Each row names the request and gives what the server's reads answer in three states:
 * before the write, after it, and in another state where the write meant here has not come about
 * in full. Its open function brings a page to the point of writing and returns the function that
 * writes, so that the setup stays apart from the act. expectTruth then plays each row through.
 * Most rows are written out in the table; the exam and classwork ones come from small builders
 * that share their fixtures.
 */
import { beforeEach, test, vi } from 'vitest'
import type { NewPassword } from '../common/account/new_password'
import { QorJson, type QorJsonMap } from '../json/qor_json'
import { zvNavigator } from '../kit/navigation/zv_navigator'
import { StuQuestionInfo, StuQuestionRecord } from '../marking/models/stu_question_info'
import { MarkingErrorPaperViewState } from '../marking/panels/problem_paper/marking_error_paper_view_state'
import type { ClassOperation } from '../modules/classworkMarking/classList/class_operations'
import { ClassworkMarkingClassListPageState } from '../modules/classworkMarking/classList/classwork_marking_class_list_page_state'
import { ClassworkMarkingReopenPageState } from '../modules/classworkMarking/reopen/classwork_marking_reopen_page_state'
import { AiMarkingProgressPageState } from '../modules/examMarking/ai/ai_marking_progress_page_state'
import { AssignPageState } from '../modules/examMarking/assign/assign_page_state'
import { ExamMarkingClassListPageState } from '../modules/examMarking/pages/exam_marking_class_list_page_state'
import { ExamMarkingFinishAndPublishPageState } from '../modules/examMarking/pages/exam_marking_finish_and_publish_page_state'
import type { ExamOperation } from '../modules/examMarking/publish/exam_operations'
import { ScorePublishAlert } from '../modules/examMarking/publish/score_publish_alert'
import { VideoReviewPageState } from '../modules/holidayHomework/videoAudit/video_review_page_state'
import { AddAnnouncementPageState } from '../modules/homework/announcements/add_announcement_page_state'
import { AnnouncementListPageState } from '../modules/homework/announcements/announcement_list_page_state'
import { ForceChangepwdPageState } from '../modules/login/force_changepwd_page_state'
import { QorRPCaptchaPageState } from '../modules/resetPwd/qor_rp_captcha_page_state'
import { CancellationState } from '../modules/userCenter/cancellation/cancellation_state'
import { ChangePwdCaptchaPageState } from '../modules/userCenter/password/change_pwd_captcha_page_state'
import { HandleSuggestionPageState } from '../modules/userCenter/suggestions/inbox/handle_suggestion_page_state'
import { SuggestApplyBean } from '../modules/userCenter/suggestions/inbox/suggest_apply_bean'
import { SuggestReplyAddPageState } from '../modules/userCenter/suggestions/own/suggest_reply_add_page_state'
import { UserCenterPageState } from '../modules/userCenter/user_center_page_state'
import { VideoPlaylistState } from '../modules/video/playlist/video_playlist_state'
import { QorSchool } from '../model/qor_school'
import { QorUser } from '../model/qor_user'
import { TchAiCheckListPageState } from '../tch_holiday/ai_check/tch_ai_check_list_page_state'
import { HomeworkReopenState } from '../tch_holiday/reopen/homework_reopen_state'
import { StudentSync } from '../tch_holiday/sync/student_sync'
import { expectTruth, type LostWrite } from '../testing/lost_write'
import { answerRecord } from '../testing/marking_records'
import { opened, screenLife } from '../testing/screen_life'

/**
 * Shared by the rows that open or reset a single class and by the one that starts the machine;
 * none of them depends on the empty titles.
 */
const openClassList = () => {
  const args = { exam_paper_id: 7, exam_paper_title: '', subject_name: '', is_union: false }
  return opened(
    new ExamMarkingClassListPageState({ ...args, class_ids: [], class_auth: undefined }),
  )
}

/** Two classes, or two of anything else that a batch means. */
const two = (...rows: [QorJsonMap, QorJsonMap]) =>
  rows.map((one, at) => ({ classId: at + 1, className: `${at + 1}班`, canOperation: true, ...one }))

/** A batch of two. A colleague does the same with one of them, and that is not all that was meant. */
function batch(request: string, read: string, before: QorJsonMap, after: QorJsonMap) {
  // With before as MARKINGPROCESS and after as FINISHED, other has class 1 finished and class 2
  // still in marking. One changed class is therefore no proof that the batch went through.
  return {
    request,
    before: { [read]: two(before, before) },
    after: { [read]: two(after, after) },
    other: { [read]: two(after, before) },
  }
}

/**
 * The state before 结束考试 and also the one after 回退未结束, so a change here moves both rows.
 */
const marking = {
  status: 'MARKINGPROCESS',
  showFinish: true,
  finishEnabled: true,
  uploadStudentCount: 40,
}
/**
 * Stands between marking and published and takes part in all four exam batches. 结束考试 and 公布成绩 send
 * the same request, so only these states tell the two apart.
 */
const finished = {
  status: 'FINISHED',
  showReOpen: true,
  reOpenEnabled: true,
  showPublish: true,
  publishedToTeacher: true,
}
const published = { status: 'SCOREPUBLISHED', publishedToStudent: true, showUnPublish: true }

/**
 * Returns a title and a write, the pair that test.each spreads over its callback. The operation
 * goes into the title, so a failing row can be told from its neighbours.
 */
const exam = (
  operation: ExamOperation,
  request: string,
  before: QorJsonMap,
  after: QorJsonMap,
): [string, LostWrite] => [
  `exam: ${operation}`,
  {
    ...batch(request, 'my_class_progress', before, after),
    others: { get_paper_bind_exam_info: [] },
    // The page has loaded its classes before the function is handed back, so the operation finds
    // the rows of before.
    open: async () => {
      const args = { exam_paper_id: 7, exam_paper_title: '', distribute_way: '', is_union: false }
      const page = await opened(
        new ExamMarkingFinishAndPublishPageState({ ...args, scan_marking: false }),
      )
      return () => page.operations.operate(operation)
    },
  },
]

/**
 * The classwork counterparts of the exam states. They go to another read, myClassProgress, and
 * some of their flags have other names.
 */
const handedOut = { status: 'PUBLISHED', showFinish: true, finishEnabled: true }
const collected = {
  status: 'FINISHED',
  showReOpen: true,
  reOpenEnabled: true,
  showPublish: true,
  publishEnabled: true,
}
/**
 * Classwork says publishedToStu where the exam says publishedToStudent; the two fixtures can't
 * stand in for each other.
 */
const shown = { status: 'FINISHED', publishedToStu: true, showUnPublish: true }

/**
 * Works as exam does, for pages that operate on all classes at once. 公布成绩 and 取消公布 share the
 * request publish, with before and after swapped.
 */
const classwork = (
  operation: ClassOperation,
  request: string,
  before: QorJsonMap,
  after: QorJsonMap,
): [string, LostWrite] => [
  `classwork: ${operation}`,
  {
    ...batch(request, 'myClassProgress', before, after),
    open: async () => {
      const args = { classwork_id: 7, classwork_name: '', pad_support: false, scopeType: 'CLASS' }
      const page = await opened(
        new ClassworkMarkingClassListPageState({
          ...args,
          groupOperation: true,
          show_setting: false,
        }),
      )
      return () => page.operateOnAll(operation)
    },
  },
]

/**
 * Holds one class with id 1. The name is a parameter because other changes it and leaves the
 * status alone.
 */
const inStatus = (status: string, className: string) => ({
  my_class_progress: [{ classId: 1, className, status }],
})

/** Of a single class. What a colleague changes is its name. */
const opening = (
  operation: '开启网阅' | '回退至未开启',
  request: string,
  before: string,
  after: string,
): [string, LostWrite] => {
  // In other the class is called 一班 instead of 1班 but keeps its old status. The answer thus
  // differs from before without showing that the operation took effect.
  return [
    `exam: ${operation}`,
    {
      request,
      before: inStatus(before, '1班'),
      after: inStatus(after, '1班'),
      other: inStatus(before, '一班'),
      others: { validateAIStat: {} },
      open: async () => {
        const page = await openClassList()
        // Picks the class when it is called, not when the page opens, so a later call acts on the
        // row that the page holds by then. With an empty list it would send nothing.
        return async () => {
          const [one] = page.classes.value ?? []
          if (one) await page.operations.operateOn(one, operation)
        }
      },
    },
  ]
}

/**
 * The same student in before, after and other of the classwork that is given back, so that the
 * rows differ just in what they override.
 */
const student = { stuId: 5, stuName: '甲' }
/**
 * Both teachers are asked about through the same read, so the answer depends on the user in the
 * request. The giver has id 9 and the receiver 101, which holds no 9: missions(30, 5) answers 30
 * to the first and 5 to the second. A new id with a 9 in it would be taken for the giver.
 */
const missions = (giver: number, receiver: number) => ({
  question_info: ({ userId }: QorJsonMap) => {
    const isGiver = QorJson.stringify(userId ?? null).includes('9')
    return [{ questionId: 55, unMarkedCount: 20, missionCount: isGiver ? giver : receiver }]
  },
})
/**
 * The order of the arguments is the order of the log. Without any, the video has an empty log and
 * so no review yet.
 */
const reviews = (...reviewLogList: QorJsonMap[]) => ({
  reviewinfo: { vodVideoPlanInfoBOList: [{ videoId: 'v', reviewLogList }] },
})
/**
 * The start button and the status vary independently, which lets a row change one and keep the
 * other. Class 1 and FILLBLANK must agree with what openMachine asks for.
 */
const machine = (show: boolean, status: string | null) => {
  const questionInfoList = [
    { questionType: 'FILLBLANK', status, startButton: { show, enable: true } },
  ]
  return {
    aiClassProgress: { showAi: true, aiClassProgresses: [{ classId: 1, questionInfoList }] },
  }
}
/**
 * What else the progress page reads. It stays the same through all states of a row, so the
 * difference lies in the answer of machine alone.
 */
const machineDetails = {
  my_class_progress: [],
  examPaperAIClassInfo: [{ id: 1, enable: true }],
  'progress/info': {
    aiMarkingClassProgressInfos: [{ totalCount: 1, finishedCount: 1, humanMarkedCount: 1 }],
  },
}
/**
 * Opens the same class and question type that machine describes; with others the page would not
 * find its progress there.
 */
const openMachine = () => {
  const paper = { examPaperId: 7, subjectName: '', classAuth: undefined, aiClasses: [] }
  return opened(new AiMarkingProgressPageState({ ...paper, classId: 1, questionType: 'FILLBLANK' }))
}
/**
 * Without urls the notice has an empty list of media. The creation time is the same for all, so it
 * can't tell an old notice from a new one.
 */
const notice = (id: number, noticeContent: string, ...urls: string[]) => ({
  id,
  noticeContent,
  createDatetime: 1,
  noticeMediaInfo: urls.map((url) => ({ url })),
})
const complaint = (comment: string) => ({ comment, fileUrls: [], remarks: '', isSolved: false })
/**
 * The id 12 is also that of the suggestion that the row opens; they have to change together.
 */
const inbox = (isSolved: boolean, remarks: string) => ({
  suggestion: { dataList: [{ id: 12, isSolved, remarks }], totalCount: 1 },
})
/**
 * Types the same password twice, as the pages that set one ask for it and its confirmation.
 */
const choosePassword = (password: NewPassword) => {
  password.type('Lumora.2027')
  password.confirm('Lumora.2027')
}
/**
 * An answer that refuses instead of giving data. The rows with resetpwd tell the states apart by
 * it: refused before the change, null after it.
 */
const wrong = { refusal: { code: 'FAILURE', msg: '原密码不正确' } }

/**
 * The exam and classwork batches come first, each pair of opposite operations with its states
 * reversed. In the rows written out below, other is chosen to come close to after, or to differ
 * from before in something that proves nothing.
 */
const writes: [string, LostWrite][] = [
  exam('结束考试', 'stuscorepublish/publish', marking, finished),
  exam('公布成绩', 'stuscorepublish/publish', finished, published),
  exam('取消公布', 'stuscorepublish/unpublish', published, finished),
  exam('回退未结束', 'reopen_finished_exam_paper', finished, marking),
  opening('开启网阅', 'finish_by_class', 'MARKINGSETTING', 'MARKINGPROCESS'),
  opening('回退至未开启', 'reset_by_class', 'MARKINGPROCESS', 'MARKINGSETTING'),
  classwork('结束作业', 'finish', handedOut, collected),
  classwork('公布成绩', 'publish', collected, shown),
  classwork('取消公布', 'publish', shown, collected),
  classwork('回退未结束', 'reopenFinishedClasswork', collected, handedOut),
  [
    'tasks are moved; the receiver gets some from others, and marks',
    {
      request: 'batch_assign_task_info',
      before: missions(30, 5),
      after: missions(20, 15),
      other: missions(30, 15),
      // Ten tasks move, so the giver goes from 30 to 20 and the receiver from 5 to 15. In other
      // the receiver has 15 as well, but the giver still has 30: the receiver's count alone does
      // not show that the tasks were moved.
      open: async () => {
        const paper = { exam_paper_id: 1, course_code: '', school_name: '', question_id: 55 }
        const origin = { teacher_id: 9, teacher_name: '原', need_select_question: false }
        const page = await opened(new AssignPageState({ ...paper, ...origin }))
        const teacher = { id: 101, name: '乙', phoneNumber: '', gradeCode: '' }
        // Not awaited yet, because it waits for the choice of teachers. Closing the top layer with
        // the teacher gives that choice; awaiting it first would never end.
        const picking = page.addTeachers()
        zvNavigator.top?.close([teacher])
        await picking
        // The count has to be the difference between before and after, here 10 on both sides.
        page.setCount(teacher, 10)
        return () => page.confirm()
      },
    },
  ],
  [
    'the machine starts',
    {
      request: 'task/generate',
      before: machine(true, null),
      after: machine(false, 'MARKING'),
      other: machine(true, 'FINISHED'),
      others: { my_class_progress: [] },
      open: async () => {
        // Granted before the class list opens, so that the page has the permission from its first
        // load on.
        QorUser.instance.updatePermissionDetails(new Map([['EXAM_AI_MARKING', true]]))
        const { ai } = await openClassList()
        // In other the button still shows and the status is FINISHED, not MARKING: the status has
        // moved, but not because this start is running.
        return async () => {
          const [one] = ai.aiClassProgresses
          const [question] = one?.questionInfoList ?? []
          if (one && question) await ai.start(one, question)
        }
      },
    },
  ],
  [
    "the machine's marks are reset",
    {
      request: 'task/reset',
      before: machine(false, 'FINISHED'),
      after: machine(true, null),
      other: machine(false, 'FINISHED'),
      others: machineDetails,
      // Here other equals before, so a reset that was lost and never took effect must still be
      // seen as undone.
      open: async () => {
        const page = await openMachine()
        return () => page.reset()
      },
    },
  ],
  [
    'the machine goes on',
    {
      request: 'continue/generate',
      before: machine(false, 'FINISHED'),
      after: machine(false, 'MARKING'),
      other: machine(false, null),
      others: machineDetails,
      // The button is hidden in all three states, which leaves the status to decide. In other it
      // has gone from FINISHED to null, a change that is not the wanted MARKING.
      open: async () => {
        const page = await openMachine()
        return () => page.continueMarking()
      },
    },
  ],
  [
    'a problem paper',
    {
      request: 'exceptionQuestion/submit',
      before: { stu_question_info: [{ markingMissionDetailId: 1 }, { markingMissionDetailId: 2 }] },
      after: {
        stu_question_info: [1, 2].map((id) => ({ markingMissionDetailId: id, exception: true })),
      },
      other: {
        stu_question_info: [
          { markingMissionDetailId: 1, exception: true },
          { markingMissionDetailId: 2 },
        ],
      },
      // The view holds the answers 1 and 2, the ids in the reads. Both are meant to become
      // exceptions, and other has just the first marked.
      open: async () => {
        const stuQuestionInfos = [1, 2].map(
          (id) => new StuQuestionInfo(StuQuestionRecord(answerRecord(id, {}))),
        )
        const answers = { stuQuestionInfos, groupMissions: [], isBatchMode: false }
        const view = await opened(
          new MarkingErrorPaperViewState({ ...answers, examPaperId: 7, paperType: 'exam' }),
        )
        return () => view.confirm()
      },
    },
  ],
  [
    'the photos of two students are checked',
    {
      request: 'aiCheck',
      before: {
        getScheduleAIStuList: [1, 2].map((stuId) => ({ stuId, status: 'SUBMITED' })),
      },
      after: {
        getScheduleAIStuList: [1, 2].map((stuId) => ({
          stuId,
          status: 'SUBMITED',
          aiMarkStatus: 'MARKING',
        })),
      },
      other: {
        getScheduleAIStuList: [
          { stuId: 1, status: 'SUBMITED', aiMarkStatus: 'SUCCESS' },
          { stuId: 2, status: 'SUBMITED' },
        ],
      },
      // Both students are submitted and unchecked, so checkAll means both. In other the first
      // already has a result and the second has not been started, which leaves the batch
      // incomplete.
      open: async () => {
        const page = await opened(new TchAiCheckListPageState({ homeworkId: 7, classId: 1 }))
        return () => page.checkAll()
      },
    },
  ],
  [
    'classwork is given back',
    {
      request: 'revertStuClasswork',
      before: {
        classInfo: [{ classId: 1, className: '' }],
        stuInfo: [{ ...student, revertButton: { show: true, enable: true } }],
      },
      after: { stuInfo: [{ ...student, revertButton: { show: true, enable: false } }] },
      other: {
        stuInfo: [{ ...student, stuName: '乙', revertButton: { show: true, enable: true } }],
      },
      // A disabled button shows that the work was given back. In other the student has another
      // name but an enabled button, so the work has not been returned.
      open: async () => {
        const page = await opened(new ClassworkMarkingReopenPageState(7))
        return async () => {
          const [one] = page.list.students.value ?? []
          if (one) await page.reopen(one, '')
        }
      },
    },
  ],
  [
    'homework is given back to two students',
    {
      request: 'batch_revert_stu_homework',
      before: {
        'revert/classOrgList': [{ classorgId: 1 }],
        classstuscore: { stuScores: [1, 2].map((stuUserId) => ({ stuUserId, canRevert: true })) },
      },
      after: {
        classstuscore: {
          stuScores: [1, 2].map((stuUserId) => ({ stuUserId, canRevert: false })),
        },
      },
      other: {
        classstuscore: {
          stuScores: [
            { stuUserId: 1, canRevert: false },
            { stuUserId: 2, canRevert: true },
          ],
        },
      },
      // Success means that neither student can be reverted any more. In other that holds for
      // student 1 and not for student 2.
      open: async () => {
        const page = await opened(
          new HomeworkReopenState('onlineOrFreely', { homework_id: 7, homework_name: '' }),
        )
        return () => page.reopenAll()
      },
    },
  ],
  [
    'a notice',
    {
      request: 'POST notice',
      // one of them can't be read
      before: { 'notice/list': [notice(1, '明天交'), {}] },
      after: { 'notice/list': [notice(1, '明天交'), {}, notice(2, '明天交', 'a.jpg?Expires=1')] },
      other: { 'notice/list': [notice(1, '明天交'), notice(2, '今天交')] },
      // Before already has a notice with the text 明天交, so finding that text proves nothing; the
      // new one is notice 2, with its picture. The draft knows the picture as a.jpg, while the
      // list gives a.jpg?Expires=1, so the two addresses match only without the query.
      open: async () => {
        const page = await opened(
          new AddAnnouncementPageState({ holiday_video_id: 1, homework_id: 2 }),
        )
        page.draft.type('明天交')
        page.draft.pictures = [{ content: 'a.jpg', address: 'a.jpg' }]
        return () => page.publish(() => {})
      },
    },
  ],
  [
    'a notice is deleted',
    {
      request: 'notice/1',
      before: { 'notice/list': [notice(1, '明天交'), notice(2, '')] },
      after: { 'notice/list': [notice(2, '')] },
      other: { 'notice/list': [notice(1, '今天交')] },
      // The mark of success is that notice 1 is gone. In other the list is one shorter, too, but
      // notice 2 is the one that vanished and notice 1 stays with a new text.
      open: async () => {
        const page = await opened(
          new AnnouncementListPageState({ holiday_video_id: 1, homework_id: 2 }),
        )
        // Takes the first notice, whose id 1 is part of the request's name; another order in
        // before would delete a different one.
        return async () => {
          const [first] = page.notices.value ?? []
          if (first) await page.delete(first)
        }
      },
    },
  ],
  [
    'a video passes; a colleague passes it and fails it',
    {
      request: 'review/save',
      before: reviews(),
      after: reviews({ reviewStatus: 'SUCCESS' }),
      other: reviews({ reviewStatus: 'FAILURE' }, { reviewStatus: 'SUCCESS' }),
      open: async () => {
        // Replaced so that opening the review does not open the playlist, which this row has no
        // answers for.
        vi.spyOn(VideoPlaylistState.prototype, 'open').mockReturnValue()
        const page = new VideoReviewPageState(1, [{ videoId: 'v' }])
        page.open(screenLife().signal)
        // In other the log has a SUCCESS as well, but behind a FAILURE. Looking for a SUCCESS
        // anywhere in the log would mistake that for a video that has passed.
        return () => page.saveAction('SUCCESS', '')
      },
    },
  ],
  [
    'new students are taken in',
    {
      request: 'syncStudents',
      before: { checkRequireSyncStudents: true },
      after: { checkRequireSyncStudents: false },
      other: { checkRequireSyncStudents: true },
      // The check runs first, as it is what learns from the server that students are waiting. In
      // other the flag is still true, the same as before.
      open: async () => {
        const homework = { homeworkId: 1, holidayTaskId: 2, type: undefined }
        const sync = new StudentSync(homework, () => {})
        await sync.check(screenLife().signal)
        return () => sync.sync()
      },
    },
  ],
  [
    'a complaint',
    {
      request: 'POST suggestion',
      before: { 'GET suggestion': { dataList: [complaint('卡')], totalCount: 1 } },
      after: { 'GET suggestion': { dataList: [complaint('卡'), complaint('卡')], totalCount: 2 } },
      other: { 'GET suggestion': { dataList: [complaint('慢'), complaint('卡')], totalCount: 2 } },
      // The list already holds a complaint that reads 卡. After the write there are two of them; in
      // other the total is 2 as well, but the new one reads 慢. Neither the total nor the text is
      // enough: equal complaints have to go from one to two.
      open: async () => {
        const page = await opened(new SuggestReplyAddPageState())
        page.draft.content.type('卡')
        return () => page.commitData()
      },
    },
  ],
  [
    'the answer to a complaint that a colleague answers, too',
    {
      request: 'solve',
      before: inbox(false, ''),
      after: inbox(true, '已换'),
      other: inbox(true, '不换'),
      // In other the suggestion is solved, too, but with the remark 不换 instead of 已换. Being solved
      // does not show whose answer was stored.
      open: async () => {
        const model = SuggestApplyBean({ id: 12 })
        const page = await opened(
          new HandleSuggestionPageState({ handle: true, source: 'STUDENT', model }),
        )
        page.draft.content.type('已换')
        return () => page.commitData()
      },
    },
  ],
  [
    'another role',
    {
      request: 'changerole',
      before: { myinfo: { id: 7, schoolId: 1, role: 'TEACHER' } },
      after: { myinfo: { id: 7, schoolId: 1, role: 'HEADTEACHER' } },
      other: { myinfo: { id: 7, schoolId: 2, role: 'TEACHER' } },
      // The page is used without being opened. In other the school has changed and the role has
      // not, so a user who merely differs from before is no sign of success.
      open: async () => {
        const page = new UserCenterPageState()
        return () => page.switchRole('HEADTEACHER')
      },
    },
  ],
  [
    'another school',
    {
      request: 'switchschool',
      before: { myinfo: { id: 7, schoolId: 1 } },
      after: { myinfo: { id: 7, schoolId: 2 } },
      other: { myinfo: { id: 7, schoolId: 3 } },
      // The wanted school is 2. In other the user is at 3, which has left school 1 without
      // arriving where this switch leads.
      open: async () => {
        const page = new UserCenterPageState()
        return () => page.switchSchool(QorSchool({ id: 2, name: '南校' }))
      },
    },
  ],
  [
    'the cancellation of the account',
    {
      request: 'loginuserinfo/logoff',
      before: { 'token/refresh': { authtoken: 'a', user: { id: 7 } } },
      after: { 'token/refresh': { refusal: { code: 'ACCOUNT_LOGOFF' } } },
      other: { 'token/refresh': { authtoken: 'b', user: { id: 7 } } },
      // Success shows as a refusal: the token can't be refreshed once the account is logged off.
      // In other a new token b arrives, which means that the account lives on.
      open: async () => {
        const page = await opened(new CancellationState())
        return () => page.cancelConfirm()
      },
    },
  ],
  [
    'a password by short message',
    {
      request: 'resetpwdbysmscode',
      before: { resetpwd: wrong },
      after: { resetpwd: null },
      other: { resetpwd: { refusal: { code: 'BUSY', msg: '服务繁忙' } } },
      // The old password is refused before, and null comes after. BUSY in other is a refusal for
      // another reason and says nothing about which password holds.
      open: async () => {
        const page = await opened(new ChangePwdCaptchaPageState(() => {}))
        choosePassword(page.password)
        return () => page.confirmClick()
      },
    },
  ],
  [
    'a forgotten password',
    {
      request: 'resetpwdbysmscode',
      before: { 'user/login': { refusal: { code: 'PASSWORD_WRONG' } } },
      after: { 'user/login': { refusal: { code: 'NEW_DEVICE_LOGIN' } } },
      other: { 'user/login': { refusal: { code: 'TOO_OFTEN' } } },
      // Here both before and after are refusals, and the code decides. NEW_DEVICE_LOGIN means that
      // the new password was accepted and just the device is unknown; PASSWORD_WRONG means that it
      // was not. TOO_OFTEN leaves the question open.
      open: async () => {
        const phone = { phoneNumber: '1', role: '' }
        const account = { role: 'TEACHER', phoneNums: [phone] as const, name: '', username: 'a' }
        const page = await opened(
          new QorRPCaptchaPageState({ ...account, backRouteName: '/MyHomePage' }),
        )
        choosePassword(page.password)
        return () => page.resetPwd()
      },
    },
  ],
  [
    'a demanded password; another device sets another',
    {
      request: 'resetpwdwithname',
      before: {
        'token/refresh': { authtoken: 'a', showModifyPwd: true, user: { id: 7 } },
        resetpwd: wrong,
      },
      after: { 'token/refresh': { authtoken: 'a', user: { id: 7 } }, resetpwd: null },
      other: { 'token/refresh': { authtoken: 'a', user: { id: 7 } }, resetpwd: wrong },
      // The demand showModifyPwd is gone in after and in other alike, since another device may
      // have met it. What differs is resetpwd: null when this password was set, a refusal when it
      // was a different one.
      open: async () => {
        const page = await opened(new ForceChangepwdPageState(() => {}))
        choosePassword(page.password)
        return () => page.confirmClick()
      },
    },
  ],
]

// Exam operations may ask through this alert, and nobody is there to answer. Each row gets the
// stub anew, which answers false at once.
beforeEach(() => void vi.spyOn(ScorePublishAlert, 'show').mockResolvedValue(false))

// Makes one test of each row, with the row's title in place of %s. The promise is returned, so
// that the test waits for it.
test.each(writes)('lost, then something else, then meant again: %s', (_, write) =>
  expectTruth(write),
)
