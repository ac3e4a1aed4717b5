/*
 * Turns topics, their entries and the people in them into JSON maps for one viewer. A topic's
 * record starts as the record of its question, and the replies pass through the same entry
 * function, which in turn describes their authors. The viewer decides the file addresses, whether
 * an entry may be withdrawn and the read status. Building a record does not mark the topic as
 * read.
 */
import type { QorJsonMap } from '../../src/json/qor_json'
import { courseCode, gradeClassName } from '../school/school'
import type { Call } from '../server/endpoint'
import { type Entry, isPupil, type Person, type Topic } from './topic'

/** Who looks, and from where. */
type Viewer = Pick<Call, 'user' | 'origin'>

export function personRecord(person: Person): QorJsonMap {
  const { id, name, username } = person
  if (!isPupil(person)) return { id, name, username, userType: 'TEACHER' }
  const { classorg, stuNo } = person
  const { gradeCode } = classorg
  const className = gradeClassName(classorg)
  return {
    id,
    name,
    username,
    userType: 'STUDENT',
    classId: classorg.id,
    className,
    gradeCode,
    stuNo,
  }
}

export function entryRecord({ user, origin }: Viewer, topic: Topic, entry: Entry): QorJsonMap {
  // Compared by identity, so the caller must pass the topic's own entry and not a copy.
  const isQuestion = entry === topic.question
  const about = isQuestion ? topic.plan.about : undefined
  const fileInfo = (entry.files ?? []).map((file) => {
    const { type, name, totalSec } = file
    return { type, name, totalSec, url: file.address(origin) }
  })
  // Sent only for an entry without an action. A withdrawn reply still holds its text, but its
  // record has null instead of this.
  const content = {
    content: entry.text ?? '',
    fileInfo,
    paperName: about?.paperName ?? null,
    seqName: about?.seqName || null,
  }
  return {
    replyId: entry.id,
    topicId: topic.id,
    publishTime: entry.time,
    modifyTime: entry.modifyTime,
    publishUser: personRecord(entry.author),
    content: entry.action ? null : content,
    action: entry.action ?? null,
    rollBackInfo: { show: topic.mayWithdraw(entry, user) },
    courseName: '数学',
    topicReply: isQuestion,
    resourceType: topic.plan.about?.resourceType ?? '',
    accept: false,
    excellent: false,
  }
}

/** With its newest twenty replies, oldest first. */
export function topicRecord(viewer: Viewer, topic: Topic): QorJsonMap {
  const { plan, group, question, replies } = topic
  // Nobody is addressed when a teacher opens a free group; `replyUser` is then null.
  const addressee = isPupil(question.author) ? plan.teacher : plan.pupil
  // A free group takes the grade of its first member. The last fallback keeps the course code
  // computable when there is no member either.
  const gradeCode = (plan.pupil ?? group?.members[0])?.classorg.gradeCode ?? 'J02'
  const asked = entryRecord(viewer, topic, question)
  return {
    ...asked,
    topicReplyInfo: asked,
    topicType: group ? 'DISCUSS' : 'QUIZ',
    topicStatus: topic.isOpen ? 'OPEN' : 'FINISH',
    topicName: group?.name ?? '',
    change: group !== undefined && plan.pupil !== undefined,
    replyUser: addressee ? personRecord(addressee) : null,
    replyInfo: replies.slice(-20).map((reply) => entryRecord(viewer, topic, reply)),
    replyCount: replies.length,
    roleStatus: topic.roleStatus(viewer.user),
    resourceId: plan.about?.seqName || null,
    paperId: plan.about?.paperId ?? null,
    courseCode: courseCode(gradeCode, 'MATH'),
    gradeCode,
  }
}
