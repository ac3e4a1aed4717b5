import { QorLoad } from '../../../common/load/qor_load'
import { kind, qorModel } from '../../../json/qor_model'
import { every } from '../../../kit/life/lifetime'
import { Newest } from '../../../kit/life/newest'
import { Once } from '../../../kit/life/once'
import type { ScreenState } from '../../../kit/life/use_screen_state'
import { QorUser } from '../../../model/qor_user'
import { QorLogin } from '../../../model/qor_user_record'
import { ask, askWhole, valueOf } from '../../../net/ask'
import { QorUsercenterNet } from '../../../net/qor_usercenter_net'
import { deviceId } from '../device_id'
import type { DeviceToVerify } from './device_to_verify'

const pollTime = 3000

const Poll = kind.into(qorModel({ subCode: kind.text, data: kind.any }), ({ subCode, data }) => ({
  isExpired: subCode === 'QR_CODE_EXPIRED',
  login: subCode === 'AUTHORIZATION_SUCCEEDED' ? QorLogin(data) : undefined,
}))

/** Shows a QR code, and asks the server until another device has authorised it. */
export class LDScanPageState implements ScreenState {
  readonly qrData = new QorLoad(async (_: void, signal) => {
    const { user_id } = this.device
    const sender = await QorUsercenterNet.get_usercenter_nnauth_user_loginqrcode(user_id)
    return ask(sender, kind.required(kind.text), signal)
  })
  private readonly polling = new Newest()
  private readonly poll = new Once()
  private readonly device: DeviceToVerify

  constructor(device: DeviceToVerify) {
    this.device = device
  }

  open(signal: AbortSignal): void {
    this.qrData.endWith(signal)
    this.polling.endWith(signal)
    void this.getQR()
  }

  get maskedName(): string {
    const name = this.device.user_name
    return name.length < 4 ? `${name.slice(0, 1)}****` : `${name.slice(0, 2)}****${name.slice(-2)}`
  }

  private async getQR(): Promise<void> {
    if ((await this.qrData.start()).status !== 'done') return
    const signal = this.polling.begin()
    every(pollTime, () => void this.poll.run(() => this.getLoginInfo(signal)), signal)
  }

  private async getLoginInfo(signal: AbortSignal): Promise<void> {
    const key = this.qrData.value ?? ''
    const sender = QorUsercenterNet.get_usercenter_nnauth_user_getlogininfo(key, await deviceId())
    const poll = valueOf(await askWhole(sender, Poll, signal))
    // if no new code comes, the next poll finds the old one expired again
    if (poll?.isExpired) await this.qrData.reload()
    if (!poll?.login) return
    this.polling.cancel()
    QorUser.instance.updateUserFromLogin(poll.login)
    this.device.callback()
  }
}
