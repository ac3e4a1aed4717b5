/*
 * Checks what the cards' rows say and what a tap on them leads to. The first half feeds items to
 * the pure functions for rows and texts, mostly at the edges of their time windows and where two
 * conditions meet. The second half taps through HDCardActions against a fake school and looks at
 * the opened page or the toast.
 */
import { expect, test } from 'vitest'
import type { QorJsonMap } from '../../../json/qor_json'
import { ZVLoading } from '../../../kit/feedback/zv_loading'
import { ZVToast } from '../../../kit/feedback/zv_toast'
import { FakeSchool, stack } from '../../../testing/fake_school'
import { screenLife } from '../../../testing/screen_life'
import { HDCardActions } from './hd_card_actions'
import { holidayRows, limitText, mediaRows, resultOf, unavalibleHint } from './hd_card_rows'
import { type HDListItem, HDListRecord } from './hd_list_item'

const at = (time: string) => `2026-07-10 ${time}`

/**
 * Starts from an enrolled, unsubmitted homework that opened at 08:00, with the server's clock at
 * 10:00. The fields sent override these, so each case names just what differs.
 */
function item(sent: QorJsonMap): HDListItem {
  const usual = { homeworkId: 5, course: 'MATH', active: true, serverTime: at('10:00') }
  const open = { startTime: at('08:00'), studentStatus: 'UN_SUBMIT', unSubmitStatus: 'UN_SUBMIT' }
  return { ...HDListRecord({ ...usual, ...open, ...sent }), courseName: '数学' }
}

// Both ends of the window belong to it: 10:00 and 11:00 still play, 11:01 does not. A live lesson
// admits 600_000 ms earlier, so 09:50 enters and 09:49 waits.
test.each([
  ['VOD', '09:59', false, ['观看视频', '26-07-10 10:00 开放', undefined]],
  ['VOD', '10:00', false, ['观看视频', undefined, 'video']],
  ['VOD', '11:00', false, ['观看视频', undefined, 'video']],
  ['VOD', '11:01', false, ['观看视频', '已结束', undefined]],
  ['LIVE', '09:49', false, ['进入课堂', '26-07-10 10:00 开放', undefined]],
  ['LIVE', '09:50', false, ['进入课堂', undefined, 'live']],
  ['LIVE', '11:01', false, ['直播已结束', undefined, undefined]],
  ['LIVE', '11:01', true, ['直播已结束', '看回放', 'video']],
])('%s from ten to eleven, at %s', (videoType, now, hasVideoResource, shown) => {
  const times = { videoStartTime: at('10:00'), videoEndTime: at('11:00'), serverTime: at(now) }
  const rows = mediaRows(item({ hasVideo: true, videoType, hasVideoResource, ...times }))
  expect(rows.map(({ title, text, action }) => [title, text, action])).toEqual([shown])
})

// Some cases set two conditions to fix their order: OVERDUE and SUBMITED each win over level -1.
// The item has a video too, yet a reading keeps its single row.
test.each<[QorJsonMap, string, boolean]>([
  [{ startTime: '' }, '暂未发布', false],
  [{ startTime: at('10:01') }, '26-07-10 10:01 开放', false],
  [{ unSubmitStatus: 'OVERDUE', level: -1 }, '已过期', false],
  [{ studentStatus: 'SUBMITED', level: -1 }, '待批改', true],
  [{ studentStatus: 'MARKINGED', level: 1 }, 'A+', true],
  [{ level: -1 }, '已批改待修正', true],
  [{ unSubmitStatus: 'RESUBMIT' }, '待提交', true],
])('a reading has one row: %j', (sent, text, acts) => {
  const rows = holidayRows(item({ homeworkType: 'READING', hasVideo: true, ...sent }))
  expect(rows.map((row) => [row.text, row.action === 'work'])).toEqual([[text, acts]])
})

test('an exercise tells its limit, its published result, and why it is closed', () => {
  // 90_061 is 86_400 + 3600 + 60 + 1, one of each unit. 5400 has no days or seconds, and such zero
  // parts are left out.
  const limits = [90_061, 5400, 0].map((limitTime) => limitText(item({ limitTime })))
  expect(limits).toEqual(['限时：1天1小时1分钟1秒', '限时：1小时30分钟', ''])
  // A marked result stays hidden until its publishing is enabled. The error count of 0 must then
  // show as '0', not as a missing value.
  const marked = { studentStatus: 'MARKINGED', score: 87.456, errorCount: 0 }
  expect(resultOf(item(marked))).toEqual({ errors: '-', score: '-' })
  expect(resultOf(item({ ...marked, scorePublishType: 'ENABLE' }))).toEqual({
    errors: '0',
    score: '87.46',
  })
  expect(unavalibleHint(item({ unSubmitStatus: 'OVERDUE', limitTime: 60 }))).toMatch('限时已过')
  // Not being published is looked at before enrolment, so this item gets no hint although active
  // is false.
  expect(unavalibleHint(item({ unSubmitStatus: 'UN_PUBLISH', active: false }))).toBe('')
})

const started = { started: true }
/**
 * started is true here as well, which shows that being overdue decides first.
 */
const overdue = { ...started, status: 'UN_SUBMIT', unSubmitStatus: 'OVERDUE' }

// The columns are the type, the item's own fields, the server's reply and the one expected
// outcome, either a route or a toast.
test.each<[string, QorJsonMap, QorJsonMap, string]>([
  ['READING', {}, started, '/AudioHomeworkAnswerPage'],
  ['READING', { level: -1 }, started, '/AHAnswerPreviewPage'],
  ['READING', {}, overdue, '本次练习已截止，若需补交，请联系任课老师重开练习'],
  ['READING', {}, {}, '此任务开放时间已调整，请在开放时间完成作业'],
  ['SCHEDULING', { level: -1 }, started, '/ScheduleHWPreviewPage'],
  ['SCHEDULING', { active: false }, started, '暂未报名，无法进入'],
  ['SCHEDULING', {}, started, '请在学生端完成打卡'],
])('a double tap on %s %j, answered with %j', async (homeworkType, sent, reply, outcome) => {
  new FakeSchool().reply('get', reply)
  const actions = new HDCardActions()
  actions.open(screenLife().signal)
  const tap = () => actions.run('work', item({ homeworkType, ...sent }))
  // Both taps start before the reply arrives, so a second page or toast would show up in the
  // outcome.
  await Promise.all([tap(), tap()])
  // The bottom entry of the stack is left out, so what remains was opened by the taps.
  const seen = [...stack().slice(1), ...ZVToast.messages.map(({ text }) => text)]
  expect([seen, ZVLoading.visible]).toEqual([[outcome], false])
})
