import { QorRouter } from '../../kit/navigation/qor_router'
import { ZVConfirm } from '../../kit/alerts/zv_confirm'

/** Reminds a user whose account has no phone number. */
export function showBindPhoneAlert(): void {
  void ZVConfirm.ask({
    message: '为保护您的账号安全，请先绑定手机号',
    left: '下次再说',
    right: '去绑定',
  }).then((agrees) => agrees && openBindPhonePage())
}

export function openBindPhonePage(): void {
  void QorRouter.jumpToPageWithNavigator('/BindPhonePage', {
    arguments: { callBack: () => QorRouter.popToPage('/TabPage') },
  })
}
