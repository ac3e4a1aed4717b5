import type { QorId } from '../../src/json/qor_json'
import { isStaff } from '../exams/task_record'
import type { Account } from '../school/account'
import type { Classorg, School } from '../school/school'
import { Refusal } from '../server/refusal'
import type { HomeworkClass, HomeworkModule, HomeworkType } from './homework_module'

/** The homework that a school gives one grade for a holiday. */
export interface HolidayTask {
  id: QorId
  name: string
  school: School
  gradeCode: string
  start: number
  end: number
}

/** An ordinary homework, or one topic of a holiday task. */
export interface Homework {
  id: QorId
  name: string
  type: HomeworkType
  /** An ordinary homework may be taken from the holiday collection too. */
  source: 'TEACHER' | 'HOLIDAY_TASK'
  holidayTask: HolidayTask | undefined
  /** Its video is a lesson, or explains its questions one by one. */
  studyType: 'VIDEO' | 'QUESTION_VIDEO'
  videoType: 'VOD' | 'LIVE'
  school: School
  gradeCode: string
  subjectCode: string
  classes: readonly HomeworkClass[]
  createdAt: number
  allowsReopening: boolean
  modules: readonly HomeworkModule[]
}

/** A request that names no module means the first with questions, or else the first. */
export function moduleOf({ modules }: Homework, type?: string): HomeworkModule {
  const found = type
    ? modules.find(({ plan }) => plan.type === type)
    : (modules.find(({ plan }) => plan.questions.length > 0) ?? modules[0])
  if (!found) throw new Refusal('HOMEWORK_MODULE_NOT_FOUND', '该作业没有这项内容')
  return found
}

/** Its markers see a homework, the head teachers of its classes, and the platform's staff. */
export function concerns({ school, classes, modules }: Homework, user: Account): boolean {
  if (school !== user.job.school) return false
  const isHead = classes.some(({ classorg }) => heads(user, classorg))
  return isHead || isStaff(user) || modules.some(({ markers }) => markers.includes(user))
}

/** Its holiday is over. */
export function isFinished({ holidayTask }: Homework): boolean {
  return holidayTask !== undefined && holidayTask.end < Date.now()
}

export function heads({ job }: Account, classorg: Classorg): boolean {
  return job.duties.some((duty) => duty.position === 'HEADTEACHER' && duty.classorg === classorg)
}
