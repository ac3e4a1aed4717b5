import type { ClassProgressModel } from '../models/class_progress_model'

type Publication = Pick<ClassProgressModel, 'status' | 'publishedToStudent' | 'publishedToParent'>

export interface ScoreCancelOptions {
  canCancelForStudents: boolean
  canCancelForStudentsAndParents: boolean
  /** Why there is no choice. */
  hintText: string | undefined
}

/** Rules about the publishing of scores. `withParent`: to the parents as well as to the students. */
export class ScorePublishPolicy {
  /** Whether several schools take the exam together. */
  static isUnionExam(examType: string, unionType: string): boolean {
    const exam = examType.trim().toUpperCase()
    const union = unionType.trim().toUpperCase()
    return exam.includes('联考') || exam === 'UNION' || !['', 'NONE', 'NOT_UNION'].includes(union)
  }

  /** What only the students see can still be published to their parents. */
  static isPublishTarget(one: Publication, withParent: boolean): boolean {
    if (one.status === 'FINISHED') return true
    return withParent && ScorePublishPolicy.isCancelTarget(one, false)
  }

  /** Scores are taken back from exactly those who see them. */
  static isCancelTarget(one: Publication, withParent: boolean): boolean {
    const { status, publishedToStudent, publishedToParent } = one
    return status === 'SCOREPUBLISHED' && publishedToStudent && publishedToParent === withParent
  }

  static resolveCancelOptions(withParents: number, studentsOnly: number): ScoreCancelOptions {
    const [students, parents] = [studentsOnly > 0, withParents > 0]
    const hint = students ? '成绩已仅对学生公布' : '成绩已对学生及家长公布，当前仅支持统一取消公布'
    return {
      canCancelForStudents: students,
      canCancelForStudentsAndParents: parents,
      hintText: students === parents ? undefined : hint,
    }
  }
}
