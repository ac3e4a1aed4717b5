/*
 * Starts a real sandbox on a local port and sends it requests built by the app's own API classes,
 * to see that both sides agree on parameters and bodies. The host is set first, then the sandbox
 * starts, and only then can the app be pointed at its address. The requests run one after another
 * against the same sandbox, so what one changes the next ones see. A second test needs no server
 * and looks for endpoints declared twice.
 */
import { afterAll, beforeAll, expect, test } from 'vitest'
import { setHost } from '../../src/host/current_host'
import { QorUser } from '../../src/model/qor_user'
import { QorLogin } from '../../src/model/qor_user_record'
import { VideoModel } from '../../src/modules/ask/model/video_model'
import { AnswerVideoTask } from '../../src/modules/holidayHomework/answerQuestion/videos/answer_video_task'
import { guideSection } from '../../src/modules/holidayHomework/answerQuestion/videos/section_model'
import { AHNet } from '../../src/net/ah_net'
import { ExamMarkingNet } from '../../src/net/exam_marking_net'
import { QorClassworkcenterNet } from '../../src/net/qor_classworkcenter_net'
import { QorExamcenterNet as Examcenter } from '../../src/net/qor_examcenter_net'
import { QorHomeworkNet } from '../../src/net/qor_homework_net'
import { QorQACenterNet as Qacenter } from '../../src/net/qor_qacenter_net'
import { QorUsercenterNet } from '../../src/net/qor_usercenter_net'
import { QorVideocenterNet } from '../../src/net/qor_videocenter_net'
import { ZVNetConfig } from '../../src/net/zv_net_config'
import { ZVNetRequest } from '../../src/net/request/zv_net_request'
import type { ZVNetSender } from '../../src/net/zv_net_sender'
import { MemoryHost } from '../../src/testing/memory_host'
import { startSandbox, type Sandbox } from '../start_sandbox'
import { endpoints } from './domains'

let sandbox: Sandbox
beforeAll(async () => {
  setHost(new MemoryHost())
  // Port 0 lets the system pick a free one, so the address is known only after the start and
  // `hostList` has to be set last.
  sandbox = await startSandbox({ port: 0, mode: 'built' })
  ZVNetConfig.instance.hostList = [`${sandbox.url}/api/`]
})
afterAll(() => sandbox.close())

/**
 * A bigint, because the id is above 9007199254740991, the largest integer up to which a number is
 * exact.
 */
const ids = [1846302517741000202n]
const questions = { classId: 31077, examPaperId: 52002, questionIds: ids }
const homeworkVideos = new AnswerVideoTask({
  name: '',
  task_type: 'homework',
  holiday_video_id: 1,
  homework_id: 1,
})

/**
 * The calls that no end-to-end test makes, with every optional argument. That every other call has
 * its endpoint is checked in `api_classes.test.ts`.
 */
const senders: (() => ZVNetSender | Promise<ZVNetSender>)[] = [
  () => QorUsercenterNet.get_usercenter_common_loginuserinfo_confirmpolicy(),
  // as staff ask
  () => Examcenter.get_examcenter_teacher_marking_myPaperTask(1, '', '', '1', '2', 'ONLINE'),
  () =>
    QorClassworkcenterNet.post_classworkcenter_teacher_marking_myClassworkTask(1, {
      gradeCode: 'J02',
      courseCode: 'MATH',
      type: 'REGULAR',
      startDateTime: '1',
      endDateTime: '2',
    }),
  () => Examcenter.post_examcenter_teacher_marking_exceptionQuestion_history(1, 1, 'DEALT', 2),
  () => Examcenter.post_examcenter_teacher_arbitration_arbitration_mission_detail(1, 1, [2]),
  () => ExamMarkingNet.post_examcenter_teacher_arbitration_exceptionQuestion_submit('', '1', [1]),
  () =>
    ExamMarkingNet.getAssistStuQuestionInfo(questions, {
      fetchCount: 3,
      onlyNew: true,
      isFullPicture: true,
    }),
  () => ExamMarkingNet.getMarkingProgress({ ...questions, classId: undefined }),
  () => ExamMarkingNet.getStuQuestionDetailInfo(52002, true, ids, 'arbitration'),
  () => ExamMarkingNet.getStuQuestionDetailInfo(52002, true, ids, 'exception'),
  () => QorHomeworkNet.get_homework_teacher_homework_exception_stu_exception_info(1),
  () => AHNet.post_teacher_holiday_marking_userComment_save(['写得很好。']),
  () => homeworkVideos.renameSender('a', '讲解'),
  ...guideSection([]).questionModel.map(
    (question) => () =>
      homeworkVideos.generateSaveSender([VideoModel({ title: '讲解' })], question),
  ),
  () =>
    QorVideocenterNet.post_videocenter_video_log_heartbeat({
      lastPlayPointSec: 8,
      realPlayTime: 6,
      userClassId: 0,
      userId: 1,
      userSchoolId: 1,
      videoId: 'a',
    }),
  () => Qacenter.post_qacenter_tch_question_rollBackTopic(1),
  () => Qacenter.post_qacenter_tch_dismissDiscuss(1),
  () =>
    Qacenter.post_qacenter_teacher_question_updateReplyTotalSec(1, [{ url: 'a.mp3', totalSec: 3 }]),
  () => Qacenter.post_qacenter_student_question_rollBackReply(1),
  () => Qacenter.post_qacenter_student_question_rollBackTopic(1),
  () => Qacenter.post_qacenter_student_question_read(1),
]

test('the app and the school mean the same requests', async () => {
  // A staff account, as the staff's lists refuse others. It is set before the loop because a
  // sender may read the current user while it is built.
  const user = { id: 1, schoolId: 1, usertypeCode: 'OPERATION_SPECIALIST' }
  QorUser.instance.updateUserFromLogin(QorLogin({ authtoken: 't', user }))
  // The entries are functions, so each sender is built here, after the host, the address and the
  // user are in place, and not when the module loads.
  for (const build of senders) {
    const sender = await build()
    // The copy leaves the sender as it was built and switches off just the sign-in requirement and
    // the toast.
    const reply = await ZVNetRequest.send({ ...sender, needAuth: false, showToast: false })
    // Just these two codes fail the test. A refusal such as `QUESTION_NOT_FOUND` passes, since the
    // ids are made up and the question is whether the request was understood. The soft check goes
    // on to the remaining senders, so one run names every mismatch.
    expect
      .soft(['WRONG_REQUEST', '-9999'], `${sender.path}: ${reply.msg}`)
      .not.toContain(reply.code)
  }
})

test('no endpoint hides another', () => {
  const names = endpoints.map(({ verb, path }) => `${verb} ${path}`)
  // Keeps a name whose first place in the list is an earlier one: 'GET a', 'GET b', 'GET a' leaves
  // one 'GET a'. The verb belongs to the name, so GET and POST may share a path.
  expect(names.filter((name, at) => names.indexOf(name) !== at)).toEqual([])
})
