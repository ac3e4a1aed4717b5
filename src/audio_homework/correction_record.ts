import { kind, type qorModel, type QorRead } from '../json/qor_model'

export const requiredText = kind.required(kind.text)
export const requiredFlag = kind.required(kind.flag)
export const addresses = kind.required(kind.addresses)

/** The level of work that is sent back. 1 to 4 stand for A+, A, B and C. */
export const needsCorrection = -1

/** What a student's reading and punch-in homework have in common, as the teacher gets them. */
export const correctionMembers = {
  stuId: kind.id,
  homeworkId: kind.id,
  /** A correction is saved under this id. */
  homeworkStudentId: kind.id,
  /** None: not corrected yet. */
  level: kind.optional(kind.int),
  status: requiredText,
  unSubmitStatus: kind.text,
  modified: requiredFlag,
  comment: kind.text,
  tchComment: requiredText,
  tchVoiceUrl: addresses,
  /** Corrected again after the student has mended it. */
  reMarked: kind.flag,
}

export type CorrectionRecord = QorRead<ReturnType<typeof qorModel<typeof correctionMembers>>>

/** What stands above the homework; empty for nothing. */
export function topTip({ level, status, reMarked }: CorrectionRecord): string {
  if (level === undefined) return ''
  if (level !== needsCorrection) return reMarked ? '该作业已再次批改' : ''
  if (status === 'SUBMITED') return '作业已修正，需再次批改'
  return status === 'UN_SUBMIT' ? '作业已打回，未修正' : ''
}
