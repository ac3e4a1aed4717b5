/** An empty text asks for all. Times are texts of milliseconds. */
export interface WorkFilter {
  grade?: string | undefined
  subject?: string | undefined
  startTime: string
  endTime: string
}

interface Work {
  gradeCode: string
  subjectCodes: readonly string[]
  startTime: number
}

export function fits(work: Work, { grade, subject, startTime, endTime }: WorkFilter): boolean {
  return (
    (!grade || grade === work.gradeCode) &&
    (!subject || work.subjectCodes.includes(subject)) &&
    work.startTime >= Number(startTime) &&
    work.startTime <= Number(endTime || Infinity)
  )
}
