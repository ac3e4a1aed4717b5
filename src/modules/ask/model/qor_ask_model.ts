import { observable } from 'mobx'
import { kind, type QorKind, qorModel, type QorRead } from '../../../json/qor_model'
import { messageMembers, QorAskReplyInfo } from './qor_ask_reply_info'
import { isMe, QorAskUser } from './qor_ask_user'

const { id, text, flag } = kind

const Sent = qorModel({
  ...messageMembers,
  /** "DISCUSS" is a discussion group, "QUIZ" a question that waits for an answer. */
  topicType: text,
  /** "OPEN" or "FINISH". */
  topicStatus: text,
  /** Of a discussion group. */
  topicName: text,
  publishUser: QorAskUser,
  /** Whom the notice of a withdrawal names. */
  showContentUser: kind.optional(QorAskUser),
  replyInfo: kind.list(QorAskReplyInfo),
  /** For the viewer: "UN_DO" (not answered), "UN_READ" or "DO". */
  roleStatus: text,
  /** What the question is about: "HOMEWORK", "HOMEWORK_HOLIDAY" or another kind of paper. */
  resourceType: text,
  /** The question's id within its paper; empty when there is none. */
  resourceId: text,
  paperId: kind.optional(id),
  /** A group that was made from a question. */
  change: flag,
})

/** A topic: a student's question or a discussion group. Screens share it, and observe its members. */
export type QorAskModel = QorRead<typeof Sent> & {
  /** The question, as an entry of the thread. */
  askInfo: QorAskReplyInfo
}

export const QorAskModel: QorKind<QorAskModel> = kind.into(Sent, (sent) =>
  observable.object({ ...sent, askInfo: { ...sent, topicReply: true } }, {}, { deep: false }),
)

/** A holiday topic that is read to be quoted: its question stands under "topicReplyInfo". */
export const QuotedAskModel: QorKind<QorAskModel> = (value) => {
  const sent = kind.map(value)
  const { content = null, action = null } = kind.map(sent['topicReplyInfo'])
  return QorAskModel({ ...sent, content, action })
}

/** Whether it may be answered with a quote, or together with others. */
export function showTogether({ publishUser, roleStatus, topicType }: QorAskModel): boolean {
  return !isMe(publishUser) && roleStatus === 'UN_DO' && topicType === 'QUIZ'
}

/** Whether the asker has written again. */
export function hasContinueAsk({ replyInfo, publishUser }: QorAskModel): boolean {
  return replyInfo.some((reply) => reply.publishUser?.id === publishUser.id)
}

/** Whether a refusal says that the topic is gone or closed. */
export function isTopicOver(code: string): boolean {
  return code === 'TOPIC_NOT_PRESENT' || code === 'TOPIC_FINISH'
}

/** With whom the user talks in this topic. */
export function counterpartOf({ publishUser, replyUser }: QorAskModel): QorAskUser | undefined {
  return isMe(publishUser) ? replyUser : publishUser
}
