import { beforeEach, expect, test } from 'vitest'
import type { QorJsonMap } from '../../json/qor_json'
import { ZVConfirm } from '../../kit/alerts/zv_confirm'
import { ZVLoading } from '../../kit/feedback/zv_loading'
import { ZVToast } from '../../kit/feedback/zv_toast'
import { FakeSchool } from '../../testing/fake_school'
import { screenLife } from '../../testing/screen_life'
import { settle } from '../../testing/settle'
import { layOutPhoto } from './ai_check_layout'
import { AiCheckStuInfo, formatCorrectRate, HolidayAIImageInfoDTO } from './ai_check_stu_info'
import { TchAiCheckListPageState } from './tch_ai_check_list_page_state'

const list = 'getScheduleAIStuList'
let server: FakeSchool
beforeEach(() => {
  server = new FakeSchool()
})

async function opened(homeworkId = '123') {
  const page = new TchAiCheckListPageState({ homeworkId, classId: 45 })
  page.open(screenLife().signal)
  await settle()
  return page
}

test.each<[QorJsonMap, string, string]>([
  [{ aiCorrectRate: 1 }, 'finished', '100.00%'],
  [{ aiCorrectRate: 0.10005 }, 'finished', '10.01%'],
  [{ aiCorrectRate: 50 }, 'finished', '50.00%'],
  [{ aiCorrectRate: -1 }, 'finished', '0%'],
  [{}, 'finished', '-'],
  [{ aiCorrectRate: 1, aiMarkStatus: 'MARKING' }, 'other', '-'],
  [{ status: 'LOST', aiMarkStatus: null }, 'other', '-'],
  [{ aiMarkStatus: null }, 'pending', '-'],
])('%j is %s and reads %s', (sent, ...shown) => {
  const row = AiCheckStuInfo({ stuId: 1, status: 'MARKED', aiMarkStatus: 'SUCCESS', ...sent })
  expect([row.state, formatCorrectRate(row)]).toEqual(shown)
})

test.each([
  [
    { x1: 300, y1: '400', x2: 100, y2: 200 },
    { left: 100, top: 200, width: 200, height: 200 },
  ],
  [
    { x1: 300, y1: 400, x2: 300 },
    { left: 0, top: 0, width: 1000, height: 2000 },
  ],
  ['none', { left: 0, top: 0, width: 1000, height: 2000 }],
])('marks count from the corner of the answer box %j', (box, answerBox) => {
  const markInfo = [{ box: { x1: 10, y2: 30 }, correct: true }, { box: { y2: 30 } }, 7]
  const photo = HolidayAIImageInfoDTO({ box, markInfo })
  const square = { left: answerBox.left - 4, top: answerBox.top + 6, width: 18, height: 18 }
  expect(layOutPhoto(photo, { width: 1000, height: 2000 })).toEqual({
    answerBox,
    marks: [{ correct: true, ...square }],
  })
})

test('a bad id asks nothing, and an unreadable reply is told', async () => {
  server.reply(list, {})
  expect((await opened('12.0')).students.value).toEqual([])
  expect(server.requests(list)).toEqual([])
  await opened()
  expect(ZVToast.messages.at(-1)?.text).toBe('加载失败')
})

test('a batch names those who wait, once, and the overlay stays until the list is new', async () => {
  server.reply(
    list,
    ['SUBMITED', 'UN_SUBMIT', 'MARKED'].map((status, stuId) => ({ stuId, status })),
  )
  server.reply('aiCheck')
  const page = await opened()
  const answer = server.replyLate(list, [])
  for (const right of ['我知道了', '批量检查']) {
    void page.checkAll()
    await settle()
    expect(ZVConfirm.shown?.right).toBe(right)
    ZVConfirm.shown?.press('right')
  }
  await settle()
  expect(server.requests('aiCheck')).toEqual([{ classId: 45, homeworkId: 123, stuIds: [0, 2] }])
  expect(ZVLoading.text).toBe('检查中...')
  await answer()
  expect([ZVLoading.visible, page.pending]).toEqual([false, []])
})
