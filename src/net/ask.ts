import type { QorJsonMap } from '../json/qor_json'
import type { QorKind } from '../json/qor_model'
import { QorUser } from '../model/qor_user'
import { ZVNetError } from './request/zv_net_error'
import { showFailure, ZVNetRequest } from './request/zv_net_request'
import type { ZVNetReply, ZVNetSender } from './zv_net_sender'

export interface QorFailure {
  status: 'failed'
  /** The server's reason: its "subCode", or else its code. */
  code: string
  /** Its text for the user, or empty. */
  message: string
  /** The whole reply. Absent: the server was not reached. */
  response?: QorJsonMap | undefined
  /** No usable reply came to a request that went out: it may have been carried out. See `write`. */
  isUnknown?: boolean
  /** Nothing of the server's came back, only a broken connection or a gateway's excuse. */
  isUnreached?: boolean
}

/** `dropped`: nobody waits for it any more, or its user has logged out. Change nothing. */
export type QorAnswer<T = void> = { status: 'done'; value: T } | QorFailure | { status: 'dropped' }

/**
 * Asks the server, and never rejects. `read` makes the value of the reply's data and changes
 * nothing; when it throws over their shape, the request has failed. A failure is shown as a toast
 * unless the sender is silent. Once `signal` is aborted the answer is dropped.
 */
export function ask<T>(
  sender: ZVNetSender,
  read: QorKind<T>,
  signal?: AbortSignal,
): Promise<QorAnswer<T>> {
  return exchange(sender, ({ data }) => read(data), signal)
}

/** As `ask`, for the rare success that says more than its data: `read` gets the whole reply. */
export function askWhole<T>(
  sender: ZVNetSender,
  read: QorKind<T>,
  signal?: AbortSignal,
): Promise<QorAnswer<T>> {
  return exchange(sender, ({ response }) => read(response), signal)
}

async function exchange<T>(
  sender: ZVNetSender,
  read: (reply: ZVNetReply) => T,
  signal: AbortSignal | undefined,
): Promise<QorAnswer<T>> {
  const { session } = QorUser.instance
  const reply = await ZVNetRequest.send({ ...sender, showToast: false })
  if (signal?.aborted || session !== QorUser.instance.session) return { status: 'dropped' }
  if (!reply.success) return fail(sender, reply)
  try {
    return done(read(reply))
  } catch (error) {
    globalThis.reportError?.(error)
    const msg = sender.unreadableText ?? unreadable
    return fail(sender, { ...reply, code: ZVNetError.zvnet_commonCode, msg, isUnknown: true })
  }
}

export function done<T>(value: T): QorAnswer<T> {
  return { status: 'done', value }
}

/** An error of our own, such as local data that can't be written, as a failure that is told. */
export function failed(error: unknown): QorFailure {
  globalThis.reportError?.(error)
  showFailure({ showToast: true }, { success: false, msg: unreadable })
  return { status: 'failed', code: ZVNetError.zvnet_commonCode, message: unreadable }
}

/** The value of an answer that has one. */
export function valueOf<T>(answer: QorAnswer<T>): T | undefined {
  return answer.status === 'done' ? answer.value : undefined
}

type Asked<T extends readonly unknown[]> = { [at in keyof T]: Promise<QorAnswer<T[at]>> }

/** Several requests at once: all their values or, as soon as there is one, an answer without any. */
export function askAll<const T extends readonly unknown[]>(asked: Asked<T>): Promise<QorAnswer<T>> {
  return Promise.race([...asked.map(unlessDone), allOf(asked)])
}

async function unlessDone(asked: Promise<QorAnswer<unknown>>): Promise<QorAnswer<never>> {
  const answer = await asked
  return answer.status === 'done' ? new Promise(() => {}) : answer
}

async function allOf<const T extends readonly unknown[]>(asked: Asked<T>): Promise<QorAnswer<T>> {
  const values: unknown[] = []
  for (const answer of await Promise.all(asked)) {
    if (answer.status !== 'done') return answer
    values.push(answer.value)
  }
  return done(values as unknown as T)
}

const unreadable = '数据加载失败，请稍后重试'

/** Shows a failure that was kept from the user until now. */
export function tellFailure(sender: ZVNetSender, failure: QorFailure): QorFailure {
  const { code, message: msg } = failure
  showFailure(sender, { success: false, code, msg })
  return failure
}

function fail(sender: ZVNetSender, reply: ZVNetReply): QorFailure {
  showFailure(sender, reply)
  const { code = '', msg = '', response, isUnknown = false } = reply
  const subCode = response?.['subCode']
  const reason = typeof subCode === 'string' && subCode ? subCode : code
  return {
    status: 'failed',
    code: reason,
    message: msg,
    response,
    isUnknown,
    isUnreached: isUnreached(reply),
  }
}

/** With these a gateway says that it has no answer of the server's. */
const gatewayStatuses = new Set([408, 502, 503, 504])

function isUnreached({ success, response, status }: ZVNetReply): boolean {
  return !success && !response && (!status || gatewayStatuses.has(status))
}
