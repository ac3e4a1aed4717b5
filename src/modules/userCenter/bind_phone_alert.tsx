import { QorRouter } from '../../app/qor_router'
import { ZVAlert } from '../../kit/zv_alert'
import { ZVDialog } from '../../kit/zv_dialog'

/** Reminds a user whose account has no phone number. */
export function showBindPhoneAlert(): void {
  ZVDialog.show(() => (
    <ZVAlert
      message="为保护您的账号安全，请先绑定手机号"
      messageAlign="center"
      messageStyle={{ fontSize: 15, color: 'var(--dark-text-color)' }}
      leftBtnTitle="下次再说"
      rightBtnTitle="去绑定"
      rightCallback={openBindPhonePage}
    />
  ))
}

export function openBindPhonePage(): void {
  void QorRouter.jumpToPageWithNavigator('/BindPhonePage', {
    arguments: { callBack: () => QorRouter.popToPage('/TabPage') },
  })
}
