/** Rules about the publishing of scores. */
export class ScorePublishPolicy {
  /** Whether several schools take the exam together. */
  static isUnionExam(examType: string, unionType: string): boolean {
    const exam = examType.trim().toUpperCase()
    const union = unionType.trim().toUpperCase()
    return exam.includes('联考') || exam === 'UNION' || !['', 'NONE', 'NOT_UNION'].includes(union)
  }
}
