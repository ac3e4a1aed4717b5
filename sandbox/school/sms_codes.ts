import { randomInt } from 'node:crypto'
import { Refusal } from '../server/refusal'

const lifetime = 5 * 60_000

/** The short messages that the school sends. Nobody receives them: the newest code can be read here. */
export class SmsCodes {
  private readonly codes = new Map<string, { code: string; expires: number }>()
  private readonly notice: (text: string) => void

  constructor(notice: (text: string) => void) {
    this.notice = notice
  }

  send(phoneNumber: string): void {
    if (!/^1\d{10}$/.test(phoneNumber)) throw new Refusal('PHONE_INVALID', '手机号码格式不正确')
    const code = String(randomInt(100_000, 1_000_000))
    this.codes.set(phoneNumber, { code, expires: Date.now() + lifetime })
    this.notice(`短信 ${phoneNumber}：验证码 ${code}，5分钟内有效`)
  }

  /** A code stays good until it has changed something. */
  check(phoneNumber: string, code: string): void {
    const sent = this.codes.get(phoneNumber)
    if (!sent || sent.code !== code) throw new Refusal('SMS_CODE_WRONG', '验证码错误')
    if (sent.expires < Date.now()) throw new Refusal('SMS_CODE_EXPIRED', '验证码已过期，请重新获取')
  }

  use(phoneNumber: string, code: string): void {
    this.check(phoneNumber, code)
    this.codes.delete(phoneNumber)
  }

  newest(phoneNumber: string): string {
    const sent = this.codes.get(phoneNumber)
    if (!sent) throw new Refusal('SMS_CODE_MISSING', `没有发送给 ${phoneNumber} 的验证码`)
    return sent.code
  }
}
