/*
 * Serves the conversations between students and teachers: reading, replying, reacting,
 * withdrawing, muting and ending a topic. Teacher, student and holiday paths share their handlers,
 * either through factories that take the path or through post, which serves four reply routes with
 * different bodies. Handlers look a topic up for the calling user and then let the Topics part of
 * the state make most changes. A few small ones, such as muting or correcting a file's length, are
 * written straight to the object found, so they rely on getting the stored object.
 */
import type { QorId } from '../../../src/json/qor_json'
import { isFinished } from '../../homework/homework'
import { QuestionRefusal } from '../../questions/question_refusal'
import { type Message, reactions } from '../../questions/topic'
import { entryRecord, personRecord, topicRecord } from '../../questions/topic_records'
import { answerWindows, sensitiveWords, Topics } from '../../questions/topics'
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
import { Refusal, WrongRequest } from '../../server/refusal'

const teacher = 'qacenter/teacher/question'
const student = 'qacenter/student/question'
const holiday = 'qacenter/teacher/homework/question'

const range = { pageNum: int, pageSize: int }
const fileType = oneOf('IMAGE', 'AUDIO', 'VIDEO')
const file = map({ name: text, type: fileType, totalSec: int, uploadTime: int, url: text })
/**
 * Both keys are optional here because a body may carry either of them; messageOf then enforces
 * that it carries exactly one.
 */
const said = {
  content: optional(map({ content: text, fileInfo: list(file) })),
  action: optional(oneOf(...reactions)),
}

/**
 * The lookup takes the user along with the id, so handlers should come through here rather than
 * search by id alone.
 */
const topicOf = ({ state, user }: Call, topicId: QorId | string) =>
  state.part(Topics).find(user, topicId)

/**
 * Turns the body into either a reaction or a text with files. Both keys together, or neither,
 * count as a malformed request, whereas a reply with nothing in it is a refusal shown to the user.
 * A text may be empty as long as there is at least one file.
 */
function messageOf({ content, action }: Values<typeof said>): Message {
  if (action && !content) return { action }
  if (action || !content) throw new WrongRequest('content 与 action 须有且只有一个')
  if (content.content === '' && content.fileInfo.length === 0) {
    throw new Refusal('FAILURE', '回复内容不能为空')
  }
  // The url becomes a function because readers of a message ask for `address(origin)`. A url that
  // was sent is already complete, so this function ignores the origin.
  const files = content.fileInfo.map(({ url, ...facts }) => ({ ...facts, address: () => url }))
  return { text: content.content, files }
}

function post(
  call: Call,
  sent: Values<typeof said> & {
    topicId?: QorId | string | undefined
    topicIdList?: QorId[] | undefined
  },
): void {
  // A list wins over a single id, even when it is empty: an empty topicIdList together with a
  // topicId still ends in the refusal below.
  const ids = sent.topicIdList ?? (sent.topicId === undefined ? [] : [sent.topicId])
  if (ids.length === 0) throw new Refusal('FAILURE', '还没有学生提问，无法回复')
  // Topics are looked up and the message is checked before anything is posted, so a lookup or a
  // check that throws leaves no reply in only some of the topics.
  const topics = ids.map((one) => topicOf(call, one))
  call.state.part(Topics).post(call.user, topics, messageOf(sent))
}

/** Newest first; the question is the last. */
const replyList = (path: string) =>
  bodyEndpoint(
    'POST',
    `${path}/replyList`,
    { body: map({ ...range, topicId: text, topicReply: optional(flag) }) },
    (call, sent) => {
      const topic = topicOf(call, sent.topicId)
      // Marks the topic as read before the records are built, so the page reflects the state after
      // reading. Fetching any page of replies has this effect.
      topic.read(call.user)
      return page(topic.entries.toReversed(), sent, (entry) => entryRecord(call, topic, entry))
    },
  )

/**
 * Gives the two withdrawal routes for one path. Both end in the same withdraw call: a reply is
 * found with its topic by its own id, and withdrawing a topic means withdrawing its question
 * entry.
 */
const withdrawals = (path: string) => [
  endpoint('POST', `${path}/rollBackReply`, { query: { replyId: id } }, (call, { replyId }) => {
    const topics = call.state.part(Topics)
    const { topic, entry } = topics.findEntry(call.user, replyId)
    topics.withdraw(call.user, topic, entry)
  }),
  endpoint('POST', `${path}/rollBackTopic`, { query: { topicId: id } }, (call, { topicId }) => {
    const topic = topicOf(call, topicId)
    call.state.part(Topics).withdraw(call.user, topic, topic.question)
  }),
]

/**
 * Dismissing and deleting a discussion do the same thing here: the topic is removed. A topic that
 * has no group is refused, so these routes can't remove an ordinary question.
 */
const endOfGroup = (name: string) =>
  endpoint('POST', `${teacher}/${name}`, { query: { topicId: id } }, (call, { topicId }) => {
    const topic = topicOf(call, topicId)
    if (!topic.group) throw new QuestionRefusal('NO_AUTH')
    call.state.part(Topics).remove(topic)
  })

export const conversationEndpoints: Endpoint[] = [
  ...[teacher, student, holiday].map(replyList),
  ...[teacher, student].flatMap(withdrawals),
  ...['dismissDiscuss', 'deleteDiscuss'].map(endOfGroup),
  bodyEndpoint('POST', `${student}/topicList`, { body: map({ ...range, id }) }, (call, sent) => {
    const topics = call.state.part(Topics).of(call.user)
    // Filtering the user's own topics, instead of calling topicOf, makes an id that isn't among
    // them give an empty page and no refusal.
    const found = topics.filter((topic) => topic.id === sent.id)
    return page(found, sent, (topic) => topicRecord(call, topic))
  }),
  endpoint('POST', `${student}/read`, { query: { topicId: id } }, (call, { topicId }) =>
    topicOf(call, topicId).read(call.user),
  ),
  bodyEndpoint('POST', `${student}/reply`, { body: map({ ...said, topicId: text }) }, post),
  bodyEndpoint(
    'POST',
    `${teacher}/reply`,
    { body: map({ ...said, topicId: optional(text), topicIdList: optional(list(id)) }) },
    post,
  ),
  bodyEndpoint(
    'POST',
    `${teacher}/quiz`,
    {
      body: map({
        ...said,
        courseCode: text,
        type: oneOf('CUSTOM'),
        topicId: text,
        userIdList: list(text),
      }),
    },
    post,
  ),
  bodyEndpoint(
    'POST',
    `${holiday}/reply`,
    {
      body: map({
        ...said,
        homeworkId: text,
        type: oneOf('HOMEWORK_HOLIDAY'),
        topicId: optional(id),
        topicIdList: optional(list(id)),
      }),
    },
    post,
  ),
  endpoint(
    'POST',
    `${teacher}/finishTopic`,
    { query: { finish: flag, topicId: id } },
    (call, { finish, topicId }) =>
      call.state.part(Topics).finish(call.user, topicOf(call, topicId), finish),
  ),
  bodyEndpoint(
    'POST',
    `${teacher}/updateReplyTotalSec`,
    { query: { replyId: id }, body: list(map({ url: text, totalSec: int })) },
    ({ state, user, origin }, lengths, { replyId }) => {
      // Files are matched by their full address, so the stored address has to be built with the
      // origin of this request. Lengths for unknown urls are ignored, files not mentioned keep
      // their length, and an entry without files changes nothing.
      for (const one of state.part(Topics).findEntry(user, replyId).entry.files ?? []) {
        const told = lengths.find(({ url }) => url === one.address(origin))
        if (told) one.totalSec = told.totalSec
      }
    },
  ),
  endpoint(
    'GET',
    `${teacher}/topicClassStudentInfo`,
    { query: { classId: optional(id), topicId: optional(id) } },
    (call, { classId, topicId }) => {
      // A topicId decides alone, and classId is then not looked at. A topic without a group gives
      // an empty list.
      if (topicId !== undefined) {
        const members = topicOf(call, topicId).group?.members ?? []
        return members.map((member) => ({ ...personRecord(member), topicId }))
      }
      // Looks only through the duties of the user's current job, so a class taught by others is
      // refused just like one that doesn't exist. The `?? {}` lets the destructuring work when no
      // duty matches.
      const { classorg } = call.user.job.duties.find((duty) => duty.classorg.id === classId) ?? {}
      if (!classorg) throw new QuestionRefusal('NO_AUTH')
      return classorg.students.map((one) => personRecord({ ...one, classorg }))
    },
  ),
  endpoint(
    'POST',
    `${holiday}/topicBasicInfo`,
    { query: { homeworkId: id, topicId: nullable(id) } },
    ({ state, user }, { homeworkId, topicId }) => {
      // A null or unknown topicId is no error here: before the first question is asked there is no
      // topic, yet the answering times are still wanted. The homework then comes from homeworkId;
      // otherwise the topic's own homework goes first.
      const topic = state
        .part(Topics)
        .of(user)
        .find((one) => one.id === topicId)
      const homework = topic?.plan.homework ?? state.homework.find(user, homeworkId)
      return {
        qnaTimes: answerWindows(homework).map(({ start, end }) => ({
          start: seconds(start),
          end: seconds(end),
          inherited: false,
        })),
        roleActionStatus: topic?.isMuted ? 'FORBIDDEN' : 'NORMAL',
        topicId: topic?.id ?? null,
        serverTime: seconds(Date.now()),
        finished: isFinished(homework),
      }
    },
  ),
  endpoint(
    'POST',
    `${holiday}/forbiddenTopic`,
    { query: { topicId: id, forbidden: flag } },
    (call, { topicId, forbidden }) => {
      // The flag is set to the value sent, not toggled, so repeating the request is harmless.
      // topicBasicInfo reports it as FORBIDDEN or NORMAL.
      topicOf(call, topicId).isMuted = forbidden
    },
  ),
  endpoint(
    'GET',
    'holidayvideo/teacher/studentholidayvideo/sensitiveword/check',
    { query: { content: text } },
    (_, { content }) => {
      // One listed word anywhere inside the content is enough, also as part of a longer word.
      // Matching is exact as to case.
      if (sensitiveWords.some((word) => content.includes(word))) {
        throw new QuestionRefusal('SENSITIVE_WORD')
      }
    },
  ),
]

function seconds(time: number): number {
  // Times are held in milliseconds and sent in whole seconds, rounded down: 1999 becomes 1.
  return Math.floor(time / 1000)
}
