import { ZVAlert } from '../../kit/zv_alert'
import { ZVDialog } from '../../kit/zv_dialog'
import { ZVEventBus } from '../../kit/zv_event_bus'
import { LogoutEvent } from '../../kit/zv_events'

export function showLogoutAlert(): void {
  ZVDialog.show(() => (
    <ZVAlert
      message="确定退出Lumora网"
      messageAlign="center"
      messageStyle={{ fontSize: 15, color: 'var(--dark-text-color)' }}
      leftBtnTitle="取消"
      rightBtnTitle="确定"
      rightCallback={() => ZVEventBus.fire(new LogoutEvent())}
    />
  ))
}
