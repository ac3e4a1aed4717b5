import { beforeEach, expect, test } from 'vitest'
import type { QorJsonMap } from '../../../json/qor_json'
import { ZVToast } from '../../../kit/feedback/zv_toast'
import type { RouteName } from '../../../kit/navigation/qor_routes'
import { FakeSchool, openedWith, stack } from '../../../testing/fake_school'
import { HomeworkMarkingTaskModel } from './homework_marking_task_model'
import { homeworkTaskMenu } from './homework_task_menu'

const offers = { showMarking: true, showRevert: true, showMonitoring: true, allowRevert: true }
const usual = { id: 5, type: 'FREELY', markingMode: 'IMMEDIATELY', startTime: 1, endTime: 2 }
const menuOf = (sent: QorJsonMap) =>
  homeworkTaskMenu(HomeworkMarkingTaskModel({ ...offers, ...usual, ...sent }))

beforeEach(() => new FakeSchool())

test.each<[QorJsonMap, (boolean | string)[]]>([
  [{ markingStatus: 'FINISHED', allowRevert: false }, [true, '本次练习不支持重开', true]],
  [{ markingMode: 'UNIFIED', markingStatus: 'MARKING', showRevert: false }, [true, true]],
  [{ markingMode: 'UNIFIED', markingStatus: 'EDITING' }, ['批改任务暂未开启', true, true]],
  [{ markingMode: 'UNIFIED', markingStatus: 'FINISHED' }, ['本次练习已结束批改', true, true]],
  [{ endTime: 0 }, [false, false, false]],
])('%j offers %j', (sent, items) => {
  expect(menuOf(sent).map(({ hint, isEnabled }) => hint ?? isEnabled)).toEqual(items)
})

test('every item of an unpublished homework says so, and opens nothing', () => {
  for (const item of menuOf({ startTime: 0, allowRevert: false })) item.callBack?.()
  expect([ZVToast.messages.at(-1)?.text, stack()]).toEqual(['专题作业暂未发布', ['/MyHomePage']])
})

test.each<[QorJsonMap, number, RouteName, object]>([
  [
    { type: 'ONLINE' },
    0,
    '/OnlineOrFreelyMakingOverviewPage',
    { homework_id: '5', is_online_homework: false },
  ],
  [
    { type: 'ONLINE', source: 'HOLIDAY_TASK' },
    0,
    '/OnlineOrFreelyMakingOverviewPage',
    { is_online_homework: true },
  ],
  [{ type: 'READING' }, 0, '/ScheduleDetailPage', { isPunch: 0 }],
  [{ type: 'SCHEDULING' }, 0, '/ScheduleDetailPage', { isPunch: 1 }],
  [{}, 1, '/OnlineOrFreelyReopenPage', { homework_id: 5 }],
  [{ type: 'READING' }, 1, '/ScheduleOrReadingReopenPage', { homework_id: 5 }],
  [
    { videoCount: 1 },
    2,
    '/OnlineOrFreelyMonitorPage',
    { is_has_video: true, video_range_type: undefined },
  ],
  [
    { type: 'READING' },
    2,
    '/ScheduleOrReadingMonitorPage',
    { is_reading: true, video_range_type: '', video_type: '' },
  ],
])('%j: item %i opens %s', (sent, item, route, args) => {
  menuOf(sent)[item]?.callBack?.()
  expect(openedWith(route)).toMatchObject(args)
})
