import { randomInt } from 'node:crypto'
import { Refusal } from '../server/refusal'

const lifetime = 5 * 60_000
const allowedMistakes = 5

/** What a code was asked for, where the client says so. */
type SmsCodeType = 'NEW_DEVICE_LOGIN' | undefined

interface SentCode {
  code: string
  type: SmsCodeType
  expires: number
  mistakes: number
}

/** The short messages that the school sends. Nobody receives them: they can be read here. */
export class SmsCodes {
  /** The newest first. */
  readonly messages: string[] = []
  private readonly codes = new Map<string, SentCode>()
  private readonly notice: (text: string) => void

  constructor(notice: (text: string) => void) {
    this.notice = notice
  }

  /** A number has one code at a time. */
  send(phoneNumber: string, type?: SmsCodeType): void {
    if (!/^1\d{10}$/.test(phoneNumber)) throw new Refusal('PHONE_INVALID', '手机号码格式不正确')
    const code = String(randomInt(100_000, 1_000_000))
    this.codes.set(phoneNumber, { code, type, expires: Date.now() + lifetime, mistakes: 0 })
    const message = `短信 ${phoneNumber}：验证码 ${code}，5分钟内有效`
    this.messages.unshift(message)
    this.notice(message)
  }

  /** A code stays good until it has changed something. */
  check(phoneNumber: string, code: string, type?: SmsCodeType): void {
    const sent = this.codes.get(phoneNumber)
    if (sent && sent.mistakes >= allowedMistakes) {
      throw new Refusal('SMS_CODE_LOCKED', '验证码错误次数过多，请重新获取')
    }
    if (!sent || sent.code !== code || sent.type !== type) {
      if (sent) sent.mistakes++
      throw new Refusal('SMS_CODE_WRONG', '验证码错误')
    }
    if (sent.expires < Date.now()) throw new Refusal('SMS_CODE_EXPIRED', '验证码已过期，请重新获取')
  }

  use(phoneNumber: string, code: string, type?: SmsCodeType): void {
    this.check(phoneNumber, code, type)
    this.codes.delete(phoneNumber)
  }

  newest(phoneNumber: string): string {
    const sent = this.codes.get(phoneNumber)
    if (!sent) throw new Refusal('SMS_CODE_MISSING', `没有发送给 ${phoneNumber} 的验证码`)
    return sent.code
  }
}
