import { ZVConfirm } from '../kit/alerts/zv_confirm'

/** Says why the session is over. */
export function showSessionAlert(message: string, onConfirm: () => void): void {
  void ZVConfirm.tell({ title: '提示', message }).then((isRead) => isRead && onConfirm())
}
