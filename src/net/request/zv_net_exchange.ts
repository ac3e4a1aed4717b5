import { QorJson, type QorJsonMap, type QorJsonValue } from '../../json/qor_json'
import { kind } from '../../json/qor_model'
import { ZVNetConfig } from '../zv_net_config'
import { ZVNetError } from './zv_net_error'
import { isTimeout, logNoAnswer, reasonOf } from './zv_net_log'
import type { ZVNetReply, ZVNetSender } from '../zv_net_sender'

const timeout = 30_000
const unreachable = {
  success: false,
  code: ZVNetError.zvnet_commonCode,
  msg: ZVNetError.zvnet_commonMsg,
}

const lost = { ...unreachable, isUnknown: true }

/** The server answers although the device calls itself offline: a lost reply is in doubt then, too. */
let isReachedOffline = false

/** One question to the server. It always ends in a reply, and knows nothing of logins. */
export async function zvNetExchange(sender: ZVNetSender): Promise<ZVNetReply> {
  // it goes out all the same: a server on a cable, or in a school without internet, does answer
  const wasOffline = isOffline()
  let answer: Response
  let text: string
  try {
    answer = await fetch(address(sender), {
      method: sender.requestType,
      headers: { ...sender.header, 'Content-Type': 'application/json' },
      body: sender.paramType === 'body' ? QorJson.stringify(sender.params) : null,
      cache: 'no-store',
      signal: AbortSignal.timeout(timeout),
    })
    isReachedOffline = wasOffline
    text = answer.ok ? await answer.text() : ''
  } catch (error) {
    if (wasOffline && !isReachedOffline && !isTimeout(error)) {
      logNoAnswer(sender, 'the device has no network')
      return unreachable
    }
    // the user doesn't wait for the reason
    void reasonOf(error).then((reason) => logNoAnswer(sender, reason))
    return lost
  }
  const { ok, status } = answer
  if (ok) return read(sender, text)
  logNoAnswer(sender, `answered with the status ${status}`)
  return { ...(isRefusal(status) ? unreachable : lost), status }
}

function isOffline(): boolean {
  const device: { onLine?: boolean } | undefined = globalThis.navigator
  return device?.onLine === false
}

function read(sender: ZVNetSender, text: string): ZVNetReply {
  let reply: ZVNetReply = lost
  try {
    reply = unpack(kind.map(QorJson.parse(text)))
  } catch {
    // it is no JSON record
  }
  if (reply.isUnknown) logNoAnswer(sender, "answered with something else than the platform's JSON")
  return reply
}

/** A gateway that gave up waiting doesn't know what the server behind it has done. */
function isRefusal(status: number): boolean {
  return status >= 400 && status < 500 && status !== 408
}

/** Takes the reply out of its envelope {"code", "msg", "data"}. */
function unpack(response: QorJsonMap): ZVNetReply {
  const { code, msg, data } = response
  if (code === 'SUCCESS') return { success: true, data, response }
  if (typeof code !== 'string') return { ...lost, data, response }
  return { success: false, data, code, msg: typeof msg === 'string' ? msg : '', response }
}

function address({ path, paramType, params = {} }: ZVNetSender): string {
  const [place = '', ...ownQuery] = path.split('?')
  const pairs = Object.entries(paramType === 'query' ? params : {})
  const query = [ownQuery.join('?'), ...pairs.flatMap(([key, value]) => encode(key, value))]
  const queryText = query.filter(Boolean).join('&')
  // here and there a stored path begins with a slash, or holds two in a row
  const url = `${ZVNetConfig.instance.hostList[0]}${place.replace(/^\/+|(?<=\/)\/+/g, '')}`
  return queryText ? `${url}?${queryText}` : url
}

/** A null is the bare key. A list repeats its key; what is nested deeper is named in brackets. */
function encode(key: string, value: QorJsonValue | undefined): string[] {
  if (value === undefined) return []
  if (value === null) return [encodePart(key)]
  if (typeof value !== 'object') return [`${encodePart(key)}=${encodePart(String(value))}`]
  return Object.entries(value).flatMap(([name, member]) => {
    const repeats = Array.isArray(value) && (typeof member !== 'object' || member === null)
    return encode(repeats ? key : `${key}[${name}]`, member)
  })
}

function encodePart(text: string): string {
  return encodeURIComponent(text).replaceAll('%20', '+')
}
