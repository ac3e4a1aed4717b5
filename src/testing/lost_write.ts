import { expect } from 'vitest'
import { ZVConfirm } from '../kit/alerts/zv_confirm'
import { ZVToast } from '../kit/feedback/zv_toast'
import { QorUser } from '../model/qor_user'
import { QorLogin } from '../model/qor_user_record'
import { FakeSchool } from './fake_school'
import type { FakeServer } from './fake_server'
import { settle } from './settle'
import { toasts } from './toasts'

/** What the server answers, by the end of the path. */
type Replies = Record<string, Parameters<FakeServer['reply']>[1]>

/** A request that changes something, and the data by which its screen and its look-up go. */
export interface LostWrite {
  /** The end of its path. */
  request: string
  before: Replies
  /** When it was carried out. */
  after: Replies
  /** When it was not, but somebody else has changed the same data. */
  other: Replies
  /** What the screen reads besides. */
  others?: Replies
  /** Opens the screen. Answers what the user taps; the alerts after it are agreed to. */
  open: () => Promise<() => Promise<unknown>>
}

/** What has become of the request by the time at which the user means it again. */
type Fate = 'done' | 'late' | 'other' | 'unreadable' | 'unreached'

/** Loses the reply to a request, lets something happen, and asks how often it went out in the end. */
export async function expectTruth(write: LostWrite): Promise<void> {
  const sent: Record<string, number> = {}
  for (const fate of ['done', 'late', 'other', 'unreadable', 'unreached'] as const)
    sent[fate] = await timesSent(write, fate)
  // only a server that can't be reached keeps the user from trying again
  expect(sent).toEqual({ done: 1, late: 1, other: 2, unreadable: 2, unreached: 1 })
}

async function timesSent(write: LostWrite, fate: Fate): Promise<number> {
  const { request, before, after, other, others = {}, open } = write
  const server = new FakeSchool()
  const answer = (replies: Replies) => {
    for (const [path, data] of Object.entries(replies)) server.reply(path, data)
  }
  // another session knows nothing of the former doubts
  QorUser.instance.initData()
  QorUser.instance.updateUserFromLogin(QorLogin({ authtoken: 'a', user: { id: 7, schoolId: 1 } }))
  ZVToast.messages = []
  answer({ ...others, ...before })
  const tap = await open()
  server.replyRaw(request, () => {
    if (fate === 'done') answer(after)
    return Promise.reject(new TypeError('Failed to fetch'))
  })
  await agreeTo(tap())
  const told = toasts().filter((text) => /网络|可能/.test(text))
  expect([fate, told.length]).toEqual([fate, fate === 'done' ? 0 : 1])
  if (fate !== 'done') {
    server.reply(request)
    if (fate === 'late') answer(after)
    if (fate === 'other') answer(other)
    for (const path of Object.keys(before)) {
      if (fate === 'unreadable') server.refuse(path, 'BROKEN', '读取失败')
      if (fate === 'unreached') server.cut(path)
    }
    await agreeTo(tap())
  }
  return server.requests(request).length
}

/** Presses the right button of every alert until the work has ended. */
async function agreeTo(work: Promise<unknown>): Promise<void> {
  const ended = work.then(() => true)
  for (let turns = 0; turns < 50; turns++) {
    if (await Promise.race([ended, settle().then(() => false)])) return
    ZVConfirm.shown?.press('right')
  }
  throw new Error('the tap has no end')
}
