import { QorJson } from '../json/qor_json'
import type { QorKind } from '../json/qor_model'
import { ZVToast } from '../kit/feedback/zv_toast'
import { QorUser } from '../model/qor_user'
import { ask, done, type QorAnswer, type QorFailure, tellFailure, valueOf } from './ask'
import { silent } from './qor_sender'
import type { ZVNetSender } from './zv_net_sender'

interface WriteOptions {
  signal?: AbortSignal | undefined
  /** Sent again, it changes nothing more: so it is, once, when the reply is lost. */
  isRepeatable?: boolean
  /** Reads it from the server, mostly by loading the screen's data again: see `shows`. */
  isDone?: (() => Promise<Truth>) | undefined
}

/**
 * Whether a request has been carried out. `unclear`: the server has answered, but that doesn't tell.
 * Undefined: it could not be asked.
 */
export type Truth = boolean | 'unclear' | undefined

/**
 * Requests whose replies were lost. What was not carried out yet may still be on its way. The first
 * `isDone` knows best what was there before.
 */
const doubtful = new Map<string, () => Promise<Truth>>()

/**
 * As `ask`, for a request that changes something. When no reply comes, the server may have done it
 * all the same. So the truth is read before the user hears of a failure, and again before the
 * request is repeated; what turns out to be done is `done`, without the reply's value. Where nobody
 * can tell, or while there is no network, the user is told that it may have been done.
 */
export async function write<T>(
  sender: ZVNetSender,
  read: QorKind<T>,
  options: WriteOptions = {},
): Promise<QorAnswer<T | undefined>> {
  const told = ZVToast.messages
  const answer = await sendOnce(sender, read, options)
  if (answer.status === 'done') ZVToast.outdate(told)
  return answer
}

async function sendOnce<T>(
  sender: ZVNetSender,
  read: QorKind<T>,
  { signal, isRepeatable, isDone }: WriteOptions,
): Promise<QorAnswer<T | undefined>> {
  const { session } = QorUser.instance
  const isOver = () => signal?.aborted || session !== QorUser.instance.session
  const name = QorJson.stringify([session, sender.path, sender.params ?? null])
  const first = doubtful.get(name)
  if (isDone && first) {
    const known = await first()
    const truth = typeof known === 'boolean' ? known : await isDone()
    if (isOver()) return { status: 'dropped' }
    if (truth === undefined) return tellDoubt(sender, inDoubt)
    doubtful.delete(name)
    if (truth === true) return done(undefined)
  }
  let answer = await ask(silent(sender), read, signal)
  if (isRepeatable && isUnknown(answer))
    answer = await repeat(() => ask(silent(sender), read, signal))
  if (answer.status !== 'failed') return answer
  if (!answer.isUnknown) return tellFailure(sender, answer)
  const truth = await isDone?.()
  if (isOver()) return { status: 'dropped' }
  if (truth === true) return done(undefined)
  if (isDone) doubtful.set(name, isDone)
  if (truth === false) return tellFailure(sender, { ...answer, isUnknown: false })
  return tellDoubt(sender, answer)
}

/** Whether the server may have done it all the same. */
function isUnknown(answer: QorAnswer<unknown>): boolean {
  return answer.status === 'failed' && answer.isUnknown === true
}

/** Only the server's word ends the doubt: without a network the second request says nothing. */
async function repeat<T>(send: () => Promise<QorAnswer<T>>): Promise<QorAnswer<T>> {
  const answer = await send()
  const isRefused = answer.status === 'failed' && answer.response !== undefined
  return answer.status === 'failed' && !isRefused ? { ...answer, isUnknown: true } : answer
}

/** Whether what a new load brings shows the change. */
export async function shows<T>(
  loading: Promise<QorAnswer<T>>,
  change: (value: T) => Truth,
): Promise<Truth> {
  const answer = await loading
  if (answer.status === 'done') return change(answer.value)
  return answer.status === 'failed' && answer.response ? 'unclear' : undefined
}

/**
 * Tells by the number of equal things whether another was created. Make it before the user can
 * send, since it counts them at once. `read` shows no toast.
 */
export function creationsIn<Row>(read: () => Promise<QorAnswer<readonly Row[]>>) {
  const before = read()
  return async (isIt: (row: Row) => boolean): Promise<Truth> => {
    const [then, now] = [valueOf(await before), valueOf(await read())]
    if (!now) return undefined
    // without the former list only their absence says something
    if (!then) return now.some(isIt) && 'unclear'
    return now.filter(isIt).length > then.filter(isIt).length
  }
}

const mayBeDone = '可能已提交，请刷新后确认'
const inDoubt: QorFailure = { status: 'failed', code: '', message: '', isUnknown: true }

function tellDoubt(sender: ZVNetSender, failure: QorFailure): QorFailure {
  if (sender.showToast) ZVToast.show(mayBeDone)
  return { ...failure, message: mayBeDone }
}
