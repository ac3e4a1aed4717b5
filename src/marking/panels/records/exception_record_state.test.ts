/*
 * Checks with a fake server that the rows belong to the tab chosen last, even when the answer for
 * the earlier tab arrives after the switch.
 */
import { expect, test } from 'vitest'
import { FakeServer } from '../../../testing/fake_server'
import { screenLife } from '../../../testing/screen_life'
import { ExceptionRecordState } from './exception_record_state'

test('a late page of one tab does not come under the other', async () => {
  const server = new FakeServer()
  server.reply('history', ({ status }) => ({
    totalCount: 1,
    dataList: (status as string[]).map((seqStr) => ({ seqStr })),
  }))
  // Holding the replies lets both requests be under way together: open asks for SUBMITTED, then
  // start asks for DEALT.
  const answerNext = server.hold('history')
  const state = new ExceptionRecordState(7, 3)
  state.open(screenLife().signal)
  const { pages } = state
  void pages.start('dealt')
  // This releases the SUBMITTED answer, which must leave the rows empty.
  await answerNext()
  expect(pages.rows).toEqual([])
  await answerNext()
  expect(pages.rows.map(({ seqStr, dealTime }) => [seqStr, dealTime])).toEqual([['DEALT', 0]])
  expect(server.requests('history')).toEqual(
    ['SUBMITTED', 'DEALT'].map((status) => ({
      pageNum: ['1'],
      pageSize: ['10'],
      examPaperId: ['7'],
      status: [status],
      classId: ['3'],
    })),
  )
})
