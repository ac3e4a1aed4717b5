/*
 * Reports how far the students of a homework have got, by class, marker, question or single
 * student. A handler builds a Monitor from the call and its query, then turns the monitor's
 * module, classes or works into records. presenceOf reduces a work to one of three statuses, which
 * the class overview, the student list and its sorting share. The two marking tallies first ask
 * needsMarking, which can also leave a message in the reply.
 */
import type { QorJsonMap } from '../../../src/json/qor_json'
import type { Homework } from '../../homework/homework'
import type { HomeworkModule } from '../../homework/homework_module'
import { byClass, byMarker, byQuestion } from '../../homework/marking_tallies'
import { Monitor, type MonitoredClass } from '../../homework/monitor'
import { classorgRecord } from '../../homework/records'
import type { StudentWork } from '../../homework/student_work'
import { endpoint, type Call, type Endpoint } from '../../server/endpoint'
import { id, oneOf, optional, text } from '../../server/kinds'
import { ofModule } from './homework_kinds'

const monitoring = 'homework/teacher/homework/monitoring'
const ofType = { homeworkId: id, type: optional(text) }

/**
 * The position in this list is the sort value: OFFLINE 0, ONLINE 1, SUBMITTED 2. The texts must
 * match those of presenceOf, as an unknown one would give -1 and sort first.
 */
const statuses = ['OFFLINE', 'ONLINE', 'SUBMITTED']
const sortValues: Record<string, (work: StudentWork) => number | undefined> = {
  STATUS: (work) => statuses.indexOf(presenceOf(work)),
  START_ANSWER_DATETIME: (work) => work.startedAt,
  ANSWER_TIME: (work) => work.answerSeconds,
  SUBMIT_DATETIME: (work) => work.submittedAt,
}
/**
 * Each key of sortValues is accepted plain and with _DESC, so a new entry there gains both
 * directions here.
 */
const sortType = oneOf('', ...Object.keys(sortValues).flatMap((key) => [key, `${key}_DESC`]))

/** Who has begun, handed in and been marked. */
export const monitorEndpoints: Endpoint[] = [
  endpoint('GET', `${monitoring}/info`, { query: { homeworkId: id } }, (call, params) => {
    const monitor = Monitor.of(call, params)
    const distributeWay = monitor.module.plan.unified ? 'BY_QUESTION' : 'BY_CLASS'
    return { ...homeworkRecord(monitor.homework), ...viewsRecord(monitor), distributeWay }
  }),
  endpoint('GET', `${monitoring}/modules`, { query: { homeworkId: id } }, (call, params) => {
    const { homework } = Monitor.of(call, params)
    // Each module gets a Monitor of its own, because tabs and classes are read from the monitor's
    // module. The one built from the call serves only to find the homework.
    const modules = homework.modules.map((module) => ({
      type: module.plan.type,
      rangeType: 'GRADE_CLASS',
      showMonitorWatchDetail: module.plan.period !== undefined,
      ...viewsRecord(new Monitor(homework, module, call.user)),
    }))
    return { ...homeworkRecord(homework), modules }
  }),
  endpoint('GET', `${monitoring}/status/overview`, { query: ofType }, (call, params) =>
    Monitor.of(call, params).classes.map(overviewRecord),
  ),
  endpoint('GET', `${monitoring}/class_info`, { query: ofType }, (call, params) =>
    Monitor.of(call, params).classes.map(progressRecord),
  ),
  endpoint('GET', `${monitoring}/status/marking/reviewer`, { query: ofType }, (call, params) => {
    const monitor = Monitor.of(call, params)
    return needsMarking(call, monitor.module) ? byMarker(monitor) : []
  }),
  endpoint('GET', `${monitoring}/status/marking/mission`, { query: ofType }, (call, params) => {
    const monitor = Monitor.of(call, params)
    if (!needsMarking(call, monitor.module)) return []
    // Under a unified plan the tally goes by question, otherwise by class, in line with the tabs
    // that viewsRecord switches on.
    return monitor.module.plan.unified ? byQuestion(monitor) : byClass(monitor)
  }),
  endpoint(
    'GET',
    `${monitoring}/status/student/list`,
    { query: { ...ofType, classId: id, sortType } },
    (call, params) =>
      sorted(Monitor.of(call, params).class(params.classId).works, params.sortType).map(
        answeringRecord,
      ),
  ),
  endpoint(
    'GET',
    `${monitoring}/stuscore/rate`,
    { query: { ...ofModule, classId: id } },
    (call, { homeworkId, studentHomeworkType: type, classId }) =>
      Monitor.of(call, { homeworkId, type })
        .class(classId)
        .register.map(({ student, submitStatus, review, takesPart }) => ({
          id: student.id,
          name: student.name,
          status: submitStatus,
          level: review?.level ?? null,
          joined: takesPart,
        })),
  ),
]

function homeworkRecord({ id, name, type, source, gradeCode }: Homework): QorJsonMap {
  return { id, name, type, source, grade: gradeCode }
}

/**
 * The module's type decides the tabs. VIDEO and MATERIALS show none, SCHEDULING and READING only
 * the online and answer tabs. Other types add the marking tabs: by question if the plan is
 * unified, by class if it is not.
 */
function viewsRecord({ module, classes }: Monitor): QorJsonMap {
  const { type, unified } = module.plan
  const isHandedIn = type !== 'VIDEO' && type !== 'MATERIALS'
  const isExercise = isHandedIn && type !== 'SCHEDULING' && type !== 'READING'
  return {
    showTabMonitorOnline: isHandedIn,
    showTabMonitorStudentAnswer: isHandedIn,
    showTabMonitorMarkingTeacher: isExercise,
    showTabMonitorMarkingClass: isExercise && !unified,
    showTabMonitorMarkingQuestion: isExercise && unified !== undefined,
    classOrgList: classes.map(({ classorg }) => classorgRecord(classorg)),
  }
}

/**
 * Besides answering, this sets msgDetail on the call's reply when the plan has no questions to
 * mark, so the caller's empty list arrives with an explanation.
 */
function needsMarking({ reply }: Call, { plan }: HomeworkModule): boolean {
  if (plan.questions.length === 0) reply['msgDetail'] = '本练习只有客观题，已由系统批改'
  return plan.questions.length > 0
}

/**
 * classTotalCount covers the students of the class, scopeTotalCount just the works being
 * monitored, so the two may differ.
 */
function sizeRecord({ classorg, works }: MonitoredClass): QorJsonMap {
  const { id, name, gradeCode, students } = classorg
  return { id, name, gradeCode, classTotalCount: students.length, scopeTotalCount: works.length }
}

/**
 * The three counts add up to scopeTotalCount. With 30 works, 12 of them not submitted and 5 of
 * those online, the record holds 18, 5 and 7.
 */
function overviewRecord(one: MonitoredClass): QorJsonMap {
  const missing = one.works.filter(({ isSubmitted }) => !isSubmitted)
  const online = missing.filter((work) => presenceOf(work) === 'ONLINE').length
  return {
    ...sizeRecord(one),
    submittedCount: one.works.length - missing.length,
    unSubmittedOnlineCount: online,
    unSubmittedOfflineCount: missing.length - online,
  }
}

/** Who has to correct their work has not finished it. */
function progressRecord(one: MonitoredClass): QorJsonMap {
  // This counts by isHandedIn, whereas overviewRecord counts by isSubmitted, so the two records
  // may disagree about the same class.
  const submitCount = one.works.filter(({ isHandedIn }) => isHandedIn).length
  // The rate is a fraction with four decimals: 2 of 3 gives 0.6667. A class without works divides
  // by 1 and gets 0 instead of NaN.
  return {
    ...sizeRecord(one),
    submitCount,
    unSubmittedCount: one.works.length - submitCount,
    finishedRate: Number((submitCount / (one.works.length || 1)).toFixed(4)),
  }
}

/**
 * Submission outranks the state, so a submitted work is never ONLINE. Without it, a state other
 * than 'answering' counts as OFFLINE.
 */
function presenceOf({ isSubmitted, state }: StudentWork): string {
  return isSubmitted ? 'SUBMITTED' : state === 'answering' ? 'ONLINE' : 'OFFLINE'
}

/**
 * Missing values become null so that their keys survive in JSON, which drops undefined. The
 * correct rate is held back until the work is marked.
 */
function answeringRecord(work: StudentWork): QorJsonMap {
  return {
    stuUserId: work.student.id,
    stuUserName: work.student.name,
    status: presenceOf(work),
    startAnswerDatetime: work.startedAt ?? null,
    submitDatetime: work.submittedAt ?? null,
    answerTime: work.answerSeconds ?? null,
    clientType: work.device ?? null,
    correctRate: work.state === 'marked' ? work.correctRate : null,
  }
}

/** Who has no value comes last in both directions. */
function sorted(works: StudentWork[], type: string): StudentWork[] {
  // If no getter matches the type, the works all get the same place, and the stable sort leaves
  // them in the given order.
  const valueOf = sortValues[type.replace(/_DESC$/, '')]
  const way = type.endsWith('_DESC') ? -1 : 1
  // Descending order negates the values: 5 and 9 become -5 and -9, so 9 comes first. The fallback
  // is multiplied by way twice, which cancels out, so a work without a value lands at
  // MAX_SAFE_INTEGER either way.
  const placeOf = (work: StudentWork) => way * (valueOf?.(work) ?? way * Number.MAX_SAFE_INTEGER)
  return works.toSorted((one, other) => placeOf(one) - placeOf(other))
}
