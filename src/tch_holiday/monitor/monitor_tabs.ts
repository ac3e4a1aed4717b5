/*
 * Turns the arguments of a page and the reply of the server into the tabs to show. A common
 * description of the homework is built first and put into each view; possible tabs are then listed
 * in order with their conditions, and shownTabs keeps those that hold. Modules go one level
 * deeper, each becoming a tab with inner tabs, except the video, which is a view by itself.
 * Nothing is loaded or remembered here.
 */
import type { ClassorgInfoModel } from '../models/classorg_info_model'
import type { HomeworkModuleModel, MonitorInfoModel } from '../models/monitor_info_model'
import type {
  MonitorArguments,
  OnlineOrFreelyMonitorArguments,
  ScheduleOrReadingMonitorArguments,
} from './monitor_arguments'
import type { MarkingView, MarkingWay, Monitored, MonitorTab, MonitorView } from './monitor_view'

/**
 * A range without an entry has no common fallback: most callers take an empty text, the modules
 * 全体学生.
 */
const rangeTexts: Record<string, string> = {
  ALL: '全体学生',
  GRADE_CLASS: '按班级',
  GRADE_GROUP: '学生分组',
  CLASS_GROUP: '学生分组',
  SIGN_UP: '仅报名学生',
}

/** In the order of their tabs. Other modules have nothing to monitor. */
const moduleTypeNames = {
  SCHEDULING: '打卡',
  EXERCISES: '配套',
  PRE_EXERCISES: '课前',
  AFTER_EXERCISES: '课后',
  VIDEO: '视频',
}

export function onlineOrFreelyTabs(
  args: OnlineOrFreelyMonitorArguments,
  info: MonitorInfoModel,
): MonitorTab[] {
  const of = monitored(args, info.classOrgList, args.publish_range_type)
  const marking = markingView(of, info)
  const showsAnswers = info.showTabMonitorStudentAnswer
  // The views are built before their conditions are looked at, so building one must also work for
  // a tab that stays hidden.
  return shownTabs(
    ['在线', info.showTabMonitorOnline, { kind: 'online', of, isScheduleOrReading: false }],
    ['批改', marking.ways.length > 0, marking],
    ['答题', showsAnswers, { kind: 'student', of, hasCorrectRate: args.type === 'ONLINE' }],
    [
      '视频',
      showsAnswers && args.source === 'HOLIDAY_TASK',
      videoView(of, args.video_range_type ?? 'GRADE_GROUP', args.is_has_video),
    ],
  )
}

export function scheduleOrReadingTabs(
  args: ScheduleOrReadingMonitorArguments,
  info: MonitorInfoModel,
): MonitorTab[] {
  const of = monitored(args, info.classOrgList, args.publish_range_type)
  // The progress tab has no condition, so this list is never empty, even when the reply sets no
  // flag.
  return shownTabs(
    ['在线情况', info.showTabMonitorOnline, { kind: 'online', of, isScheduleOrReading: true }],
    ['作业情况', true, { kind: 'progress', of }],
    [
      args.video_type === 'VOD' ? '视频观看' : '回放观看',
      info.showTabMonitorStudentAnswer && !args.is_reading,
      videoView(of, args.video_range_type, args.is_has_video),
    ],
  )
}

/** The first module of each type. Only one of them asks whether the students are out of date. */
export function moduleTabs(
  args: MonitorArguments,
  modules: readonly HomeworkModuleModel[],
): MonitorTab[] {
  // Walks through the names and not the reply, so VIDEO before SCHEDULING in the reply still gives
  // 打卡 before 视频. A type the reply lacks adds nothing.
  const shown = Object.entries(moduleTypeNames).flatMap(([type, label]) => {
    const module = modules.find((one) => one.type === type)
    return module ? [{ label, module }] : []
  })
  // The first in the order of the tabs that could ask. A video counts even without the online
  // flag, but exercises with the flag come before it.
  const asking = shown.find(({ module }) => module.type === 'VIDEO' || module.showTabMonitorOnline)
  // What follows the spread replaces what monitored has set, so the order matters: the type
  // becomes that of the module, and the id is taken from all but the asking one. The modules are
  // compared by identity; if none is asking, none gets the id.
  return shown.map(({ label, module }) => ({
    label,
    view: moduleView(module, {
      ...monitored(args, module.classOrgList, module.rangeType),
      type: module.type,
      holidayTaskId: module === asking?.module ? args.holiday_task_id : undefined,
    }),
  }))
}

function moduleView(module: HomeworkModuleModel, of: Monitored): MonitorView {
  // Returns before the range is reworded, so a video keeps the words from rangeTexts, or an empty
  // text for an unknown range.
  if (module.type === 'VIDEO') return { kind: 'video', of, hasVideo: module.showMonitorWatchDetail }
  const rangeText = getPublishRangeTypeStr(module)
  return { kind: 'module', tabs: innerTabs(module, { ...of, rangeText }) }
}

/**
 * Differs from rangeTexts in two ways: SIGN_UP is shortened to 报名, and an unknown range counts as
 * 全体学生.
 */
function getPublishRangeTypeStr({ rangeType }: HomeworkModuleModel): string {
  return rangeType === 'SIGN_UP' ? '报名' : (rangeTexts[rangeType] ?? '全体学生')
}

function innerTabs(module: HomeworkModuleModel, of: Monitored): MonitorTab[] {
  // Splits the rows below into two sets that share only 在线. SCHEDULING shows 作答 and 提交 without
  // asking for flags; the others show marking and answers by their flags and may end up with no
  // tab.
  const isPunch = module.type === 'SCHEDULING'
  const online = { kind: 'online', of, isScheduleOrReading: isPunch } as const
  const students = { kind: 'student', of, hasCorrectRate: false } as const
  // No ways means no switch inside the view, because here each way has a tab of its own. The rows
  // below add the way that is missing.
  const marking = { kind: 'marking', of, ways: [], hasCorrectRate: false } as const
  return shownTabs(
    ['在线', module.showTabMonitorOnline, online],
    ['作答', isPunch, { kind: 'progress', of }],
    ['提交', isPunch, students],
    ['批改(按人)', !isPunch && module.showTabMonitorMarkingTeacher, { ...marking, way: '按人' }],
    ['批改(按班)', !isPunch && module.showTabMonitorMarkingClass, { ...marking, way: '按班' }],
    ['答题', !isPunch && module.showTabMonitorStudentAnswer, students],
  )
}

function markingView(of: Monitored, info: MonitorInfoModel): MarkingView {
  const ways: MarkingWay[] = info.showTabMonitorMarkingTeacher ? ['按人'] : []
  // Class goes before question: with both flags set only 按班 is added, so there are at most two
  // ways, and 按人 comes first if present.
  if (info.showTabMonitorMarkingClass) ways.push('按班')
  else if (info.showTabMonitorMarkingQuestion) ways.push('按题')
  // Distributed marking begins with the last way, other marking with the first: 按人 and 按班 begin
  // with 按班 under BY_CLASS, otherwise with 按人. Without ways at gives undefined, and the fallback
  // fills a view whose tab is not shown.
  const isDistributed = ['BY_QUESTION', 'BY_CLASS'].includes(info.distributeWay)
  return {
    kind: 'marking',
    of,
    ways,
    way: ways.at(isDistributed ? -1 : 0) ?? '按人',
    gradeCode: info.grade,
    hasCorrectRate: info.source === 'HOLIDAY_TASK' && info.type === 'ONLINE',
  }
}

/**
 * For the videos beside an ordinary homework's tabs, which have a range of their own in place of
 * the homework's. The task id is removed, so this view does not ask about the students. Videos
 * that are modules do not pass through here and may keep the id.
 */
function videoView(of: Monitored, rangeType: string, hasVideo: boolean): MonitorView {
  const rangeText = rangeTexts[rangeType] ?? ''
  return { kind: 'video', of: { ...of, rangeText, holidayTaskId: undefined }, hasVideo }
}

/**
 * The starting point for each view. The type stays undefined for ordinary homework and is filled
 * in by moduleTabs; the id is passed on as it came, so callers must remove it where a view should
 * not ask.
 */
function monitored(
  args: MonitorArguments,
  classOrgList: readonly ClassorgInfoModel[],
  rangeType: string,
): Monitored {
  return {
    homeworkId: args.homework_id,
    homeworkName: args.homework_name,
    type: undefined,
    classOrgList,
    rangeText: rangeTexts[rangeType] ?? '',
    holidayTaskId: args.holiday_task_id,
  }
}

/**
 * An empty array vanishes in flatMap, so hidden rows leave no gap and the rest keep their order.
 * If none is shown the result is an empty list, not undefined.
 */
function shownTabs(...rows: [label: string, isShown: boolean, view: MonitorView][]): MonitorTab[] {
  return rows.flatMap(([label, isShown, view]) => (isShown ? [{ label, view }] : []))
}
