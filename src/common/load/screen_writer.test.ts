import { beforeEach, expect, test } from 'vitest'
import { kind } from '../../json/qor_model'
import { ZVToast } from '../../kit/feedback/zv_toast'
import { ask } from '../../net/ask'
import { body, query } from '../../net/qor_sender'
import { shows } from '../../net/write'
import { FakeServer } from '../../testing/fake_server'
import { screenLife } from '../../testing/screen_life'
import { settle } from '../../testing/settle'
import { toasts } from '../../testing/toasts'
import { QorLoad } from './qor_load'
import { ScreenWriter } from './screen_writer'

let server: FakeServer
let rows: QorLoad<string[]>
let tap: () => Promise<unknown>

beforeEach(async () => {
  server = new FakeServer()
  server.reply('list', ['a'])
  const { signal } = screenLife()
  rows = new QorLoad((_: void, signal) => ask(query('GET', 'list'), kind.list(kind.text), signal))
  const writer = new ScreenWriter(
    () => [rows],
    () => rows.reload(),
  )
  writer.endWith(signal)
  await rows.endWith(signal).start()
  const isDone = () => shows(rows.reload(), () => false)
  tap = () => writer.run(async () => ({ sender: body('POST', 'change'), isDone }))
})

test('a refusal says that the screen is out of date, so it loads anew', async () => {
  server.refuse('change', 'TAKEN', '已结束')
  server.reply('list', ['b'])
  await tap()
  await settle()
  expect([toasts(), rows.value]).toEqual([['已结束'], ['b']])
})

test.each<[string, () => void, number, string[]]>([
  ['the same', () => server.reply('list', ['a']), 2, []],
  ['something new', () => server.reply('list', ['b']), 1, ['页面已更新，请再次操作']],
  ['a refusal', () => server.refuse('list', 'BROKEN', '读取失败'), 2, ['读取失败']],
  ['no server', () => server.cut('list'), 1, ['请检查您的网络连接']],
])('when that load has failed, the next tap reads first, and meets %s', async (...row) => {
  const [, meet, sent, told] = row
  server.reply('change')
  server.cut('list')
  await tap()
  await settle()
  ZVToast.messages = []
  meet()
  await tap()
  expect([server.requests('change').length, toasts()]).toEqual([sent, told])
})
