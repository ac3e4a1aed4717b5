import { ZVEventBus } from '../../kit/events/zv_event_bus'
import { LogoutEvent } from '../../kit/events/zv_events'
import { ZVConfirm } from '../../kit/alerts/zv_confirm'

export function showLogoutAlert(): void {
  void ZVConfirm.ask({ message: '确定退出Lumora网' }).then(
    (agrees) => agrees && ZVEventBus.fire(new LogoutEvent()),
  )
}
