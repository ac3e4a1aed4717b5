import { QorQACenterNet } from '../../../net/qor_qacenter_net'
import type { ZVNetSender } from '../../../net/zv_net_sender'
import type { QorAskModel } from '../model/qor_ask_model'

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
