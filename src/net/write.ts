import { QorJson } from '../json/qor_json'
import type { QorKind } from '../json/qor_model'
import { ZVToast } from '../kit/feedback/zv_toast'
import { QorUser } from '../model/qor_user'
import { ask, done, type QorAnswer, type QorFailure, tellFailure } from './ask'
import { silent } from './qor_sender'
import type { ZVNetSender } from './zv_net_sender'

interface WriteOptions {
  signal?: AbortSignal | undefined
  /**
   * Reads from the server, without a toast, whether the request has been carried out. Undefined:
   * that could not be read.
   */
  isDone?: () => Promise<boolean | undefined>
}

/** Requests whose replies were lost, and of which nobody knows yet whether they were carried out. */
const doubtful = new Set<string>()

/**
 * As `ask`, for a request that changes something. When no reply comes, the server may have done it
 * all the same. So the truth is read before the user hears of a failure or can repeat the request;
 * what turns out to be done is `done`, without the reply's value. Without `isDone`, or while there
 * is no network, the user is told that it may have been done.
 */
export async function write<T>(
  sender: ZVNetSender,
  read: QorKind<T>,
  { signal, isDone }: WriteOptions = {},
): Promise<QorAnswer<T | undefined>> {
  const name = QorJson.stringify([QorUser.instance.session, sender.path, sender.params ?? null])
  if (isDone && doubtful.has(name)) {
    const truth = await isDone()
    if (signal?.aborted) return { status: 'dropped' }
    if (truth === undefined) return tellDoubt(sender, inDoubt)
    doubtful.delete(name)
    if (truth) return done(undefined)
  }
  const answer = await ask(silent(sender), read, signal)
  if (answer.status !== 'failed') return answer
  if (!answer.isUnknown) return tellFailure(sender, answer)
  const truth = await isDone?.()
  if (signal?.aborted) return { status: 'dropped' }
  if (truth) return done(undefined)
  if (truth === false) return tellFailure(sender, { ...answer, isUnknown: false })
  if (isDone) doubtful.add(name)
  return tellDoubt(sender, answer)
}

const mayBeDone = '可能已提交，请刷新后确认'
const inDoubt: QorFailure = { status: 'failed', code: '', message: '', isUnknown: true }

function tellDoubt(sender: ZVNetSender, failure: QorFailure): QorFailure {
  if (sender.showToast) ZVToast.show(mayBeDone)
  return { ...failure, message: mayBeDone }
}
