/*
 * Shows the message in an alert and runs `onConfirm` only if the alert's answer is truthy.
 */
import { ZVConfirm } from '../kit/alerts/zv_confirm'

/** Says why the session is over. */
export function showSessionAlert(message: string, onConfirm: () => void): void {
  const messageStyle = { fontSize: 15, color: 'var(--dark-text-color)' }
  void ZVConfirm.tell({ title: '提示', message, messageStyle }).then(
    (isRead) => isRead && onConfirm(),
  )
}
