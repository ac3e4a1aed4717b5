/*
 * Finishes a login on a new device with an SMS code, or hands over to the scan screen. Sending the
 * code and logging in share one request, which `open` ties to the screen's signal. A login that
 * succeeds updates the user first and then calls the device's callback.
 */
import { AccountRequest } from '../../../common/account/account_request'
import { SmsCode } from '../../../common/account/sms_code'
import type { ScreenState } from '../../../kit/life/use_screen_state'
import { QorRouter } from '../../../kit/navigation/qor_router'
import { QorUser } from '../../../model/qor_user'
import { QorLogin } from '../../../model/qor_user_record'
import { ask, failed, type QorAnswer } from '../../../net/ask'
import { QorUsercenterNet } from '../../../net/qor_usercenter_net'
import { deviceId } from '../device_id'
import type { DeviceToVerify } from './device_to_verify'

export class LDSmsPageState implements ScreenState {
  private readonly request = new AccountRequest()
  /**
   * Stands below `request` because fields are set in order. The phone is read later, when a code
   * is sent.
   */
  readonly code = new SmsCode(this.request, () =>
    QorUsercenterNet.get_usercenter_nnauth_user_sendsms(this.phone, {
      smscodeType: 'NEW_DEVICE_LOGIN',
    }),
  )
  private readonly phone: string
  private readonly device: DeviceToVerify

  constructor({ phone, ...device }: DeviceToVerify & { phone: string }) {
    this.phone = phone
    this.device = device
  }

  open(signal: AbortSignal): void {
    this.request.open(signal)
  }

  /**
   * Hides the fourth to eighth characters: of 11 digits, the first three and the last three stay.
   */
  get maskedPhone(): string {
    return `${this.phone.slice(0, 3)}*****${this.phone.slice(8)}`
  }

  async loginAction(): Promise<void> {
    // A rejection, say from `deviceId`, becomes a failed answer.
    const answer = await this.request.run((signal) => this.logIn(signal).catch(failed))
    if (answer.status !== 'done') return
    QorUser.instance.updateUserFromLogin(answer.value)
    this.device.callback()
  }

  verifyByScan(): void {
    void QorRouter.jumpToPageWithNavigator('/LDScanPage', {
      arguments: { ...this.device, has_mobile: true },
    })
  }

  private async logIn(signal: AbortSignal): Promise<QorAnswer<QorLogin>> {
    // The code is read before the wait for the device id, so later typing does not change what is
    // sent.
    const sender = await QorUsercenterNet.get_usercenter_nnauth_user_sms_login(
      this.phone,
      this.code.text,
      await deviceId(),
      this.device.user_name,
    )
    return ask({ ...sender, showToast: true }, QorLogin, signal)
  }
}
