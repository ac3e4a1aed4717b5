import { HDResource } from '../../../common/file/hd_resource'
import { kind, qorModel, type QorRead } from '../../../json/qor_model'
import { QorAskUser } from './qor_ask_user'

const { id, int, text, flag } = kind

const reactions = ['FLOWER', 'APPROVE', 'THANKS', 'UNDERSTAND'] as const
const notices = ['FINISH', 'OPEN', 'ROLLBACK', 'AUDIT_ROLLBACK'] as const

/** What an entry is in place of a text. An unknown one counts as a text. */
export const QorAskReplyAction = kind.oneOf([...reactions, ...notices], undefined)
export type QorAskReplyAction = NonNullable<QorRead<typeof QorAskReplyAction>>
export type QorAskReaction = (typeof reactions)[number]

/** The text and the files of a message. */
export const QorAskContentModel = qorModel({
  content: text,
  fileInfo: kind.list((record) => HDResource.fromRecord(record)),
  /** The question's number in its paper. Some servers write "null" for none. */
  seqName: kind.into(text, (name) => (name === 'null' ? '' : name)),
  paperName: text,
})
export type QorAskContentModel = QorRead<typeof QorAskContentModel>

/** What a topic says of its question, and a reply of itself. */
export const messageMembers = {
  replyId: id,
  topicId: id,
  publishTime: kind.required(int),
  /** 0 when it is not known. */
  modifyTime: int,
  replyUser: kind.optional(QorAskUser),
  content: kind.optional(QorAskContentModel),
  action: QorAskReplyAction,
  /** `show`: it may be withdrawn. */
  rollBackInfo: kind.optional(qorModel({ show: flag })),
  courseName: text,
}

/** One entry of a thread. */
export const QorAskReplyInfo = qorModel({
  ...messageMembers,
  publishUser: kind.optional(QorAskUser),
  /** It is the topic's question. */
  topicReply: flag,
})
export type QorAskReplyInfo = QorRead<typeof QorAskReplyInfo>

export function isReaction(action: QorAskReplyAction | undefined): action is QorAskReaction {
  return reactions.some((one) => one === action)
}

export function isWithdrawn({ action }: QorAskReplyInfo): boolean {
  return action === 'ROLLBACK' || action === 'AUDIT_ROLLBACK'
}

/** The addresses of a message's pictures; a withdrawn one has none. */
export function picturesOf(reply: QorAskReplyInfo): string[] {
  const files = isWithdrawn(reply) ? [] : (reply.content?.fileInfo ?? [])
  return files.filter(({ type }) => type === 'image').map(({ path }) => path)
}
