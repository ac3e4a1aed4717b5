import { kind, qorModel, type QorRead } from '../../../json/qor_model'
import { QorUser } from '../../../model/qor_user'
import { QorSQL } from '../../../sql/qor_sql'

const { text, flag, int } = kind

/** One homework of a holiday task, as a student's list has it. Times read "2026-07-10 08:00". */
export const HDListRecord = qorModel({
  homeworkId: kind.orElse(kind.id, 0),
  name: text,
  homeworkType: text,
  course: kind.required(text),
  startTime: text,
  endTime: text,
  /** Stands for the present: the device's clock may be wrong. */
  serverTime: text,
  /** In seconds. */
  limitTime: int,
  answerPublishTime: text,
  answerPublishType: text,
  scorePublishType: text,
  studentStatus: text,
  unSubmitStatus: text,
  runStatus: text,
  score: kind.optional(kind.real),
  errorCount: kind.optional(int),
  level: kind.optional(int),
  hasVideo: flag,
  videoType: text,
  videoStartTime: text,
  videoEndTime: text,
  hasVideoResource: flag,
  resourceActive: flag,
  hasResource: flag,
  /** The student takes part. */
  active: flag,
})
type HDListRecord = QorRead<typeof HDListRecord>

export type HDListItem = HDListRecord & { courseName: string }

/** Without a name in the local table, the course goes by its code. */
export async function withCourseName(record: HDListRecord): Promise<HDListItem> {
  const courseName = await QorSQL.instance
    .queryCourseName(record.course, String(QorUser.instance.schoolId))
    .catch(() => record.course)
  return { ...record, courseName }
}

export function isSubmitted({ studentStatus }: HDListItem): boolean {
  return studentStatus !== '' && studentStatus !== 'UN_SUBMIT'
}

/** It is to be done, and was never sent back. */
export function isToAnswer({ studentStatus, unSubmitStatus, level }: HDListItem): boolean {
  const isOpen = unSubmitStatus === 'UN_SUBMIT' || unSubmitStatus === 'RESUBMIT'
  return studentStatus === 'UN_SUBMIT' && isOpen && level !== -1
}
