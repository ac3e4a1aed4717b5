import { ZVFormatterUtils } from '../../../common/format/zv_formatter_utils'
import type { QorJsonValue } from '../../../json/qor_json'
import { qorNoNullFields, qorNoNullValue, qorRequiredValue } from '../../../json/qor_no_null_value'

const kinds = {
  classId: 'id',
  className: 'text',
  status: 'text',
  uploadStudentCount: 'int',
  missStudentCount: 'int',
  totalStudentCount: 'int',
  /** How much of the class is marked, from 0 to 1. */
  classTypeMarkRadio: 'real',
  unMarkedTaskCount: 'int',
  publishedToStudent: 'flag',
  publishedToParent: 'flag',
  /** The user may finish, reopen and publish the class. */
  canOperation: 'flag',
  // what the server offers the user, and whether it can be used now
  showMark: 'flag',
  showException: 'flag',
  exceptionEnabled: 'flag',
  /** Problem papers that wait for the user. */
  myUnDealMarkExceptionCount: 'int',
  showReset: 'flag',
  showFinish: 'flag',
  finishEnabled: 'flag',
  showReOpen: 'flag',
  reOpenEnabled: 'flag',
  showPublish: 'flag',
  showUnPublish: 'flag',
  showOpen: 'flag',
} as const

/** How far the marking of one class's papers has come. */
export type ClassProgressModel = ReturnType<typeof ClassProgressModel.initWithMap>

export const ClassProgressModel = {
  initWithMap(data: QorJsonValue) {
    const { myClassTypeMarkRadio: own = null } = qorRequiredValue(data, 'map')
    return {
      ...qorNoNullFields(data, kinds),
      /** How much of the user's part is marked. Absent: the user has none. */
      myClassTypeMarkRadio: own === null ? undefined : qorNoNullValue(own, 'real'),
    }
  },
}

/** The state of a class in a word. */
export function statusName(classProgress: ClassProgressModel): string {
  const { status, publishedToStudent, publishedToParent } = classProgress
  if (status === 'FINISHED') return '已结束'
  if (status !== 'SCOREPUBLISHED') return '未结束'
  if (!publishedToStudent) return '已公布'
  return publishedToParent ? '已对学生及家长公布' : '已仅对学生公布'
}

/** How much is marked; `own`: of the user's part, when the class is the user's own. */
export function progressTexts(classProgress: ClassProgressModel, isOwnClass: boolean) {
  const { status, classTypeMarkRadio, myClassTypeMarkRadio } = classProgress
  const hasStarted = !['MARKINGSETTING', 'EDITING', 'PUBLISHED'].includes(status)
  const share = (value?: number) => (hasStarted && value !== undefined ? percent(value) : '-')
  const all = share(classTypeMarkRadio)
  if (isOwnClass) return { hasStarted, all, own: `(个人${share(myClassTypeMarkRadio)})` }
  return { hasStarted, all: hasStarted ? `(${all})` : all, own: '' }
}

/** Rounded down: only what is complete has 100%. */
function percent(share: number): string {
  // 0.29 * 100 is less than 29
  return ZVFormatterUtils.calculatePercentage(share, 1, { decimalLength: 0, roundOff: false })
}
