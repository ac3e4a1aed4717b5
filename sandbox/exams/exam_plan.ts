import type { QorId } from '../../src/json/qor_json'
import type { Account } from '../school/account'
import type { Classorg, School, Student } from '../school/school'
import type { Paper, Question } from '../sheets/paper'

/** A question as it is marked. */
export interface ExamQuestion {
  id: QorId
  onSheet: Question
  /** Its place in the paper, from 1. */
  sequence: number
  /** The only scores that may be given, item by item; empty when any may. */
  appointedScores: number[][]
}

/** Questions that are marked together. */
export interface QuestionGroup {
  id: QorId
  questions: ExamQuestion[]
  /** Set when two teachers mark each answer: by how much they may differ. */
  arbitrationLimit: number | undefined
  /** A marker who is at least so far from the arbitration has made a marking exception. */
  exceptionDifference?: number | undefined
  /** The answers have been scanned. */
  isUploaded: boolean
}

export type ClassStatus = 'MARKINGSETTING' | 'MARKINGPROCESS' | 'FINISHED' | 'SCOREPUBLISHED'

/** A class that takes part. */
export interface ExamClass {
  classorg: Classorg
  /** Whose sheets were scanned. */
  students: Student[]
  absent: number
  notScanned: number
  status: ClassStatus
  publishedTo: ('TEACHER' | 'STUDENT' | 'PARENT')[]
}

/** An exam as it was set up. */
export interface ExamPlan {
  id: QorId
  sheet: Paper
  school: School
  gradeCode: string
  subjectCodes: string[]
  subjectName: string
  examType: string
  isUnion: boolean
  startTime: number
  /** Marked on the screen; otherwise on paper. */
  isScanned: boolean
  distributeWay: 'BY_CLASS' | 'BY_QUESTION'
  classes: ExamClass[]
  groups: QuestionGroup[]
  markers: Account[]
  /** Decides about arbitrations and problem papers, and ends the exam. */
  subjectLeader: Account | undefined
  /** Decide about arbitrations and problem papers of their questions. */
  questionLeaders: Map<Account, QuestionGroup[]>
  /** Decides about problem papers. */
  reviewer: Account | undefined
  /** The question types that the machine can mark. */
  machineTypes: string[]
  /** Exams whose total scores include this one. */
  combinedExams: string[]
}
