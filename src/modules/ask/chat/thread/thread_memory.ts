import { compareStructural } from 'mobx'
import type { HDResource } from '../../../../common/file/hd_resource'
import { areSamePictures } from '../../../../common/media/unsigned_address'
import type { QorId, QorJsonMap } from '../../../../json/qor_json'
import type { Truth } from '../../../../net/write'
import {
  isReaction,
  QorAskContentModel,
  type QorAskReplyInfo,
} from '../../model/qor_ask_reply_info'
import { isMe } from '../../model/qor_ask_user'

export type OwnReaction = 'APPROVE' | 'FLOWER'

/** What a reply says. */
export type Said = { content: QorJsonMap } | { action: OwnReaction }

/** What the user had before the eyes when something was sent. */
export interface Seen {
  /** Absent: the thread could not be read. */
  replies: ReadonlySet<QorId> | undefined
  unseen: readonly Said[]
}

/** What is known of a thread beside the replies that it shows. */
export class ThreadMemory {
  /** It could not be loaded, or something may have reached it since. */
  isOutdated = true
  /** Sent since it was loaded. */
  private unseen: readonly Said[] = []
  /** Newest first. */
  private readonly thread: { value: readonly QorAskReplyInfo[] | undefined }

  constructor(thread: ThreadMemory['thread']) {
    this.thread = thread
  }

  noteLoad(hasWorked: boolean): void {
    this.isOutdated = !hasWorked
    if (hasWorked) this.unseen = []
  }

  noteSent(said: Said): void {
    this.unseen = [...this.unseen, said]
  }

  get seen(): Seen {
    const { value } = this.thread
    return { replies: value && new Set(value.map(({ replyId }) => replyId)), unseen: this.unseen }
  }

  /** Whether the user has written last. */
  get hasLastWord(): boolean {
    return this.unseen.length > 0 || isMe(this.thread.value?.[0]?.publishUser)
  }

  /** Whether that was a reaction, which no other may follow. */
  get endsWithReaction(): boolean {
    const last = this.unseen.at(-1)
    if (last) return 'action' in last
    return this.hasLastWord && isReaction(this.thread.value?.[0]?.action)
  }

  /** Whether the thread shows this since then, and not only what was sent before it. */
  hasArrived(said: Said, { replies, unseen }: Seen): Truth {
    if (!replies) return undefined
    const { value = [] } = this.thread
    // below the newest that was seen, an older page may have come
    const known = value.findIndex(({ replyId }) => replies.has(replyId))
    const added = known < 0 ? value : value.slice(0, known)
    const before = unseen.filter((one) => compareStructural(one, said))
    return added.filter((reply) => isSaid(said, reply)).length > before.length
  }
}

function isSaid(said: Said, { publishUser, action, content }: QorAskReplyInfo): boolean {
  if (!isMe(publishUser)) return false
  if ('action' in said) return action === said.action
  const { content: text, fileInfo } = QorAskContentModel(said.content)
  return (
    content?.content.trim() === text.trim() &&
    areSamePictures(pathsOf(content.fileInfo), pathsOf(fileInfo))
  )
}

function pathsOf(files: readonly HDResource[]): string[] {
  return files.map(({ path }) => path)
}
