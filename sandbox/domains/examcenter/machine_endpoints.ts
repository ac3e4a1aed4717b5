/*
 * Serves the marking of an exam by machine: how far the jobs of each class have come, and the
 * requests that start, continue or reset them. Jobs are found in the MachineMarking part of the
 * state by paper, class and question type. The reading endpoints turn jobs into records, while the
 * changing ones pass through jobToChange, which checks settings, class and status before a job is
 * touched. Starting and continuing share one path and differ only in the status they require.
 */
import type { QorId, QorJsonMap } from '../../../src/json/qor_json'
import { uploadRecord } from '../../exams/class_record'
import { ExamLeader } from '../../exams/exam_leader'
import type { QuestionGroup } from '../../exams/exam_plan'
import type { MachineJob } from '../../exams/machine/machine_job'
import { MachineMarking } from '../../exams/machine/machine_marking'
import { isStaff } from '../../exams/task_record'
import { bodyEndpoint, type Call, endpoint, type Endpoint } from '../../server/endpoint'
import { flag, id, list, map, optional, text, type Values } from '../../server/kinds'
import { Refusal } from '../../server/refusal'

const ofPaper = { examPaperId: id, schoolId: id, classAuth: optional(flag) }
/**
 * Names a single job. jobToChange takes its argument in this shape, so start has to add one
 * classId to the body it got.
 */
const ofJob = { exampaperId: id, classId: id, questionType: text }
const task = {
  exampaperId: id,
  classIds: list(id),
  questionType: text,
  aiMarkingSettingIds: list(id),
  schoolId: id,
}

/** Marking by machine. Each question group has one setting, with the group's id. */
export const machineEndpoints: Endpoint[] = [
  endpoint(
    'GET',
    'examcenter/teacher/markingprogress/aiClassProgress',
    { query: ofPaper },
    ({ state, user }, { examPaperId }) => {
      const paper = state.exams.paper(user, examPaperId)
      const { classes, machineTypes, subjectLeader } = paper.plan
      const machine = state.part(MachineMarking)
      // Anyone but the subject leader and staff gets showAi false and an empty list, not a
      // refusal. The same holds for a paper without machine types.
      const showAi = machineTypes.length > 0 && (subjectLeader === user || isStaff(user))
      const aiClassProgresses = (showAi ? classes : []).map((one) => ({
        ...uploadRecord(one),
        questionInfoList: machine
          .jobsOf(paper, one.classorg.id)
          .map((job) => jobRecord(job, machine.obstacle(job))),
      }))
      return { showAi, aiClassProgresses }
    },
  ),
  endpoint(
    'GET',
    'examcenter/teacher/markingprogress/examPaperAIClassInfo',
    { query: { ...ofPaper, questionType: text } },
    ({ state, user }, { examPaperId, questionType }) =>
      state
        .part(MachineMarking)
        .jobsOf(state.exams.paper(user, examPaperId))
        .filter((job) => job.questionType === questionType)
        .map(({ examClass: { classorg }, status }, seq) => {
          // seq is the position after the filter, counted from 0, so classes without a job of this
          // type leave no gap. enable is true once the job has left UNSTART.
          const { name, gradeCode } = classorg
          return { id: classorg.id, name, gradeCode, seq, enable: status !== 'UNSTART' }
        }),
  ),
  endpoint(
    'GET',
    'examcenter/ai/marking/task/class/progress/info',
    { query: ofJob },
    ({ state, user }, { exampaperId, classId, questionType }) => {
      const paper = state.exams.paper(user, exampaperId)
      const job = state.part(MachineMarking).job(paper, classId, questionType)
      // The setting ids are the group ids, in the order that jobToChange later expects them back.
      // Continuing is enabled at FINISHED, the status that the continue endpoint asks for.
      return {
        aiMarkingClassProgressInfos: job.groups.map((group) => questionRow(job, group)),
        aiMarkingSettings: job.groups.map((group) => ({ id: group.id })),
        continueGenerateButtonDisable: job.status !== 'FINISHED',
      }
    },
  ),
  endpoint(
    'GET',
    'examcenter/teacher/markingset/validateAIStat',
    { query: { examPaperId: id, classId: id } },
    ({ state, user }, { examPaperId, classId }) => {
      const jobs = state.part(MachineMarking).jobsOf(state.exams.paper(user, examPaperId), classId)
      const all = jobs.map(({ status }) => status)
      // One running job makes the whole class MARKING. Anything else reads FINISHED, even a class
      // with no jobs or with unstarted ones; aimark and existUnStart tell these cases apart.
      // UNSTART and FINISHED together give FINISHED with existUnStart true.
      const aistatus = all.includes('MARKING') ? 'MARKING' : 'FINISHED'
      return { aimark: jobs.length > 0, aistatus, existUnStart: all.includes('UNSTART') }
    },
  ),
  bodyEndpoint('POST', 'examcenter/ai/marking/task/generate', { body: map(task) }, (call, sent) =>
    start(call, sent, 'UNSTART'),
  ),
  bodyEndpoint(
    'POST',
    'examcenter/ai/marking/task/continue/generate',
    { body: map(task) },
    (call, sent) => start(call, sent, 'FINISHED'),
  ),
  endpoint(
    'POST',
    'examcenter/ai/marking/task/reset',
    { query: { ...ofJob, settingIds: list(id) } },
    (call, { settingIds, ...named }) => jobToChange(call, named, settingIds, 'FINISHED').reset(),
  ),
]

/**
 * The status in from is what each job must have now: UNSTART for a first run, FINISHED for a
 * continuation. Classes are taken in the order sent.
 */
function start(call: Call, sent: Values<typeof task>, from: MachineJob['status']): void {
  for (const classId of sent.classIds) {
    const job = jobToChange(call, { ...sent, classId }, sent.aiMarkingSettingIds, from)
    // An empty text means that nothing is in the way, the same reading by which jobRecord enables
    // the start button.
    const obstacle = call.state.part(MachineMarking).obstacle(job)
    if (obstacle) throw new Refusal('FAILURE', obstacle)
    job.start()
  }
}

/**
 * Finds the job and hands it back unchanged, or refuses if one of the three checks fails. Callers
 * can then change the job without repeating them.
 */
function jobToChange(
  { state, user }: Call,
  { exampaperId, classId, questionType }: Values<typeof ofJob>,
  settingIds: readonly QorId[],
  status: MachineJob['status'],
): MachineJob {
  const { paper } = new ExamLeader(state.exams.paper(user, exampaperId), user)
  const job = state.part(MachineMarking).job(paper, classId, questionType)
  // Both lists are compared as joined texts, so number and order count: for groups 7 and 8 the
  // request must send 7,8, while 8,7 or 7 alone is refused.
  if (settingIds.join() !== job.groups.map((group) => group.id).join()) {
    throw new Refusal('FAILURE', '阅卷设置与题型不符')
  }
  // Once the class has left MARKINGSETTING, its jobs can no longer be started, continued or reset
  // here.
  if (job.examClass.status !== 'MARKINGSETTING') throw new Refusal('FAILURE', '本班已开启网阅')
  // A request from an outdated page is refused instead of being applied to a job that has moved
  // on.
  if (job.status !== status) throw new Refusal('FAILURE', '智能阅卷状态已改变，请刷新后重试')
  return job
}

function jobRecord(job: MachineJob, disableTip: string): QorJsonMap {
  const { questionType, status, groups } = job
  const all = job.missions()
  // An unstarted job has a start button and no rate; in every other status it is the other way
  // round. The rate is a fraction, so 12 marked of 30 missions give 0.4.
  const show = status === 'UNSTART'
  return {
    questionType,
    status,
    rate: show ? null : all.filter(({ isMarked }) => isMarked).length / all.length,
    startButton: { show, enable: disableTip === '', disableTip },
    aiMarkingSettingIds: groups.map((group) => group.id),
  }
}

/** Blanks are only read and compared; the other types need the large model. */
function questionRow(job: MachineJob, group: QuestionGroup): QorJsonMap {
  const all = job.missions([group])
  const finished = all.filter(({ isMarked }) => isMarked)
  // What the job does not call its own counts as marked by people, so both numbers add up to
  // finishedCount: 10 finished with 7 own leave 3.
  const own = finished.filter((mission) => job.isOwn(mission)).length
  return {
    itemShowNames: group.questions.map(({ onSheet }) => onSheet.seqName),
    totalCount: all.length,
    finishedCount: finished.length,
    autoMarkedCount: own,
    humanMarkedCount: finished.length - own,
    bigModelFinishedCount: job.questionType === 'FILLBLANK' ? null : own,
  }
}
