import type { Account } from '../school/account'
import type { Classorg, Student } from '../school/school'
import type { Paper } from '../sheets/paper'
import type { ClassStatus, ExamClass, ExamPlan, ExamQuestion, QuestionGroup } from './exam_plan'
import type { IdSource } from './id_source'

/** What is special about a question group. Its first question's printed number names it. */
type Specials = Record<
  string,
  Partial<Pick<QuestionGroup, 'arbitrationLimit' | 'exceptionDifference' | 'isUploaded'>> & {
    appointedScores?: number[][]
  }
>

/** The questions of a sheet as they are marked: those in one printed box together. */
export function groupsOf(sheet: Paper, ids: IdSource, specials: Specials = {}): QuestionGroup[] {
  let sequence = 0
  return sheet.boxes.map((box) => {
    const { appointedScores = [], ...special } = specials[box[0]?.seqName ?? ''] ?? {}
    const questions = box.map((onSheet): ExamQuestion => {
      sequence++
      return { id: ids.next(), onSheet, sequence, appointedScores }
    })
    return {
      id: ids.next(),
      questions,
      arbitrationLimit: undefined,
      isUploaded: true,
      ...special,
    }
  })
}

/** A class of which everybody takes part, and one student is ill in every second one. */
export function wholeClass(classorg: Classorg, status: ClassStatus): ExamClass {
  const absent = Number(classorg.id) % 2
  return classOf(classorg, classorg.students.slice(absent), status, absent)
}

export function classOf(
  classorg: Classorg,
  students: Student[],
  status: ClassStatus,
  absent = 0,
): ExamClass {
  const isPublished = status === 'SCOREPUBLISHED'
  return {
    classorg,
    students,
    absent,
    notScanned: 0,
    status,
    publishedTo: isPublished ? ['TEACHER', 'STUDENT'] : status === 'FINISHED' ? ['TEACHER'] : [],
  }
}

/** A maths exam of one grade that each teacher marks in the own classes. */
export function ordinaryExam(
  facts: Pick<ExamPlan, 'id' | 'sheet' | 'classes' | 'groups' | 'startTime'> & Partial<ExamPlan>,
  markers: Account[],
): ExamPlan {
  const [first] = facts.classes
  if (!first) throw new Error(`${facts.sheet.title} has no class`)
  const { school, gradeCode } = first.classorg
  return {
    school,
    gradeCode,
    subjectCodes: ['MATH'],
    subjectName: '数学',
    examType: 'PRACTICE',
    isUnion: false,
    isScanned: true,
    distributeWay: 'BY_CLASS',
    markers,
    subjectLeader: undefined,
    questionLeaders: new Map(),
    reviewer: undefined,
    machineTypes: [],
    combinedExams: [],
    ...facts,
  }
}
