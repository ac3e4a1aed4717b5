import { type QorId, QorJson } from '../json/qor_json'
import type { QorKind } from '../json/qor_model'
import { ZVToast } from '../kit/feedback/zv_toast'
import { answerInTime } from '../kit/life/answer_in_time'
import { QorUser } from '../model/qor_user'
import { ask, done, type QorAnswer, type QorFailure, tellFailure, valueOf } from './ask'
import { silent } from './qor_sender'
import { ZVNetError } from './request/zv_net_error'
import type { ZVNetSender } from './zv_net_sender'

/** Whether what was read shows the change. Undefined: it holds nothing to judge by. */
export type Truth = boolean | undefined

/**
 * Reads from the server whether a request was carried out, mostly by loading the screen again:
 * `shows`. It is made anew for each tap, and goes by what the screen showed at that tap.
 */
export type LookUp = () => Promise<QorAnswer<Truth>>

interface WriteOptions {
  signal?: AbortSignal | undefined
  /** Sent again, it changes nothing more: so it is, once, when the reply is lost. */
  isRepeatable?: boolean
  isDone?: LookUp | undefined
  /** The user goes by what was read at this very tap, so it needs no further look. */
  isRead?: boolean
}

/**
 * In milliseconds: whoever has waited for a lost reply is held no longer than this by each step that
 * follows. What a tap begins with lasts as long as any request.
 */
const patience = 10_000

/** Requests whose replies were lost: each may have been carried out, or be still on its way. */
const doubtful = new Set<string>()

/**
 * As `ask`, for a request that changes something. When no reply comes, the server may have done it
 * all the same. So the truth is read before the user hears of a failure, and again before the same
 * request goes out at another tap; what turns out to be done is `done`, without the reply's value.
 * Only a server that can't be reached holds that request back.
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
  { signal, isRepeatable, isDone, isRead }: WriteOptions,
): Promise<QorAnswer<T | undefined>> {
  const { session } = QorUser.instance
  const isOver = () => signal?.aborted || session !== QorUser.instance.session
  const name = QorJson.stringify([session, sender.path, sender.params ?? null])
  if (isRead) doubtful.delete(name)
  if (isDone && doubtful.has(name)) {
    const truth = await truthOf(isDone)
    if (isOver()) return { status: 'dropped' }
    if (truth === 'unreached') return tellDoubt(sender, inDoubt)
    doubtful.delete(name)
    if (truth) return done(undefined)
  }
  let answer = await ask(silent(sender), read, signal)
  if (isRepeatable && isUnknown(answer)) {
    const again = repeat(() => ask(silent(sender), read, signal))
    answer = (await answerInTime(again, patience)) ?? answer
  }
  if (answer.status !== 'failed') return answer
  if (!answer.isUnknown) return tellFailure(sender, answer)
  doubtful.add(name)
  const truth = isDone && (await answerInTime(truthOf(isDone), patience))
  if (truth === true) doubtful.delete(name)
  if (isOver()) return { status: 'dropped' }
  if (truth === true) return done(undefined)
  if (truth === false) return tellFailure(sender, { ...answer, isUnknown: false })
  return tellDoubt(sender, answer)
}

/** The one place that says whether the server could be asked. */
async function truthOf(isDone: LookUp): Promise<Truth | 'unreached'> {
  const answer = await resultOf(isDone)
  if (answer.status === 'done') return answer.value
  return answer.status === 'failed' && answer.isUnreached ? 'unreached' : undefined
}

/** An error of our own must not keep the user from trying again. */
async function resultOf(isDone: LookUp): Promise<QorAnswer<Truth>> {
  try {
    return await isDone()
  } catch (error) {
    globalThis.reportError?.(error)
    return done(undefined)
  }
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
  isSo: (value: T) => Truth,
): Promise<QorAnswer<Truth>> {
  const answer = await loading
  return answer.status === 'done' ? done(isSo(answer.value)) : answer
}

interface Meant<Row> {
  /** The rows that the request is about, as the screen shows them. */
  meant: readonly Row[]
  idOf: (row: Row) => QorId | string
  /** How a row is afterwards. */
  isSo: (row: Row) => boolean
}

/** For `shows`: whether every row that was meant, and was not so yet, is so now. */
export function haveBecome<Row>({ meant, idOf, isSo }: Meant<Row>) {
  const ids = new Set(meant.filter((row) => !isSo(row)).map(idOf))
  return (rows: readonly Row[]): Truth => {
    const found = rows.filter((row) => ids.has(idOf(row)))
    if (!found.every(isSo)) return false
    return ids.size > 0 && found.length === ids.size ? true : undefined
  }
}

/**
 * For a form, whose screen doesn't show what it changes: compares with what was there when this was
 * called. `read` shows no toast.
 */
export function compareWithNow<T>(read: () => Promise<QorAnswer<T>>) {
  const before = read()
  return async (isDone: (now: T, before: T) => Truth): Promise<QorAnswer<Truth>> => {
    const then = valueOf(await before)
    return shows(read(), (now) => (then === undefined ? undefined : isDone(now, then)))
  }
}

/** For `compareWithNow`: whether there is one more such thing than before. */
export function oneMore<Row>(isIt: (row: Row) => boolean) {
  return (now: readonly Row[], before: readonly Row[]): boolean =>
    now.filter(isIt).length > before.filter(isIt).length
}

const mayBeDone = '可能已提交，请稍后确认'
const inDoubt: QorFailure = {
  status: 'failed',
  code: '',
  message: '',
  isUnknown: true,
  isUnreached: true,
}

function tellDoubt(sender: ZVNetSender, failure: QorFailure): QorFailure {
  if (sender.showToast) {
    // the look-up may have said so, and this says more
    ZVToast.withdraw(ZVNetError.zvnet_commonMsg)
    ZVToast.show(mayBeDone)
  }
  return { ...failure, message: mayBeDone }
}
