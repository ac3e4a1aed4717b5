/*
 * Lets a teacher mark a homework by question or by student, limited for the most part to their own
 * classes. Each request first finds the homework module, by homework and type through moduleFor or
 * by a single answer through ownAnswer. The overview routes count answers and list students; their
 * answer ids come back as missionDetailIds to read or save answers. Saving checks the whole batch
 * before it writes any of it.
 */
import type { QorId, QorJsonMap } from '../../../src/json/qor_json'
import { MarkingRefusal } from '../../exams/marking_refusal'
import { schoolTime } from '../../exams/school_time'
import type { HomeworkModule } from '../../homework/homework_module'
import { answerRecord, sectionRecords } from '../../homework/records'
import type { StudentWork } from '../../homework/student_work'
import type { WrittenAnswer } from '../../homework/written_answer'
import { gradeNames } from '../../school/school'
import { currentSemester, currentYear } from '../../school/school_years'
import { bodyEndpoint, endpoint, type Call, type Endpoint } from '../../server/endpoint'
import { id, int, list, map, nullable, type Values } from '../../server/kinds'
import { Refusal } from '../../server/refusal'
import { markingEntry, ofModule } from './homework_kinds'

const marking = 'homework/teacher/homework/marking'
const ofClass = { ...ofModule, classId: nullable(id) }

/** A teacher marks their own classes, by question or by student. */
export const classMarkingEndpoints: Endpoint[] = [
  endpoint('GET', `${marking}/class_info`, { query: ofModule }, (call, params) => {
    // Year and semester are worked out from the creation time of the homework, so they do not move
    // on when an old homework is opened in a later school year.
    const { createdAt } = call.state.homework.find(call.user, params.homeworkId)
    return moduleFor(call, params)
      .classesOf(call.user)
      .map(({ id, gradeCode, name }, at) => ({
        classId: id,
        gradeCode,
        gradeName: gradeNames[gradeCode] ?? '',
        name,
        seq: at + 1,
        year: currentYear(createdAt),
        semester: currentSemester(createdAt),
      }))
  }),
  endpoint('GET', `${marking}/get`, { query: ofClass }, (call, params) => {
    const module = moduleFor(call, params)
    const works = module.worksOf(call.user, params.classId)
    // Progress is counted over the works of the chosen class only. A question without answers
    // returns early, which also avoids dividing 0 by 0. With 2 of 3 answers marked, the ratio is
    // rounded to four places and sent as the number 0.6667.
    const questionSections = sectionRecords(module.plan.questions, ({ seq, name }) => {
      const answers = answersTo([seq], works)
      const totalCount = answers.length
      const markedCount = answers.filter((answer) => answer.marking).length
      if (totalCount === 0) return undefined
      return {
        totalSeq: seq,
        name,
        markedCount,
        totalCount,
        markedRatio: Number((markedCount / totalCount).toFixed(4)),
      }
    })
    return { ...detailRecord(module, works), questionSections }
  }),
  endpoint('GET', `${marking}/get_by_student`, { query: ofClass }, (call, params) => {
    const module = moduleFor(call, params)
    const works = module.worksOf(call.user, params.classId)
    const { type, source } = call.state.homework.find(call.user, params.homeworkId)
    // An online holiday task shows the share of correct answers as stuScore, any other homework
    // the total.
    const hasRates = type === 'ONLINE' && source === 'HOLIDAY_TASK'
    // Works without answers are left out here; those not handed in still appear in
    // unCommitStuInfos of the detail record.
    const stuDetailInfos = works
      .filter(({ answers }) => answers.length > 0)
      .map((work) => ({
        ...studentRecord(work),
        marked: work.state === 'marked',
        stuScore: hasRates ? work.correctRate : work.total,
      }))
    return { ...detailRecord(module, works), stuDetailInfos }
  }),
  bodyEndpoint(
    'POST',
    `${marking}/question_missions`,
    { body: map({ ...ofClass, seqs: list(int) }) },
    (call, params) => {
      const works = moduleFor(call, params).worksOf(call.user, params.classId)
      // The result runs student by student and, within one, in the order of the work's answers,
      // whatever the order of seqs. The answer's own id serves as its mission detail id, which the
      // reading and saving routes take back.
      return answersTo(params.seqs, works).map((answer) => ({
        hasMarked: answer.marking !== undefined,
        missionDetailIds: [answer.id],
        score: answer.shownScore ?? null,
        stuName: answer.writer.student.name,
      }))
    },
  ),
  endpoint(
    'GET',
    `${marking}/stu_question_info`,
    { query: { missionDetailIds: list(id), homeworkId: id } },
    (call, { missionDetailIds, homeworkId }) =>
      missionDetailIds.map((one) => answerRecord(call, ownAnswer(call, homeworkId, one).answer)),
  ),
  // whoever deals with a problem paper may look through its student's other answers
  endpoint(
    'GET',
    `${marking}/stu_question_info_by_stu`,
    { query: { ...ofModule, stuId: id } },
    (call, params) => {
      // Searches all works of the module and not just worksOf the user, because the student may
      // belong to a class the user does not teach.
      const work = moduleFor(call, params).works.find(({ student }) => student.id === params.stuId)
      if (!work) throw new Refusal('STUDENT_NOT_FOUND', '该学生没有这份练习')
      return work.answers.map((answer) => answerRecord(call, answer))
    },
  ),
  bodyEndpoint(
    'POST',
    `${marking}/batch_save_marking_info`,
    { body: list(markingEntry), query: { homeworkId: id } },
    (call, entries, { homeworkId }) => {
      // The first pass checks every entry and collects a function for each; nothing is written
      // until the loop below calls them. If the third of three entries is refused, the first two
      // stay unsaved as well.
      const saves = entries.map((entry) => {
        const { module, answer } = ownAnswer(call, homeworkId, entry.missionDetailId)
        module.refuseUnlessMarking()
        // Homework under unified marking cannot be saved through this route, even for the user's
        // own classes.
        if (module.plan.unified) throw new Refusal('WRONG_MARKING_MODE', '本次练习为统一批改')
        return answer.prepareSave(call.user, entry)
      })
      for (const save of saves) save()
    },
  ),
]

function moduleFor({ state, user }: Call, params: Values<typeof ofModule>): HomeworkModule {
  return state.homework.toMark(user, params.homeworkId, params.studentHomeworkType)
}

/** An answer of this homework, from one of the user's classes. */
function ownAnswer({ state, user }: Call, homeworkId: QorId, answerId: QorId) {
  // The module is found from the answer id together with the homework id. Having it is not enough:
  // the writer's class must also be among the user's classes, compared by identity, so its object
  // has to be the very one that classesOf returns.
  const module = state.homework.toMarkWith(user, answerId, homeworkId)
  const answer = module.answer(answerId)
  if (!module.classesOf(user).includes(answer.writer.classorg)) {
    throw new MarkingRefusal('MARKING_MISSION_NOT_PRESENT')
  }
  return { module, answer }
}

/**
 * Gathers the answers to the given question numbers from the works passed in; a work with no such
 * answer adds nothing. Callers set the limit to a class by the works they pass.
 */
function answersTo(seqs: number[], works: StudentWork[]): WrittenAnswer[] {
  return works.flatMap(({ answers }) =>
    answers.filter(({ question }) => seqs.includes(question.seq)),
  )
}

function detailRecord(
  { plan: { period, questions } }: HomeworkModule,
  works: StudentWork[],
): QorJsonMap {
  // The dashes of the end time become dots, so 2024-05-01 would go out as 2024.05.01. A homework
  // without a period has no end and sends null.
  return {
    endTime: period ? schoolTime(period.end).replaceAll('-', '.') : null,
    questionTotalCount: questions.length,
    needMark: questions.length > 0,
    unCommitStuInfos: works.filter(({ isHandedIn }) => !isHandedIn).map(studentRecord),
  }
}

function studentRecord({ student }: StudentWork): QorJsonMap {
  return { stuId: student.id, stuName: student.name }
}
