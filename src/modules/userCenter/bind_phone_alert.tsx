import { QorRouter } from '../../kit/navigation/qor_router'
import { showQuestionAlert } from './question_alert'

/** Reminds a user whose account has no phone number. */
export function showBindPhoneAlert(): void {
  showQuestionAlert({
    message: '为保护您的账号安全，请先绑定手机号',
    leftBtnTitle: '下次再说',
    rightBtnTitle: '去绑定',
    rightCallback: openBindPhonePage,
  })
}

export function openBindPhonePage(): void {
  void QorRouter.jumpToPageWithNavigator('/BindPhonePage', {
    arguments: { callBack: () => QorRouter.popToPage('/TabPage') },
  })
}
