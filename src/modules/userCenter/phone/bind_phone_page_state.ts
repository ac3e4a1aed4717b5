import { makeAutoObservable } from 'mobx'
import { AccountRequest } from '../../../common/account/account_request'
import { SmsCode } from '../../../common/account/sms_code'
import { kind } from '../../../json/qor_model'
import type { ScreenState } from '../../../kit/life/use_screen_state'
import { QorUser } from '../../../model/qor_user'
import { ask, valueOf } from '../../../net/ask'
import { QorUsercenterNet as Net } from '../../../net/qor_usercenter_net'
import { ownRecordShows } from '../own_record_shows'
import { BoundAccounts, mayShareNumber } from './bound_accounts'

export class BindPhonePageState implements ScreenState {
  phoneNum = ''
  private readonly request = new AccountRequest()
  readonly code = new SmsCode(this.request, () =>
    Net.get_usercenter_nnauth_user_sendsms(this.phoneNum, { validAccount: false }),
  )
  private readonly onBound: (phoneNum: string) => void

  constructor(onBound: (phoneNum: string) => void) {
    this.onBound = onBound
    makeAutoObservable<BindPhonePageState, 'onBound'>(this, { onBound: false }, { autoBind: true })
  }

  open(signal: AbortSignal): void {
    this.request.open(signal)
  }

  get canBind(): boolean {
    return this.phoneNum !== '' && this.code.text !== ''
  }

  typeNumber(text: string): void {
    this.phoneNum = text
  }

  async bind(): Promise<void> {
    const { phoneNum, request } = this
    const { text: code } = this.code
    const others = await this.verify(phoneNum, code)
    if (!others) return
    if (others.length > 0 && !(await mayShareNumber(phoneNum, others, request.signal))) return
    const sender = Net.get_usercenter_common_loginuserinfo_bindmobile_exchange(code, phoneNum)
    const isBound = () => ownRecordShows((user) => user.phoneNumber === phoneNum)
    if (!(await request.send(sender, isBound))) return
    QorUser.instance.updatePhoneNumber(phoneNum)
    this.onBound(phoneNum)
  }

  /** Only who has proved to hold the number learns which accounts use it. */
  private async verify(phoneNum: string, code: string): Promise<BoundAccounts | undefined> {
    const answer = await this.request.read(async (signal) => {
      const verify = Net.get_usercenter_nnauth_user_smscode_verify(code, phoneNum)
      const verified = await ask(verify, kind.nothing, signal)
      if (verified.status !== 'done') return verified
      return ask(
        Net.get_usercenter_common_loginuserinfo_listUserByParam(phoneNum),
        BoundAccounts,
        signal,
      )
    })
    return valueOf(answer)
  }
}
