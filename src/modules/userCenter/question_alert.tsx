/*
 * Shows a centred question in a dialog; the caller's texts and right-hand callback go to the alert
 * unchanged, and nothing is returned or awaited here.
 */
import { ZVAlert } from '../../kit/alerts/zv_alert'
import { ZVDialog } from '../../kit/alerts/zv_dialog'

interface Question {
  message: string
  leftBtnTitle: string
  rightBtnTitle: string
  rightCallback: () => void
}

/** Asks a short question without a title. */
export function showQuestionAlert(question: Question): void {
  ZVDialog.show(() => (
    <ZVAlert
      {...question}
      messageAlign="center"
      messageStyle={{ fontSize: 15, color: 'var(--dark-text-color)' }}
    />
  ))
}
