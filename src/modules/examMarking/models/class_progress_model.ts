import { ZVFormatterUtils } from '../../../common/format/zv_formatter_utils'
import { kind, qorModel, type QorRead } from '../../../json/qor_model'
import { haveBecome } from '../../../net/write'

/** How far the marking of one class's papers has come. */
export type ClassProgressModel = QorRead<typeof ClassProgressModel>
export const ClassProgressModel = qorModel({
  classId: kind.orElse(kind.id, 0),
  className: kind.text,
  gradeCode: kind.text,
  status: kind.text,
  /** Marked online from scanned answer cards. */
  scanMarking: kind.flag,
  uploadStudentCount: kind.int,
  unUploadStudentCount: kind.int,
  missStudentCount: kind.int,
  totalStudentCount: kind.int,
  /** How much of the class is marked, from 0 to 1. */
  classTypeMarkRadio: kind.real,
  markedTaskCount: kind.int,
  unMarkedTaskCount: kind.int,
  totalTaskCount: kind.int,
  /** Problem papers that nobody has decided yet. */
  unDealMarkExceptionCount: kind.int,
  unDealArbitrationCount: kind.int,
  /** In an exam of several schools it is the education bureau that releases the scores. */
  publishedToTeacher: kind.flag,
  publishedToStudent: kind.flag,
  publishedToParent: kind.flag,
  /** The user may finish, reopen and publish the class. */
  canOperation: kind.flag,
  // what the server offers the user, and whether it can be used now
  showMark: kind.flag,
  showException: kind.flag,
  exceptionEnabled: kind.flag,
  /** Problem papers that wait for the user. */
  myUnDealMarkExceptionCount: kind.int,
  showReset: kind.flag,
  showFinish: kind.flag,
  finishEnabled: kind.flag,
  showReOpen: kind.flag,
  reOpenEnabled: kind.flag,
  showPublish: kind.flag,
  showUnPublish: kind.flag,
  showOpen: kind.flag,
  /** How much of the user's part is marked. Absent: the user has none. */
  myClassTypeMarkRadio: kind.optional(kind.real),
  // of a classwork only
  publishedToStu: kind.flag,
  showPadMark: kind.flag,
  publishEnabled: kind.flag,
})

type Uploads = Pick<
  ClassProgressModel,
  'uploadStudentCount' | 'missStudentCount' | 'totalStudentCount'
>

export function uploadText(one: Uploads): string {
  return `已上传/缺考/全部：${one.uploadStudentCount}/${one.missStudentCount}/${one.totalStudentCount}`
}

/** No answer card is still to come. */
export function isAllScanned(one: Uploads): boolean {
  return one.uploadStudentCount + one.missStudentCount === one.totalStudentCount
}

/** The state of a class in a word. */
export function statusName(classProgress: ClassProgressModel): string {
  const { status, publishedToStudent, publishedToParent } = classProgress
  if (status === 'FINISHED') return '已结束'
  if (status !== 'SCOREPUBLISHED') return '未结束'
  if (!publishedToStudent) return '已公布'
  return publishedToParent ? '已对学生及家长公布' : '已仅对学生公布'
}

/** For `write`: whether each class that was meant has come into a state. */
export function classesBecome(
  meant: readonly ClassProgressModel[],
  isSo: (one: ClassProgressModel) => boolean,
) {
  return haveBecome({ meant, idOf: ({ classId }) => classId, isSo })
}

/** Its online marking runs, or is over. */
export function hasStarted({ status }: ClassProgressModel): boolean {
  return !['MARKINGSETTING', 'EDITING', 'PUBLISHED'].includes(status)
}

/** How much of the class is marked, whoever marks it: the same on every page. */
export function classProgressText(one: ClassProgressModel): string {
  return shareText(one, one.classTypeMarkRadio)
}

/** How much of the user's own part is marked. */
export function ownProgressText(one: ClassProgressModel): string {
  return shareText(one, one.myClassTypeMarkRadio)
}

function shareText(one: ClassProgressModel, share: number | undefined): string {
  return hasStarted(one) && share !== undefined
    ? ZVFormatterUtils.calculatePercentage(share, 1, { roundOff: false })
    : '-'
}
