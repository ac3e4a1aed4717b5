/*
 * Shows an alert and turns the tapped button into the value of a promise, so that callers can
 * await the teacher's choice.
 */
import { ZVAlert } from '../../kit/alerts/zv_alert'
import { ZVDialog } from '../../kit/alerts/zv_dialog'

export interface TeacherQuestion {
  message: string
  /** Absent: there is nothing to choose. */
  left?: string | undefined
  right: string
}

export type TeacherAnswer = 'left' | 'right' | undefined

/** Undefined: the alert went away with the screen. */
export async function askTeacher(question: TeacherQuestion): Promise<TeacherAnswer> {
  const { message, left, right } = question
  // Only the two button callbacks set it, so it stays undefined if the alert ends without a tap.
  let answer: TeacherAnswer
  const alert = ZVDialog.show(() => (
    <ZVAlert
      message={message}
      messageAlign="center"
      messageStyle={{ color: 'var(--dark-light-text-color)', fontSize: 16 }}
      leftBtnTitle={left}
      leftCallback={() => (answer = 'left')}
      rightBtnTitle={right}
      rightCallback={() => (answer = 'right')}
    />
  ))
  // The answer must not be read before this, since the callbacks run while it waits.
  await alert.result
  return answer
}
