import type { QorJsonMap } from '../../json/qor_json'
import { ZVEventBus } from '../../kit/events/zv_event_bus'
import {
  ZVNAuthTokenUpdateFailedEvent,
  ZVNAuthTokenUpdateSuccessEvent,
  ZVNSystemUnusableEvent,
  ZVNUserDidKickedOutEvent,
} from '../../kit/events/zv_events'
import { ZVToast } from '../../kit/feedback/zv_toast'
import { QorUser } from '../../model/qor_user'
import { ZVNetConfig } from '../zv_net_config'
import { ZVNetError } from './zv_net_error'
import { zvNetExchange } from './zv_net_exchange'
import type { ZVNetCallback, ZVNetReply, ZVNetSender } from '../zv_net_sender'

/** One start of a request. It ends with exactly one call of `callBack`. */
interface Start {
  sender: ZVNetSender
  callBack: ZVNetCallback
  /** The session of the user that it belongs to. */
  session: number
  /** It carries a renewed token. It is not sent a third time. */
  renewed: boolean
}

/** A token that is being renewed, and the requests that wait for it, in their order. */
interface Renewal {
  session: number
  waiting: Start[]
  /** Why they fail if the token can't be renewed: it has expired, or there is a login elsewhere. */
  refusal: ZVNetReply
}

/**
 * Runs requests. When the server calls the token expired, it is renewed once, however many
 * requests found out, and they are sent again without their callers noticing.
 */
export class ZVNetRequest {
  /** How many requests wait for their reply. */
  static underWay = 0
  private static renewal: Renewal | undefined

  static startRequestWithSender(sender: ZVNetSender, callBack: ZVNetCallback): void {
    const start = { sender, callBack, session: QorUser.instance.session, renewed: false }
    const renewal = ZVNetRequest.renewalFor(start)
    if (sender.needAuth && renewal) renewal.waiting.push(start)
    else void ZVNetRequest.run(start)
  }

  /** Never rejects: a failure is a reply too. */
  static send(sender: ZVNetSender): Promise<ZVNetReply> {
    return new Promise((resolve) => ZVNetRequest.startRequestWithSender(sender, resolve))
  }

  private static async run(start: Start): Promise<void> {
    ZVNetRequest.underWay++
    const reply = await zvNetExchange(start.sender)
    ZVNetRequest.underWay--
    // a late reply to an earlier login says nothing about the current one
    const aboutLogin = start.sender.needAuth && isCurrent(start)
    const isExpired = aboutLogin && reply.code === ZVNetError.authToken_expiredCode
    const isKickedOut = aboutLogin && reply.code === ZVNetError.user_kickedoutCode
    if ((isExpired || isKickedOut) && ZVNetRequest.runAgain(start, reply)) return
    if (isExpired) {
      ZVNetRequest.onExpired(start, reply)
      return
    }
    if (isKickedOut) ZVEventBus.fire(new ZVNUserDidKickedOutEvent())
    if (reply.code === ZVNetError.system_unusable) ZVEventBus.fire(new ZVNSystemUnusableEvent())
    finish(start, reply)
  }

  /**
   * The user got a newer token while this request was under way, or is about to: it goes out once more. Some
   * servers call the former token expired, and some a login elsewhere.
   */
  private static runAgain(start: Start, reply: ZVNetReply): boolean {
    const sentToken = start.sender.header?.AuthToken
    const { authtoken } = QorUser.instance
    const renewal = ZVNetRequest.renewalFor(start)
    if (!sentToken || start.renewed) return false
    if (renewal) {
      renewal.waiting.push(start)
      if (reply.code === ZVNetError.user_kickedoutCode) renewal.refusal = reply
    } else if (sentToken !== authtoken) ZVNetRequest.runRenewed(start, authtoken)
    else return false
    return true
  }

  private static onExpired(start: Start, refusal: ZVNetReply): void {
    const sentToken = start.sender.header?.AuthToken
    if (!sentToken) finish(start, refusal)
    else if (start.renewed) ZVNetRequest.loseLogin([start], refusal)
    else void ZVNetRequest.renew(start, sentToken, refusal)
  }

  private static async renew(first: Start, token: string, refusal: ZVNetReply): Promise<void> {
    const renewal: Renewal = { session: first.session, waiting: [first], refusal }
    ZVNetRequest.renewal = renewal
    const answer = await ZVNetRequest.send(refreshSender(token))
    // with a good network nobody is told to check it
    if (!answer.success && !refusesLogin(answer)) showFailure({ showToast: true }, answer)
    const newToken = answer.success ? tokenIn(answer) : ''
    // another login may have begun a renewal of its own
    if (ZVNetRequest.renewal === renewal) ZVNetRequest.renewal = undefined
    // a web page may have renewed the token first, and the server then refuses the old one
    const { authtoken } = QorUser.instance
    const validToken = newToken || (authtoken === token ? '' : authtoken)
    if (validToken && isCurrent(renewal)) {
      if (newToken) ZVEventBus.fire(new ZVNAuthTokenUpdateSuccessEvent(newToken))
      for (const start of renewal.waiting) ZVNetRequest.runRenewed(start, validToken)
    } else if (saysNothingOfLogin(answer)) {
      // a weak network must not cost a teacher the login
      // and what waited for it was refused, or has not gone out
      for (const start of renewal.waiting) finish(start, { ...answer, isUnknown: false })
    } else {
      const { response } = answer
      ZVNetRequest.loseLogin(renewal.waiting, { ...renewal.refusal, data: undefined, response })
    }
  }

  private static runRenewed(start: Start, token: string): void {
    const header = { ...start.sender.header, AuthToken: token }
    void ZVNetRequest.run({ ...start, sender: { ...start.sender, header }, renewed: true })
  }

  /** These requests of one session fail, and with them its login, if it is still current. */
  private static loseLogin(starts: Start[], reply: ZVNetReply): void {
    const isKickedOut = reply.code === ZVNetError.user_kickedoutCode
    for (const start of starts) finish(start, reply)
    if (!starts.some(isCurrent)) return
    ZVEventBus.fire(
      isKickedOut ? new ZVNUserDidKickedOutEvent() : new ZVNAuthTokenUpdateFailedEvent(),
    )
  }

  private static renewalFor({ session }: Start): Renewal | undefined {
    const { renewal } = ZVNetRequest
    return renewal?.session === session ? renewal : undefined
  }
}

function isCurrent({ session }: { session: number }): boolean {
  return session === QorUser.instance.session
}

/** The server was not reached, is out of order, or is under maintenance. */
function saysNothingOfLogin(answer: ZVNetReply): boolean {
  const { success, code, response } = answer
  if (success || refusesLogin(answer)) return false
  return !response || code === ZVNetError.system_unusable
}

/** Some servers refuse a login by the status alone. */
function refusesLogin({ status }: ZVNetReply): boolean {
  return status === 401 || status === 403
}

/** The one way out of a start. A caller's error must not keep the others from their replies. */
function finish({ sender, callBack }: Start, reply: ZVNetReply): void {
  if (!reply.success) showFailure(sender, reply)
  try {
    callBack(reply)
  } catch (error) {
    globalThis.reportError?.(error)
  }
}

export function showFailure(sender: { showToast: boolean }, { code = '', msg }: ZVNetReply): void {
  const isIgnored = ZVNetConfig.instance.ignoreToastCode.includes(code)
  if (sender.showToast && msg && !isIgnored) ZVToast.show(msg)
}

function tokenIn({ data }: ZVNetReply): string {
  const token = (data as QorJsonMap | null | undefined)?.['authtoken']
  return typeof token === 'string' ? token : ''
}

function refreshSender(expiredToken: string): ZVNetSender {
  return {
    path: ZVNetConfig.instance.tokenRefreshUrl,
    requestType: 'GET',
    paramType: 'query',
    header: { AuthToken: expiredToken },
    needAuth: false,
    showToast: false,
  }
}
