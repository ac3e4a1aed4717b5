import { needsCorrection } from './correction_record'

interface OwnWork {
  status: string
  level: number | undefined
  unSubmitStatus: string | undefined
}

/** Where a student's own reading or punch-in stands. One with a tip can still be changed. */
export function ownStanding({ status, level, unSubmitStatus = 'OVERDUE' }: OwnWork) {
  if (status === 'SUBMITED')
    return { isToMarked: true, tip: '作业已提交，等待教师批改', stamp: undefined }
  const isToCorrect = level === needsCorrection && unSubmitStatus !== 'OVERDUE'
  const tip = isToCorrect ? '作业需修正，请重新提交' : ''
  return { isToMarked: false, tip, stamp: level ?? needsCorrection }
}
