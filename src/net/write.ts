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
  /**
   * Reads from the server whether the request has been carried out, mostly by loading the screen's
   * data again: see `shows`. Undefined: that could not be read.
   */
  isDone?: (() => Promise<boolean | undefined>) | undefined
}

type IsDone = NonNullable<WriteOptions['isDone']>

interface Doubt {
  /** The first one knows best what was there before. */
  isDone: IsDone
  /** The user has tried again, and heard that it may have been done. */
  isTold: boolean
}

/** Requests whose replies were lost. One that was not carried out yet may still be on its way. */
const doubtful = new Map<string, Doubt>()

/**
 * As `ask`, for a request that changes something. When no reply comes, the server may have done it
 * all the same. So the truth is read before the user hears of a failure, and again before the
 * request is repeated; what turns out to be done is `done`, without the reply's value. Without
 * `isDone`, or while there is no network, the user is told that it may have been done. Who tries on
 * although nobody can tell gets it sent.
 */
export async function write<T>(
  sender: ZVNetSender,
  read: QorKind<T>,
  { signal, isRepeatable, isDone }: WriteOptions = {},
): Promise<QorAnswer<T | undefined>> {
  const { session } = QorUser.instance
  const isOver = () => signal?.aborted || session !== QorUser.instance.session
  const name = QorJson.stringify([session, sender.path, sender.params ?? null])
  const doubt = doubtful.get(name)
  if (isDone && doubt) {
    const truth = (await doubt.isDone()) ?? (await isDone())
    if (isOver()) return { status: 'dropped' }
    if (truth === undefined && !doubt.isTold) {
      doubt.isTold = true
      return tellDoubt(sender, inDoubt)
    }
    doubtful.delete(name)
    if (truth) return done(undefined)
  }
  let answer = await ask(silent(sender), read, signal)
  if (isRepeatable && isUnknown(answer))
    answer = await repeat(() => ask(silent(sender), read, signal))
  if (answer.status !== 'failed') return answer
  if (!answer.isUnknown) return tellFailure(sender, answer)
  const truth = await isDone?.()
  if (isOver()) return { status: 'dropped' }
  if (truth) return done(undefined)
  if (isDone) doubtful.set(name, { isDone, isTold: false })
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

/** Whether what a new load brings shows the change. Undefined: the load has failed. */
export async function shows<T>(
  loading: Promise<QorAnswer<T>>,
  change: (value: T) => boolean,
): Promise<boolean | undefined> {
  const answer = await loading
  return answer.status === 'done' ? change(answer.value) : undefined
}

/**
 * Tells by the number of equal things whether another was created. Make it before the user can
 * send, since it counts them at once. `read` shows no toast.
 */
export function creationsIn<Row>(read: () => Promise<QorAnswer<readonly Row[]>>) {
  const before = read()
  return async (isIt: (row: Row) => boolean): Promise<boolean | undefined> => {
    const [then, now] = [valueOf(await before), valueOf(await read())]
    // without the former list only their absence says something
    if (!then) return now?.some(isIt) === false ? false : undefined
    return now && now.filter(isIt).length > then.filter(isIt).length
  }
}

const mayBeDone = '可能已提交，请刷新后确认'
const inDoubt: QorFailure = { status: 'failed', code: '', message: '', isUnknown: true }

function tellDoubt(sender: ZVNetSender, failure: QorFailure): QorFailure {
  if (sender.showToast) ZVToast.show(mayBeDone)
  return { ...failure, message: mayBeDone }
}
