import { randomUUID } from 'node:crypto'
import type { QorId } from '../../src/json/qor_json'
import { Refusal } from '../server/refusal'
import type { Session, Sessions } from '../server/sessions'
import type { Account } from './account'

const lifetime = 3 * 60_000

interface ScanLogin {
  clientType: string
  /** The only user who may confirm it; absent when any user may. */
  userId: QorId | undefined
  /** The first that has asked about it; no other gets an answer. */
  deviceId: string | undefined
  expires: number
  confirmedBy: Account | undefined
  session: Session | undefined
}

/** The QR codes with which another device or client asks for a login. */
export class ScanLogins {
  private readonly logins = new Map<string, ScanLogin>()
  private readonly sessions: Sessions

  constructor(sessions: Sessions) {
    this.sessions = sessions
  }

  /** The text of a new QR code. It begins with the kind of client. */
  create(clientType: string, userId: QorId | undefined): string {
    const key = `${clientType}_${randomUUID()}`
    const expires = Date.now() + lifetime
    this.logins.set(key, {
      clientType,
      userId,
      deviceId: undefined,
      expires,
      confirmedBy: undefined,
      session: undefined,
    })
    return key
  }

  /** The user has scanned the code and lets the other client in. */
  confirm(key: string, user: Account): void {
    const login = this.logins.get(key)
    if (!login || login.confirmedBy || login.expires < Date.now()) {
      throw new Refusal('QR_CODE_EXPIRED', '二维码已失效，请刷新后重试')
    }
    if (login.userId !== undefined && login.userId !== user.id) {
      throw new Refusal('QR_CODE_OTHER_USER', '该二维码属于其他账号')
    }
    if (login.clientType === 'WINDOWS_MARKING' && user.usertypeCode !== 'OPERATION_SPECIALIST') {
      throw new Refusal('NO_PERMISSION', '该用户不是运营专员，请重新输入账号登录!')
    }
    if (login.clientType === 'LIVE_CLIENT' && user.usertypeCode !== 'TEACHER') {
      throw new Refusal('NO_PERMISSION', '直播客户端仅允许教师账号登录')
    }
    login.confirmedBy = user
    // time for the other client to hear of it
    login.expires = Date.now() + 60_000
  }

  /** What the waiting client learns when it asks. */
  poll(key: string, deviceId: string): { subCode: string; session?: Session } {
    const login = this.logins.get(key)
    if (!login || (login.deviceId ??= deviceId) !== deviceId) {
      throw new Refusal('QR_CODE_INVALID', '二维码无效')
    }
    if (login.expires < Date.now()) return { subCode: 'QR_CODE_EXPIRED' }
    if (!login.confirmedBy) return { subCode: 'WAITING' }
    login.session ??= this.sessions.open(login.confirmedBy, login.clientType, deviceId)
    return { subCode: 'AUTHORIZATION_SUCCEEDED', session: login.session }
  }
}
