import type { QorId } from '../../json/qor_json'
import { kind, qorModel } from '../../json/qor_model'

/** A row of the table, whatever the kind of homework. */
export interface ReopenStudent {
  id: QorId
  name: string
  stuNo: string
  /** Takes part in the homework. */
  joined: boolean
  submitDate: number | undefined
  answerSeconds?: number | undefined
  /** Times are sent also for work that is not handed in any more. */
  isShowTime: boolean
  isHandedIn: boolean
  isReopened: boolean
  canReopen: boolean
  /** What the button reads where reopening does not apply. */
  buttonTitle?: string | undefined
  /** What the user is asked before this student's work is reopened. */
  question: string
}

const markedAnew = '再次提交后，需重新批改'

/** What the user is asked before the work of several students is reopened. */
export function questionAbout(students: readonly ReopenStudent[]): string {
  const isMarkedAnew = students.some(({ isHandedIn }) => isHandedIn)
  return `重开后，学生可进入练习继续作答${isMarkedAnew ? `，${markedAnew}` : ''}`
}

const { text, flag, id } = kind
const time = kind.optional(kind.int)

/** Of an online or a free exercise. */
export const StudentHomeworkScoreModel = kind.into(
  qorModel({
    id: kind.named('stuUserId', id),
    name: text,
    stuNo: kind.lenient.text,
    joined: flag,
    status: text,
    submitDate: kind.named('submitDatetime', time),
    answerSeconds: time,
    canRevert: flag,
    revert: flag,
  }),
  ({ status, canRevert, revert, ...student }): ReopenStudent => {
    const isReopened = revert && status === 'UN_SUBMIT'
    const isHandedIn = status === 'SUBMITED' || status === 'MARKINGED'
    const outlook = isHandedIn ? `可继续作答，\n${markedAnew}` : '可进入练习\n进行作答'
    return {
      ...student,
      isShowTime: status !== 'UN_SUBMIT' && (student.submitDate ?? 0) > 0,
      isHandedIn,
      isReopened,
      canReopen: canRevert && !isReopened,
      question: `重开后，${student.name} ${outlook}`,
    }
  },
)

/** Of a punch-in or a reading. */
export const RevertStudentInfoModel = kind.into(
  qorModel({
    id: kind.named('stuId', id),
    name: kind.named('stuName', text),
    stuNo: kind.lenient.text,
    submitDate: time,
    canRevert: flag,
    joined: flag,
    reverted: flag,
  }),
  ({ canRevert, reverted, ...student }): ReopenStudent => {
    const isReopened = student.joined && reverted
    const isHandedIn = student.submitDate !== undefined
    return {
      ...student,
      isShowTime: isHandedIn,
      isHandedIn,
      isReopened,
      canReopen: canRevert && !isReopened,
      buttonTitle: student.joined ? undefined : '-',
      question: `重开后，${student.name}可继续进入练习提交作业`,
    }
  },
)
