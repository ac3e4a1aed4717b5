/*
 * Checks which tabs each kind of homework gets, and what their views carry: the ways of marking,
 * the words for the range and the id of the holiday task. The models are made from small maps of
 * flags and go straight into the three functions under test, so nothing is loaded. Nested tabs are
 * written out as text, which keeps a case on one line.
 */
import { expect, test } from 'vitest'
import type { QorJsonMap } from '../../json/qor_json'
import { HomeworkModuleModel, MonitorInfoModel } from '../models/monitor_info_model'
import { moduleTabs, onlineOrFreelyTabs, scheduleOrReadingTabs } from './monitor_tabs'
import type { MonitorTab } from './monitor_view'

const args = {
  homework_id: 7,
  homework_name: '',
  holiday_task_id: 9,
  publish_range_type: 'SIGN_UP',
  is_has_video: true,
}

/** From the ends of their names. */
const flags = (names: string) =>
  Object.fromEntries(names.split(' ').map((name) => [`showTabMonitor${name}`, true]))
const all = flags('Online MarkingTeacher MarkingClass MarkingQuestion StudentAnswer')

/**
 * A module is followed by its inner tabs in brackets, so 配套[] is a module that is shown but has
 * nothing in it.
 */
const labels = (tabs: MonitorTab[]): string =>
  tabs
    .map(({ label, view }) => (view.kind === 'module' ? `${label}[${labels(view.tabs)}]` : label))
    .join(' ')
const exercise = (info: QorJsonMap, source = '') =>
  onlineOrFreelyTabs({ ...args, source, type: 'ONLINE' }, MonitorInfoModel(info))
const punch = (info: QorJsonMap, video_type: string, is_reading = false) =>
  scheduleOrReadingTabs(
    { ...args, video_range_type: '', video_type, is_reading },
    MonitorInfoModel(info),
  )
const topic = (...modules: QorJsonMap[]) => moduleTabs(args, modules.map(HomeworkModuleModel))

test('the server and the kind of homework decide which tabs there are', () => {
  // Of two EXERCISES modules the first counts, so the flags of the second do not fill 配套[]. In the
  // last case VIDEO comes first in the reply and still last among the tabs.
  const cases: [MonitorTab[], string][] = [
    [exercise({}, 'HOLIDAY_TASK'), ''],
    [exercise(flags('MarkingQuestion')), '批改'],
    [exercise(all), '在线 批改 答题'],
    [exercise(all, 'HOLIDAY_TASK'), '在线 批改 答题 视频'],
    [punch({}, 'VOD'), '作业情况'],
    [punch(all, 'VOD'), '在线情况 作业情况 视频观看'],
    [punch(all, ''), '在线情况 作业情况 回放观看'],
    [punch(all, 'VOD', true), '在线情况 作业情况'],
    [topic({ type: 'MATERIALS', ...all }, all), ''],
    [topic({ type: 'EXERCISES' }, { type: 'EXERCISES', ...all }), '配套[]'],
    [
      topic({ type: 'VIDEO' }, { type: 'AFTER_EXERCISES', ...all }, { type: 'SCHEDULING' }),
      '打卡[作答 提交] 课后[在线 批改(按人) 批改(按班) 答题] 视频',
    ],
  ]
  expect(cases.map(([tabs]) => labels(tabs))).toEqual(cases.map(([, expected]) => expected))
})

// With all flags the class displaces the question, leaving two ways. BY_CLASS begins with the last
// of them, an empty distribution with the first. Where 按人 is the only way, it is both.
test.each([
  [all, 'BY_CLASS', ['按人', '按班'], '按班'],
  [flags('MarkingTeacher MarkingQuestion'), '', ['按人', '按题'], '按人'],
  [flags('MarkingTeacher'), 'BY_QUESTION', ['按人'], '按人'],
])('the marking tab begins with the way of distribution: %#', (info, distributeWay, ways, way) => {
  const tab = exercise({ ...info, distributeWay }).find(({ label }) => label === '批改')
  expect(tab?.view).toMatchObject({ ways, way })
})

test('one module asks for newcomers, and each kind of view has its words for the range', () => {
  // The first inner tab speaks for its module, as the inner tabs share one description.
  const views = (tabs: MonitorTab[]): unknown[] =>
    tabs.flatMap(({ label, view }) =>
      view.kind === 'module'
        ? views(view.tabs.slice(0, 1))
        : `${label} ${view.of.rangeText} ${view.of.holidayTaskId ?? '-'}`,
    )
  // Neither has the online flag, so the task id goes to the video. The same SIGN_UP reads 报名 in a
  // module and 仅报名学生 for the video.
  const [daily, video] = ['SCHEDULING', 'VIDEO'].map((type) => ({ type, rangeType: 'SIGN_UP' }))
  expect(views(topic({ ...daily }, { ...video }))).toEqual(['作答 报名 -', '视频 仅报名学生 9'])
  // Here the exercises show their online tab and precede the video, so they get the id 9 and the
  // video none. Without a range the module says 全体学生, while the video stays empty.
  expect(views(topic({ type: 'VIDEO' }, { type: 'EXERCISES', ...all }))).toEqual([
    '在线 全体学生 9',
    '视频  -',
  ])
  // No video range is given, so GRADE_GROUP applies, and the id 9 from the arguments does not
  // reach the video.
  expect(views(exercise(all, 'HOLIDAY_TASK')).at(-1)).toBe('视频 学生分组 -')
})
