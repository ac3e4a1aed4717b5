import { ZVAlert } from '../kit/alerts/zv_alert'
import { ZVDialog } from '../kit/alerts/zv_dialog'

/** Says why the session is over. */
export function showSessionAlert(message: string, onConfirm: () => void): void {
  ZVDialog.show(() => (
    <ZVAlert
      title="提示"
      message={message}
      messageAlign="center"
      messageStyle={{ color: 'var(--dark-text-color)', fontSize: 15 }}
      rightBtnTitle="确定"
      rightCallback={onConfirm}
    />
  ))
}
