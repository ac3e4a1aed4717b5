/*
 * Looks an account up by what was typed and opens the captcha screen with its details. The reply
 * is cut down to the first user found, and the next step needs that user to have a phone number.
 * The name of the screen to return to travels along unchanged.
 */
import { makeAutoObservable } from 'mobx'
import { AccountRequest } from '../../common/account/account_request'
import { kind, qorModel } from '../../json/qor_model'
import { ZVToast } from '../../kit/feedback/zv_toast'
import type { ScreenState } from '../../kit/life/use_screen_state'
import { QorRouter } from '../../kit/navigation/qor_router'
import type { RouteName } from '../../kit/navigation/qor_routes'
import { QorUsercenterNet } from '../../net/qor_usercenter_net'

const Found = qorModel({
  user: qorModel({
    role: kind.named('usertypeCode', kind.text),
    phoneNumber: kind.lenient.text,
    name: kind.text,
    username: kind.text,
  }),
})

/**
 * An empty list gives undefined, which `nextStep` reports as an unknown user. Records after the
 * first are ignored.
 */
const FirstUser = kind.into(kind.records, ([first]) => first && Found(first).user)

export class QorRPAccountPageState implements ScreenState {
  account = ''
  private readonly request = new AccountRequest()
  private readonly backRouteName: RouteName

  constructor(backRouteName: RouteName) {
    this.backRouteName = backRouteName
    makeAutoObservable(this, {}, { autoBind: true })
  }

  open(signal: AbortSignal): void {
    this.request.open(signal)
  }

  typeAccount(text: string): void {
    this.account = text
  }

  async nextStep(): Promise<void> {
    const sender = QorUsercenterNet.get_usercenter_nnauth_user_listUserByParam(this.account)
    const answer = await this.request.ask(sender, FirstUser)
    if (answer.status !== 'done') return
    // Two cases share this branch: no user at all, or a user whose number is empty. The toast
    // tells them apart.
    if (!answer.value?.phoneNumber) {
      ZVToast.show(answer.value ? '该账号未绑定手机号码' : '用户不存在')
      return
    }
    // The number moves into a list of one, with an empty role for the user's own.
    const { phoneNumber, ...user } = answer.value
    const { backRouteName } = this
    void QorRouter.jumpToPageWithNavigator('/QorRPCaptchaPage', {
      arguments: { ...user, phoneNums: [{ phoneNumber, role: '' }], backRouteName },
    })
  }
}
