import { pageOf, QorRefreshListPages } from '../../../common/list/qor_refresh_list_pages'
import { ask } from '../../../net/ask'
import { QorQACenterNet } from '../../../net/qor_qacenter_net'
import type { ZVNetSender } from '../../../net/zv_net_sender'
import { QorAskModel } from '../model/qor_ask_model'

interface TopicFilter {
  pageNum: number
  status: 'DO' | 'UN_DO'
  userNameLike?: string
}

/** Asks for a page of ordinary topics or, given a holiday topic, of those on the same question. */
export function topicListSender(
  filter: TopicFilter,
  holiday: QorAskModel | undefined,
): ZVNetSender {
  const params = { ...filter, pageSize: 20 }
  if (!holiday)
    return QorQACenterNet.post_qacenter_tch_question_topicList({ ...params, type: 'REPLY' })
  return QorQACenterNet.post_qacenter_teacher_homework_question_topicList({
    ...params,
    homeworkIds: [holiday.paperId ?? null],
    questionId: holiday.resourceId || null,
  })
}

/** Those of the topics that are still listed as unanswered. Undefined: the list can't be read. */
export async function stillWaiting(
  topics: readonly QorAskModel[],
  holiday: QorAskModel | undefined,
  signal: AbortSignal,
): Promise<readonly QorAskModel[] | undefined> {
  const list = new QorRefreshListPages((pageNum) =>
    ask(topicListSender({ pageNum, status: 'UN_DO' }, holiday), pageOf(QorAskModel), signal),
  )
  const waiting: QorAskModel[] = []
  for (const topic of topics) {
    const found = await list.find(({ topicId }) => topicId === topic.topicId)
    if (found.status !== 'done') return undefined
    if (found.value) waiting.push(topic)
  }
  return waiting
}
