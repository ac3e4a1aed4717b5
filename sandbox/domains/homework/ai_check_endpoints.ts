/*
 * Shows teachers the punch-ins of a class with the state of their machine check, and starts that
 * check for chosen students. Both routes get their works through punchIns, which always calls
 * recallEarlier on the module before the works are read.
 */
import { AiChecks } from '../../homework/ai_checks'
import { checkedPhotos } from '../../homework/checked_photos'
import type { StudentWork } from '../../homework/student_work'
import { bodyEndpoint, endpoint, type Call, type Endpoint } from '../../server/endpoint'
import { id, list, map, type Values } from '../../server/kinds'
import { Refusal } from '../../server/refusal'

const marking = 'homework/teacher/holiday/marking'
const ofClass = { classId: id, homeworkId: id }

/** A teacher has the machine check the punch-in photos of their own classes. */
export const aiCheckEndpoints: Endpoint[] = [
  endpoint('GET', `${marking}/getScheduleAIStuList`, { query: ofClass }, (call, params) =>
    punchIns(call, params).map((work) => {
      const aiMarkStatus = call.state.part(AiChecks).statusOf(work)
      return {
        stuId: work.student.id,
        stuName: work.student.name,
        status: !work.isHandedIn ? 'UN_SUBMIT' : work.state === 'marked' ? 'MARKINGED' : 'SUBMITED',
        level: work.review?.level ?? null,
        submitTime: work.handedInAt ?? null,
        aiMarkStatus,
        ...(aiMarkStatus === 'SUCCESS' && checkedPhotos(call.state.storage, call.origin, work)),
      }
    }),
  ),
  bodyEndpoint(
    'POST',
    `${marking}/aiCheck`,
    { body: map({ ...ofClass, stuIds: list(id) }) },
    (call, params) => {
      const works = punchIns(call, params).filter(
        (one) => one.isHandedIn && params.stuIds.includes(one.student.id),
      )
      // Fewer works than ids means that some student has handed in nothing or is not in this
      // class. An id sent twice is refused too, since [7, 7] finds one work. The test comes before
      // the loop, so no check starts for part of a list.
      if (works.length < params.stuIds.length)
        throw new Refusal('HOMEWORK_NOT_SUBMITTED', '学生尚未提交作业')
      for (const work of works) call.state.part(AiChecks).start(work)
      return null
    },
  ),
]

function punchIns(
  { state, user }: Call,
  { homeworkId, classId }: Values<typeof ofClass>,
): StudentWork[] {
  const module = state.homework.toMark(user, homeworkId, 'SCHEDULING')
  state.part(AiChecks).recallEarlier(module)
  return module.worksOf(user, classId)
}
