import { TimeUtils } from '../../../common/format/time_utils'
import type { ZVQuestion } from '../../../kit/alerts/zv_confirm'
import type { QorAskModel } from '../model/qor_ask_model'
import { isWithdrawn, type QorAskReplyInfo } from '../model/qor_ask_reply_info'
import { isMe } from '../model/qor_ask_user'

export const topicGone = '该问答已不存在或已关闭'

/** For topics that can't be answered together with another any more. */
export function noLongerAsked(topics: readonly QorAskModel[]): string {
  const [first, second, ...others] = topics.map(({ publishUser }) => publishUser.name)
  const names = [first, second].filter(Boolean).join('、')
  return `${names}${others.length > 0 ? `等${topics.length}人` : ''}的提问已撤回或已处理，不再一起回答`
}

const dated = (time: number) => {
  const text = TimeUtils.formatDateTimeStamp(time, 'yyyy.MM.dd HH:mm')
  return text && ` ${text} `
}

/** What an entry says that closes, reopens or was withdrawn. Undefined for any other. */
export function noticeOf(
  reply: QorAskReplyInfo,
  topic: Pick<QorAskModel, 'topicType' | 'resourceType'>,
  withdrawer = reply.publishUser,
): string | undefined {
  const { action, publishUser, publishTime, modifyTime } = reply
  if (isWithdrawn(reply)) {
    const hasTime = topic.resourceType !== 'HOMEWORK_HOLIDAY' && modifyTime > 0
    const who = isMe(withdrawer) ? '你' : (withdrawer?.name ?? '')
    return `${who}${hasTime ? dated(modifyTime) : ''}撤回了一条回复`
  }
  if (action !== 'FINISH' && action !== 'OPEN') return undefined
  const [verb, what] = action === 'FINISH' ? ['关闭了', '问题'] : ['恢复了', '对话']
  const who = isMe(publishUser) ? '我' : (publishUser?.name ?? '')
  return `${who}${dated(publishTime)}${verb}${topic.topicType === 'DISCUSS' ? '讨论组' : what}`
}

/** "期末试卷 ( 数学 3 )", of a topic or a message; without what is not known. */
export function questionLineOf(about: Pick<QorAskReplyInfo, 'content' | 'courseName'>): string {
  const details = [about.courseName, about.content?.seqName].filter(Boolean).join(' ')
  return [about.content?.paperName, details && `( ${details} )`].filter(Boolean).join(' ')
}

/** What is asked before a withdrawal. */
export const withdrawalQuestions = {
  question: { message: '撤回后，教师将看不到此提问', left: '取消', right: '确认' },
  reply: { message: '确认撤回此回复', left: '再想想', right: '确认撤回' },
} satisfies Record<string, ZVQuestion>

/** In their place, in a topic about a holiday homework. */
export const holidayWithdrawal = '确认后，学生将看不到此回复'
