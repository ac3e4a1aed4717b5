import { kind, qorModel } from '../../json/qor_model'
import { QorRouter } from '../../kit/navigation/qor_router'
import type { QorJsonValue } from '../../json/qor_json'
import { ZVConfirm } from '../../kit/alerts/zv_confirm'
import { ZVToast } from '../../kit/feedback/zv_toast'
import type { QorFailure } from '../../net/ask'

const Account = qorModel({
  user_name: kind.named('username', kind.text),
  user_id: kind.named('id', kind.orElse(kind.id, -1)),
  phone: kind.named('phoneNumber', kind.text),
})

/**
 * Tells the user why a login was refused, and leads on where there is a way: `onVerified` gets the
 * account's name once the new device is confirmed and holds its session.
 */
export function showLoginRefusal(
  { message, response }: QorFailure,
  onVerified: (account: string) => void,
): void {
  const { code, data } = response ?? {}
  if (message) ZVToast.show(message)
  if (code === 'ACCOUNT_LOGOFF') void showAccountLogoff(data)
  if (code === 'NEW_DEVICE_LOGIN') verifyDevice(data, onVerified)
}

async function showAccountLogoff(data: QorJsonValue | undefined): Promise<void> {
  const userVerToken = typeof data === 'string' ? data : ''
  const wantsDetails = await ZVConfirm.ask({
    title: '账号注销申请中',
    message: '您的账号正处于注销安全保护期，您可以查看详情并恢复账号。',
    left: '退出',
    right: '查看详情',
  })
  if (!wantsDetails) return
  void QorRouter.jumpToPageWithNavigator('/CAInfoPage', {
    arguments: { type: 'recover', userVerToken },
  })
}

/** By a message to the bound phone, or by a device that is logged in. */
function verifyDevice(data: QorJsonValue | undefined, onVerified: (account: string) => void): void {
  const account = readAccount(data)
  if (!account) return
  const { user_name, user_id, phone } = account
  const callback = () => onVerified(user_name)
  if (phone) {
    const routeArguments = { user_name, user_id, phone, callback }
    void QorRouter.jumpToPageWithNavigator('/LDSmsPage', { arguments: routeArguments })
  } else {
    const routeArguments = { user_name, user_id, callback }
    void QorRouter.jumpToPageWithNavigator('/LDScanPage', { arguments: routeArguments })
  }
}

function readAccount(data: QorJsonValue | undefined) {
  try {
    return Account(data)
  } catch {
    return undefined
  }
}
