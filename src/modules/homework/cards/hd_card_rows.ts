import { decimalText } from '../../../common/format/exact_numbers'
import { TimeUtils } from '../../../common/format/time_utils'
import { HDEnumDefine } from '../hd_enum_define'
import { type HDListItem, isToAnswer } from './hd_list_item'

export type HDCardAction = 'work' | 'video' | 'live' | 'documents'

/** What stands at the right end of a row, and what a tap does. */
interface Standing {
  text?: string | undefined
  /** Grey unless given. */
  tone?: 'dark' | 'warning'
  action?: HDCardAction | undefined
}

export interface HDCardRow extends Standing {
  icon: string
  title: string
}

/** A live lesson can be entered so many milliseconds before it begins. */
const admission = 600_000

/** A time that can't be read is before nothing, and nothing is before it. */
function isBefore(one: string, other: string, lead = 0): boolean {
  return TimeUtils.parseDateTimeStr(one) < TimeUtils.parseDateTimeStr(other) - lead
}

function opensAt(time: string): Standing {
  return { text: `${time.slice(2)} 开放` }
}

/** The rows below the work, the same on both cards. */
export function mediaRows(item: HDListItem): HDCardRow[] {
  const rows: HDCardRow[] = []
  if (item.hasVideo) {
    const row = item.videoType === 'VOD' ? { title: '观看视频', ...video(item) } : live(item)
    rows.push({ icon: 'video', ...row })
  }
  if (item.resourceActive) {
    const action = item.hasResource ? 'documents' : undefined
    rows.push({ icon: 'document', title: '下载资料', action })
  }
  return rows
}

function video({ videoStartTime, videoEndTime, serverTime }: HDListItem): Standing {
  if (videoStartTime === '') return { text: '暂未发布' }
  if (isBefore(serverTime, videoStartTime)) return opensAt(videoStartTime)
  return isBefore(videoEndTime, serverTime) ? { text: '已结束' } : { action: 'video' }
}

function live(item: HDListItem): Omit<HDCardRow, 'icon'> {
  const { videoStartTime, videoEndTime, serverTime } = item
  const title = '进入课堂'
  if (videoStartTime === '') return { title, text: '暂未开课' }
  if (isBefore(serverTime, videoStartTime, admission)) return { title, ...opensAt(videoStartTime) }
  if (!isBefore(videoEndTime, serverTime)) return { title, action: 'live' }
  return { title: '直播已结束', ...(item.hasVideoResource && { text: '看回放', action: 'video' }) }
}

/** All rows of a reading or a punch-in. */
export function holidayRows(item: HDListItem): HDCardRow[] {
  if (item.homeworkType === 'READING') return [{ icon: 'read', title: '朗读作业', ...work(item) }]
  return [{ icon: 'card', title: '打卡任务', ...work(item) }, ...mediaRows(item)]
}

function work(item: HDListItem): Standing {
  const { startTime, studentStatus, level = 0 } = item
  const action = 'work'
  if (startTime === '') return { text: '暂未发布' }
  if (isBefore(item.serverTime, startTime)) return opensAt(startTime)
  if (item.unSubmitStatus === 'OVERDUE') return { text: '已过期' }
  if (studentStatus === 'SUBMITED') return { text: '待批改', action }
  if (studentStatus === 'MARKINGED')
    return { text: HDEnumDefine.levelStrMap.get(level), tone: 'dark', action }
  if (studentStatus === 'UN_SUBMIT' && level === -1)
    return { text: '已批改待修正', tone: 'warning', action }
  return isToAnswer(item) ? { text: '待提交', tone: 'warning', action } : {}
}

// The work row of an exercise

/** Empty without a limit. */
export function limitText({ limitTime }: HDListItem): string {
  if (limitTime <= 0) return ''
  const parts = [
    [Math.floor(limitTime / 86_400), '天'],
    [Math.floor(limitTime / 3600) % 24, '小时'],
    [Math.floor(limitTime / 60) % 60, '分钟'],
    [limitTime % 60, '秒'],
  ]
  return `限时：${parts.flatMap((part) => (part[0] === 0 ? [] : part)).join('')}`
}

const publishNames = new Map([
  ['AFTER_END_TIME', '截止提交后'],
  ['AFTER_SUBMITTED', '学生提交后'],
  ['ASSIGN_TIME', '布置后'],
  ['NEVER', '不公布'],
])

export function answerPublishText({ answerPublishTime, answerPublishType }: HDListItem): string {
  return `答案公布：${answerPublishTime || (publishNames.get(answerPublishType) ?? '-')}`
}

/** Of an exercise that was handed in. */
export function resultOf(item: HDListItem): { errors: string; score: string } {
  const isShown = item.scorePublishType === 'ENABLE' || item.studentStatus === 'SUBMITED'
  const shown = (value?: number) => (isShown && value !== undefined ? decimalText(value) : '-')
  return { errors: shown(item.errorCount), score: shown(item.score) }
}

/** Of one that was not. */
export function unSubmitted({ unSubmitStatus, startTime, serverTime }: HDListItem): Standing {
  if (unSubmitStatus === 'RESUBMIT') return { text: '补交', tone: 'warning' }
  if (unSubmitStatus === 'OVERDUE') return { text: '已过期' }
  if (unSubmitStatus === 'UN_PUBLISH') return { text: '暂未发布' }
  if (unSubmitStatus !== 'UN_SUBMIT') return {}
  if (isBefore(serverTime, startTime)) return { text: `${startTime} 开始` }
  return { text: '待提交', tone: 'warning' }
}

/** Why an exercise can't be entered. Empty: there is nothing to say. */
export function unavalibleHint(item: HDListItem): string {
  if (item.unSubmitStatus === 'UN_PUBLISH') return ''
  if (!item.active) return '暂未报名，无法进入'
  if (item.unSubmitStatus === 'OVERDUE')
    return `本次练习${item.limitTime > 0 ? '限时已过' : '已截止'}\n若需补交，请联系任课老师重开练习`
  return item.runStatus === 'PENDING' ? `练习将于${item.startTime}开始` : ''
}
