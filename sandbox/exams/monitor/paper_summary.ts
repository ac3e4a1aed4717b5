/*
 * Builds the figures at the head of the marking monitor, and the average of the choice questions,
 * from a paper's plan. Both go through classesOf, where an undefined class id keeps the whole
 * paper. The student figures and the class list follow that filter, while the question counts, the
 * waiting exceptions and the schools are taken without it.
 */
import type { QorId, QorJsonMap } from '../../../src/json/qor_json'
import { courseCode } from '../../school/school'
import { Chance } from '../../sheets/chance'
import type { ExamClass, ExamPlan } from '../exam_plan'
import type { MarkingMonitor } from './marking_monitor'

const choiceScore = 3

/** The figures at the head of the monitor. */
export function paperSummary(monitor: MarkingMonitor, classId: QorId | undefined): QorJsonMap {
  const { plan } = monitor.paper
  const classes = classesOf(plan, classId)
  const sum = (count: (one: ExamClass) => number) =>
    classes.reduce((before, one) => before + count(one), 0)
  const subjectiveCount = plan.groups.flatMap(({ questions }) => questions).length
  // The Set compares objects by identity, so a school is listed once only while schoolOf returns
  // the same object for it.
  const schools = new Set([plan.school, ...monitor.teachers().map((one) => monitor.schoolOf(one))])
  return {
    courseCode: courseCode(plan.gradeCode, plan.subjectCodes[0] ?? ''),
    questionCount: objectiveCount(plan) + subjectiveCount,
    objectiveCount: objectiveCount(plan),
    subjectiveCount,
    waitExceptionCount: monitor.tally('exception').waiting,
    uploadedCount: sum(({ students }) => students.length),
    missCount: sum(({ absent }) => absent),
    noUploadCount: sum(({ notScanned }) => notScanned),
    classorgList: classes.map(({ classorg }) => ({ id: classorg.id, name: classorg.name })),
    schools: [
      ...[...schools].map(({ id, name }) => ({ schoolId: id, schoolName: name })),
      // it has left the platform
      { schoolId: null, schoolName: '城南分校' },
    ],
  }
}

/** What the scanner read of the choices, which nobody marks. Null without a sheet. */
export function objectiveAverage(plan: ExamPlan, classId: QorId | undefined): number | null {
  const students = classesOf(plan, classId).flatMap((one) => one.students)
  if (students.length === 0) return null
  const right = students.reduce((before, student) => {
    // The key names the paper and the student but not the class. With 10 choices, a share of 0.74
    // gives 7.4, rounded to 7 right answers.
    const share = new Chance(`${plan.id}/${student.id}`).between(0.5, 1)
    return before + Math.round(share * objectiveCount(plan))
  }, 0)
  // Two students with 7 and 8 right answers average 15 * 3 / 2 = 22.5 points.
  return Number(((right * choiceScore) / students.length).toFixed(2))
}

/** The questions with choices stand before the first written one. */
function objectiveCount({ groups }: ExamPlan): number {
  // A first written question named "11" leaves 10 choices before it. Without a group, or with a
  // name that is no number, NaN falls back to 1 and the count to 0.
  return (Number(groups[0]?.questions[0]?.onSheet.seqName) || 1) - 1
}

function classesOf({ classes }: ExamPlan, classId: QorId | undefined): ExamClass[] {
  return classes.filter(({ classorg }) => classId === undefined || classorg.id === classId)
}
