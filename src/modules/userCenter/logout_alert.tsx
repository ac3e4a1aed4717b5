import { ZVEventBus } from '../../kit/events/zv_event_bus'
import { LogoutEvent } from '../../kit/events/zv_events'
import { showQuestionAlert } from './question_alert'

export function showLogoutAlert(): void {
  showQuestionAlert({
    message: '确定退出Lumora网',
    leftBtnTitle: '取消',
    rightBtnTitle: '确定',
    rightCallback: () => ZVEventBus.fire(new LogoutEvent()),
  })
}
