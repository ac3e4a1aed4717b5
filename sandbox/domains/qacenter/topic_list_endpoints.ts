/*
 * Lists what a teacher has to answer, namely homeworks with their answering tasks and the topics
 * asked, and turns a topic into a group discussion. Both topic lists go through topicList, which
 * applies the common filters and the paging; each route adds only its own test of which topics
 * belong. Filtering comes before paging, so page counts refer to the filtered list.
 */
import {
  answerTaskRecord,
  answerTasksOf,
  playPeriod,
  videoPlanId,
} from '../../questions/answer_tasks'
import { QuestionRefusal } from '../../questions/question_refusal'
import { isPupil, pupilsOf, type Topic } from '../../questions/topic'
import { topicRecord } from '../../questions/topic_records'
import { Topics } from '../../questions/topics'
import { bodyEndpoint, type Call, endpoint, type Endpoint } from '../../server/endpoint'
import {
  flag,
  id,
  int,
  list,
  map,
  nullable,
  oneOf,
  optional,
  text,
  type Values,
} from '../../server/kinds'
import { page } from '../../server/page'
import { Refusal } from '../../server/refusal'

const range = { pageNum: int, pageSize: int }
/**
 * Shared by both topic lists. Spreading it into a body keeps the fields in step with what
 * topicList reads.
 */
const filter = {
  ...range,
  id: optional(id),
  status: optional(oneOf('UN_DO', 'DO', 'CLOSED')),
  userNameLike: optional(text),
}

function topicList(call: Call, sent: Values<typeof filter>, belongs: (topic: Topic) => boolean) {
  // A filter that was not sent falls back to the topic's own value, so the comparison is with
  // itself and holds. For the name the fallback is empty text, which every name includes.
  const found = call.state
    .part(Topics)
    .of(call.user)
    .filter((topic) => belongs(topic) && topic.id === (sent.id ?? topic.id))
    .filter(({ listStatus }) => listStatus === (sent.status ?? listStatus))
    .filter(({ question }) => question.author.name.includes(sent.userNameLike ?? ''))
  return page(found, sent, (topic) => topicRecord(call, topic))
}

export const topicListEndpoints: Endpoint[] = [
  endpoint(
    'GET',
    'holidayvideo/teacher/holidayvideo/tasklist',
    { query: { ...range, onlyToday: flag, nameLike: optional(text) } },
    ({ state, user }, sent) => {
      const found = answerTasksOf(state, user).filter((homework) => {
        const period = playPeriod(homework)
        // Both ends of the period count as on, and a homework without a play period is never on.
        const isOn = period !== undefined && period.start <= Date.now() && Date.now() <= period.end
        // onlyToday keeps what can be played at this very moment: a period that starts later today
        // is left out. Without the flag the period plays no part.
        return (isOn || !sent.onlyToday) && homework.name.includes(sent.nameLike ?? '')
      })
      return page(found, sent, (homework) => answerTaskRecord(state, homework))
    },
  ),
  bodyEndpoint(
    'POST',
    'qacenter/teacher/question/topicList',
    { body: map({ ...filter, type: optional(oneOf('REPLY')) }) },
    // "REPLY": the ordinary questions that pupils have put to the teacher
    (call, sent) =>
      topicList(
        call,
        sent,
        ({ plan, group, question }) =>
          !sent.type || (!plan.homework && !group && isPupil(question.author)),
      ),
  ),
  bodyEndpoint(
    'POST',
    'qacenter/teacher/homework/question/topicList',
    {
      body: map({
        ...filter,
        homeworkIds: optional(list(nullable(id))),
        holidayVideoIds: optional(list(id)),
        questionId: optional(nullable(text)),
      }),
    },
    (call, sent) =>
      topicList(call, sent, ({ plan: { homework, about } }) => {
        // Topics outside any homework never belong here. A null or empty questionId means no
        // filter; otherwise it must equal the printed name of the question the topic is about.
        if (!homework || (sent.questionId && sent.questionId !== about?.seqName)) return false
        // This is undefined only if holidayVideoIds was not sent. If it was sent, its result is
        // final, even false, and homeworkIds is not consulted. With neither list sent, no topic
        // belongs and the page is empty.
        const isOfPlan = sent.holidayVideoIds?.includes(videoPlanId(call.state, homework))
        return isOfPlan ?? sent.homeworkIds?.includes(homework.id) ?? false
      }),
  ),
  bodyEndpoint(
    'POST',
    'qacenter/teacher/question/genDiscuss',
    {
      body: map({
        members: list(map({ classId: nullable(id), id })),
        name: text,
        open: oneOf('true'),
        topicId: id,
      }),
    },
    ({ state, user }, sent) => {
      const topic = state.part(Topics).find(user, sent.topicId)
      if (!topic.isOpen) throw new QuestionRefusal('TOPIC_FINISH')
      // Exactly 200 members still pass; 201 are refused.
      if (sent.members.length > 200) throw new Refusal('FAILURE', '讨论组最多支持200人')
      const pupils = pupilsOf(user)
      // Members must be among the teacher's own pupils, and one stranger refuses the whole
      // request. The group is assigned only after all have been found, so a refusal leaves the
      // topic as it was.
      const members = sent.members.map((member) => {
        const pupil = pupils.find((one) => one.id === member.id)
        if (!pupil) throw new QuestionRefusal('NO_AUTH')
        return pupil
      })
      // Replaces a group the topic already has, name and members together, rather than adding to
      // it.
      topic.group = { name: sent.name, members }
    },
  ),
]
