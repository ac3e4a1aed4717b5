import { randomUUID } from 'node:crypto'
import type { Account } from '../school/account'
import { Refusal } from './refusal'

/** One login of one account on one client. */
export interface Session {
  account: Account
  /** The kind of client: a login on another device ends only a login of the same kind. */
  clientType: string
  deviceId: string
  /** The newest token. Older ones still name the session, so that they can be refreshed. */
  token: string
  lapsed: boolean
  ended: boolean
}

/** Who is logged in, and what each token is still good for. */
export class Sessions {
  private readonly byToken = new Map<string, Session>()

  open(account: Account, clientType: string, deviceId: string): Session {
    for (const session of this.of(account)) {
      if (session.clientType === clientType) session.ended = true
    }
    const session = { account, clientType, deviceId, token: '', lapsed: false, ended: false }
    this.renew(session)
    return session
  }

  /** The session that a token opens now. */
  check(token: string): Session {
    const session = this.find(token)
    if (session.lapsed || session.token !== token) {
      throw new Refusal('AUTH_EXPIRED', '登录已过期，请重新登录')
    }
    return session
  }

  /** Gives the session a fresh token. A late refresh with a replaced token gets the fresh one too. */
  refresh(token: string): Session {
    const session = this.find(token)
    if (session.lapsed || session.token === token) this.renew(session)
    return session
  }

  /** Whose login the token is from, whatever it is still good for. */
  owner(token: string): Account | undefined {
    return this.byToken.get(token)?.account
  }

  /** The login that was made or renewed last, if it still holds. */
  newest(): Session | undefined {
    return [...this.byToken.values()].findLast((session) => !session.ended)
  }

  /** Whether the account has been logged in on this device before. */
  knows(account: Account, deviceId: string): boolean {
    return this.of(account).some((session) => session.deviceId === deviceId)
  }

  isLoggedIn(account: Account): boolean {
    return this.of(account).some(({ ended, lapsed }) => !ended && !lapsed)
  }

  expire(account: Account): void {
    for (const session of this.of(account)) session.lapsed = true
  }

  private find(token: string): Session {
    const session = this.byToken.get(token)
    if (!session) throw new Refusal('AUTH_INVALID', '登录信息无效，请重新登录')
    if (session.ended) throw new Refusal('AUTH_ANOTHERNEW', '同一账号已在其他设备登录')
    return session
  }

  private renew(session: Session): void {
    session.token = randomUUID()
    session.lapsed = false
    this.byToken.set(session.token, session)
  }

  private of(account: Account): Session[] {
    return [...new Set(this.byToken.values())].filter((session) => session.account === account)
  }
}
