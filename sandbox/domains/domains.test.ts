import { afterAll, beforeAll, expect, test } from 'vitest'
import { setHost } from '../../src/host/current_host'
import { QorUser } from '../../src/model/qor_user'
import { QorLogin } from '../../src/model/qor_user_record'
import { MemoryHost } from '../../src/testing/memory_host'
import { ExamMarkingNet } from '../../src/net/exam_marking_net'
import { QorBasicdataNet } from '../../src/net/qor_basicdata_net'
import { QorExamcenterNet as Examcenter } from '../../src/net/qor_examcenter_net'
import { QorHolidayvideoNet } from '../../src/net/qor_holidayvideo_net'
import { QorHomeworkNet as Homework } from '../../src/net/qor_homework_net'
import { QorResourcesNet } from '../../src/net/qor_resources_net'
import { QorSuggestApplyNet } from '../../src/net/qor_suggest_apply_net'
import { QorUsercenterNet as Usercenter } from '../../src/net/qor_usercenter_net'
import { QorVideocenterNet } from '../../src/net/qor_videocenter_net'
import { ZVNetConfig } from '../../src/net/zv_net_config'
import { ZVNetRequest } from '../../src/net/request/zv_net_request'
import type { ZVNetSender } from '../../src/net/zv_net_sender'
import { startSandbox, type Sandbox } from '../start_sandbox'
import { endpoints } from './domains'

let sandbox: Sandbox
beforeAll(async () => {
  setHost(new MemoryHost())
  sandbox = await startSandbox({ port: 0, mode: 'built' })
  ZVNetConfig.instance.hostList = [`${sandbox.url}/api/`]
})
afterAll(() => sandbox.close())

const homeworkRecord = {
  missionDetailId: 1,
  markingDataUrl: '',
  correctFlag: 2,
  stuScore: '3.0',
  itemScores: ['3.0'],
  rotates: [90],
}

/** One call of each endpoint method, with every optional argument. */
const senders: (() => ZVNetSender | Promise<ZVNetSender>)[] = [
  () => Usercenter.post_usercenter_nnauth_user_login('teacher', 'x', 'tablet'),
  () => Usercenter.get_usercenter_nnauth_user_token_refresh(),
  () =>
    Usercenter.get_usercenter_nnauth_user_sms_login('12900010001', '123456', 'tablet', 'teacher'),
  () =>
    Usercenter.get_usercenter_nnauth_user_sendsms('12900010001', {
      validAccount: false,
      smscodeType: 'NEW_DEVICE_LOGIN',
    }),
  () => Usercenter.get_usercenter_nnauth_user_loginqrcode(1846302517740510610n),
  () => Usercenter.get_usercenter_nnauth_user_getlogininfo('TCH_APP_1', 'tablet'),
  () => Usercenter.get_usercenter_nnauth_user_listUserByParam('teacher'),
  () =>
    Usercenter.post_usercenter_nnauth_user_resetpwdbysmscode('x', '12900010001', '1', 'teacher'),
  () => Usercenter.get_usercenter_nnauth_user_smscode_verify('123456', '12900010001'),
  () => Usercenter.get_usercenter_nnauth_user_logoff_recover('x'),
  () => Usercenter.get_usercenter_common_loginuserinfo_terminfo(),
  () => Usercenter.get_usercenter_common_loginuserinfo_myinfo(),
  () => Usercenter.get_usercenter_tch_my_school(),
  () => Usercenter.get_usercenter_common_loginuserinfo_modulepermission(),
  () => Usercenter.get_usercenter_common_loginuserinfo_modulepermission_detail_list(),
  () => Usercenter.get_usercenter_common_loginuserinfo_confirmpolicy(),
  () => Usercenter.get_usercenter_switch_school('1.0.0', '3107'),
  () => Usercenter.get_usercenter_get_user_by_param('teacher'),
  () => Usercenter.get_usercenter_common_loginuserinfo_listUserByParam('12900010001'),
  () => Usercenter.get_usercenter_common_loginuserinfo_loginbykey('BROWSER_1'),
  () => Usercenter.post_usercenter_common_loginuserinfo_resetpwd('new', 'old'),
  () => Usercenter.post_usercenter_common_loginuserinfo_resetpwdwithname('new', '林晓岚'),
  () => Usercenter.post_usercenter_common_loginuserinfo_resetpwdbysmscode('new', '123456'),
  () => Usercenter.post_usercenter_common_loginuserinfo_suggestion('', ['a.jpg'], null),
  () => Usercenter.get_usercenter_common_loginuserinfo_suggestion(1),
  () => QorSuggestApplyNet.get_usercenter_suggest_apply_count(),
  () => QorSuggestApplyNet.get_usercenter_suggest_apply_list(1, 'TEACHER,OPERATION_SPECIALIST'),
  () => QorSuggestApplyNet.post_usercenter_suggest_apply_solve('SOLVED', '已处理', 12, ['a.jpg']),
  () => Usercenter.get_usercenter_common_loginuserinfo_bindmobile_exchange('1', '12900010001'),
  () => Usercenter.get_usercenter_common_loginuserinfo_bindmobile_change_sendsms(),
  () => Usercenter.get_usercenter_common_loginuserinfo_bindmobile_change_versmscode('1'),
  () => Usercenter.get_usercenter_common_loginuserinfo_bindmobile_unbind(),
  () => Usercenter.delete_usercenter_common_loginuserinfo_logoff(),
  () =>
    Usercenter.get_usercenter_common_school_course_list(3107, { semester: 'FIRST', year: '2026' }),
  () => Usercenter.get_usercenter_tch_userinfo_classorgtchinfo(),
  () => Usercenter.get_usercenter_common_schoolteacher_querySubjectTeacher(3107, '', 'MATH'),
  () => Usercenter.get_usercenter_teacher_classorg_listbygrade('J02'),
  () => Usercenter.get_teacher_classorg_positions(31077),
  () => Usercenter.post_teacher_classorg_positions(31077, [1], 'MATH', 'SUBJECT_MONITOR'),
  () => Usercenter.getGradeAndSubjectByRoles('FIRST', '2026', ['LESSONLEADER', 'COURSETEACHER']),
  () => Usercenter.get_usercenter_teacher_permission_userpermission(),
  () => Usercenter.get_usercenter_tch_userrole(),
  () => Usercenter.post_usercenter_teacher_permission_changerole('1.0.0', 'TEACHER'),
  () =>
    Homework.get_homework_teacher_homework_marking_list(1, 10, {
      holidayTaskId: 1,
      holidayTaskType: 2,
      homeworkId: 1,
      gradeCode: '',
      subjectCode: '',
      year: '2026',
      semester: 'FIRST',
      startTime: 1,
      endTime: 2,
      keyword: '方程',
      videoStartDatetime: 1,
      videoEndDatetime: 2,
    }),
  () => Homework.post_teacher_homework_marking_holiday_list(),
  () => Homework.get_teacher_homework_marking_class_info(1, 'EXERCISES'),
  () => Homework.get_teacher_homework_marking_get(1, undefined, 'EXERCISES'),
  () => Homework.get_teacher_homework_marking_get_by_student(1, 2, 'EXERCISES'),
  () =>
    Homework.get_homework_teacher_homework_marking_question_missions(1, undefined, 3, 'EXERCISES'),
  () => Homework.get_homework_teacher_homework_marking_stu_question_info(1, [5, 7]),
  () => Homework.get_homework_teacher_homework_marking_stu_question_info_by_stu(1, 2, 'EXERCISES'),
  () =>
    Homework.post_homework_teacher_homework_marking_batch_save_marking_info(1, [homeworkRecord]),
  () => Homework.get_teacher_homework_marking_unified_homework_marking_status(1),
  () => Homework.get_teacher_homework_marking_unified_my_homework_question_mark_detail(1),
  () => Homework.get_homework_teacher_marking_unified_my_homework_missions(1, 2),
  () => Homework.post_homework_teacher_marking_unified_homework_mission_info(1),
  () => Homework.post_homework_teacher_marking_unified_homework_efficient_mission_info(1, 2),
  () => Homework.post_homework_teacher_marking_unified_question_marking_progress(1, 2),
  () => Homework.post_homework_teacher_marking_unified_save_question_marking_info(homeworkRecord),
  () => Homework.get_homework_teacher_homework_exception_question_info(1),
  () => Homework.post_homework_teacher_homework_exception_my_question_missions(1, 2),
  () => Homework.get_homework_teacher_homework_exception_stu_exception_info(1),
  () => Homework.post_homework_teacher_homework_exception_stu_exception_info_efficient(1, 2),
  () =>
    Homework.post_homework_teacher_homework_exception_deal_un_lock({
      markingInfo: homeworkRecord,
      replacementMarkingMissionDetailId: 2,
    }),
  () => Homework.get_homework_teacher_homework_exception_history(1, 'DEAL', 1),
  () => ExamMarkingNet.get_examcenter_teacher_marking_exceptionQuestion_labels('ANSWER'),
  () => ExamMarkingNet.post_examcenter_teacher_marking_exceptionQuestion_submit('', '1', [1, 2], 3),
  () => ExamMarkingNet.post_examcenter_teacher_arbitration_exceptionQuestion_submit('', '1', [1]),
  () => Examcenter.get_examcenter_teacher_marking_myPaperTask(1, '', '', '1', '2', 'ONLINE'),
  () => Examcenter.get_examcenter_teacher_exampaper_exampaperinfo(1, { classId: 2 }),
  () => Examcenter.get_examcenter_teacher_marking_get_teacher_marking_class(1, 2),
  () => Examcenter.post_examcenter_teacher_markingprogress_teacher_school_progress(1, 2),
  () => Examcenter.post_examcenter_teacher_markingprogress_by_teacher_new(1, 2, { classId: 3 }),
  () => Examcenter.get_examcenter_teacher_marking_paper_marking_status(1, { classId: 2 }),
  () => Examcenter.get_examcenter_teacher_marking_my_paper_task_question_info(1, 2, 3),
  () => Examcenter.post_examcenter_teacher_marking_exceptionQuestion_history(1, 1, 'DEALT', 2),
  () => Examcenter.post_examcenter_teacher_markingProgress_my_class_progress(1),
  () => Examcenter.get_examcenter_teacher_markingprogress_ai_class_progress(1, true),
  () => Examcenter.get_examcenter_teacher_markingset_get_paper_bind_exam_info(1),
  () => Examcenter.put_examcenter_teacher_stuscorepublish_publish(1, 'STUDENT', true, [2, 3]),
  () => Examcenter.post_examcenter_teacher_arbitration_arbitration_mission_detail(1, 1, [2]),
  () => QorBasicdataNet.get_basicdata_common_dictionary_listbytypes(['GRADE', 'TCHROLE']),
  () => QorBasicdataNet.get_basicdata_common_appclient_nnauth_latest('ANDROID_TEACHER'),
  () => QorBasicdataNet.get_basicdata_web_file_view_generateToken('/files/a b.docx'),
  () => QorHolidayvideoNet.get_holidayvideo_common_holidayvideo_isAuditor(),
  () =>
    QorResourcesNet.uploadVideo({
      content: 'a.mp4',
      createTime: 1,
      createUserId: 1,
      createUserName: '林晓岚',
      duration: '5',
      exampaperId: 1,
      resourceSource: 'EXAM_CENTER',
      totalSeq: 12,
    }),
  () => QorHolidayvideoNet.get_holidayvideo_student_holidayvideo_info(1),
  () => QorHolidayvideoNet.get_holidayvideo_teacher_studentholidayvideo_info(1),
  () => QorVideocenterNet.post_green_resource_url_generate(1, 'EXAM_CENTER', 'JSON', 'json'),
  () => QorVideocenterNet.post_green_resource_url_mark(true, ['EXAM_CENTER/a.json']),
]

const entry = {
  markingMissionDetailId: 1846302517741000202n,
  markingDataUrl: '',
  correctFlag: '2',
  stuScore: '2.0',
  itemScores: ['2.0'],
  stuQuestionTag: { stuQuestionId: 1, answerFlag: '' },
  clickInfo: { sections: [{ imgIndex: 0, scores: [{ sub: 0, text: '+2', x: 1, y: 2 }] }] },
}
const ids = [entry.markingMissionDetailId]
const submissions = {
  exam: {
    markingInfos: [entry],
    exceptionInfos: [{ markingMissionDetailId: 1, messageLabel: '2', comment: '' }],
  },
  arbitration: {
    missionInfos: [{ ...entry, arbitrationMissionDetailId: entry.markingMissionDetailId }],
    questionIds: ids,
  },
  exception: {
    markingInfos: [entry],
    groupQuestionIds: ids,
    replacementMarkingMissionDetailId: 1,
  },
}
const questions = { classId: 31077, examPaperId: 52002, questionIds: ids }

/** Most requests of the marking screen differ between its three modes. */
const markingSenders = [
  () => ExamMarkingNet.getExampaperStatus(52002),
  () => ExamMarkingNet.getQuestionDetail(52002, 1),
  () =>
    ExamMarkingNet.getAssistStuQuestionInfo(questions, {
      fetchCount: 3,
      onlyNew: true,
      isFullPicture: true,
    }),
  () => ExamMarkingNet.getStuQuestionList(52002, 1),
  () => ExamMarkingNet.getMarkingProgress({ ...questions, classId: undefined }),
  () => ExamMarkingNet.getStuQuestionDetailInfoEfficient(questions, true, 'arbitration'),
  () => ExamMarkingNet.getStuQuestionDetailInfoEfficient(questions, true, 'exception'),
  ...(['exam', 'arbitration', 'exception'] as const).flatMap((mode) => [
    () => ExamMarkingNet.getQuestionInfo(questions, mode),
    () => ExamMarkingNet.getMissionInfo(questions, mode),
    () => ExamMarkingNet.getStuQuestionDetailInfo(52002, true, ids, mode),
    () => ExamMarkingNet.submitMarkingInfo(questions, submissions[mode], mode),
  ]),
]

test('the app and the school mean the same requests', async () => {
  QorUser.instance.updateUserFromLogin(QorLogin({ authtoken: 't', user: { id: 1, schoolId: 1 } }))
  for (const build of [...senders, ...markingSenders]) {
    const sender = await build()
    const reply = await ZVNetRequest.send({ ...sender, needAuth: false, showToast: false })
    expect(['WRONG_REQUEST', '-9999'], `${sender.path}: ${reply.msg}`).not.toContain(reply.code)
  }
})

test('no endpoint hides another', () => {
  const names = endpoints.map(({ verb, path }) => `${verb} ${path}`)
  expect(names.filter((name, at) => names.indexOf(name) !== at)).toEqual([])
})
