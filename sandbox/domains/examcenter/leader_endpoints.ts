/*
 * Turns a leader's requests into changes of an exam: opening or resetting the marking of a class,
 * finishing, publishing, withdrawing scores, reopening and resetting questions. The handlers go
 * through leaderOf, which looks the paper up for the requesting user and wraps it in an
 * ExamLeader, and then act on that leader or on its paper. Opening and resetting a class also
 * involve the machine jobs of that class, which are kept in a separate part of the state.
 */
import type { QorId } from '../../../src/json/qor_json'
import { ExamLeader } from '../../exams/exam_leader'
import { MachineMarking } from '../../exams/machine/machine_marking'
import { bodyEndpoint, type Call, endpoint, type Endpoint } from '../../server/endpoint'
import { flag, id, list, map, oneOf, optional } from '../../server/kinds'
import { Refusal } from '../../server/refusal'

/** What the leader of an exam changes while others mark. */
export const leaderEndpoints: Endpoint[] = [
  // what is finished is the setting up: marking begins
  endpoint(
    'PUT',
    'examcenter/teacher/markingset/finish_by_class',
    { query: { examPaperId: id, classId: id } },
    (call, { examPaperId, classId }) => {
      const leader = leaderOf(call, examPaperId)
      const jobs = call.state.part(MachineMarking).jobsOf(leader.paper, classId)
      // One running job is enough to refuse, while unstarted and finished jobs do not hold the
      // class back. A class without jobs passes, since some() is false for an empty list.
      if (jobs.some(({ status }) => status === 'MARKING'))
        throw new Refusal('FAILURE', '智能阅卷未完成')
      leader.open(classId)
    },
  ),
  endpoint(
    'POST',
    'examcenter/teacher/markingset/reset_by_class',
    { query: { examPaperId: id, classId: id } },
    (call, { examPaperId, classId }) => {
      const leader = leaderOf(call, examPaperId)
      leader.reset(classId)
      // only the teachers' work is lost
      for (const job of call.state.part(MachineMarking).jobsOf(leader.paper, classId))
        job.advance(0)
    },
  ),
  endpoint(
    'PUT',
    'examcenter/teacher/stuscorepublish/publish',
    {
      query: {
        exampaperId: id,
        // for teachers only: the exam is finished
        publicType: oneOf('STUDENT', 'TEACHER'),
        withParent: optional(flag),
        classorgId: optional(list(id)),
      },
    },
    (call, { exampaperId, publicType, withParent = false, classorgId }) => {
      const leader = leaderOf(call, exampaperId)
      // A missing classorgId is handed on as undefined in both cases. withParent matters only for
      // students, so it is dropped here.
      if (publicType === 'TEACHER') leader.finish(classorgId)
      else leader.publish(classorgId, withParent)
    },
  ),
  endpoint(
    'PUT',
    'examcenter/teacher/stuscorepublish/unpublish',
    { query: { exampaperId: id, withParent: flag, classorgId: list(id) } },
    (call, { exampaperId, withParent, classorgId }) =>
      leaderOf(call, exampaperId).unpublish(classorgId, withParent),
  ),
  bodyEndpoint(
    'POST',
    'examcenter/teacher/markingset/reopen_finished_exam_paper',
    { body: map({ examPaperId: id, classIds: list(id) }) },
    (call, { examPaperId, classIds }) => leaderOf(call, examPaperId).reopen(classIds),
  ),
  // only the platform's web site offers this
  bodyEndpoint(
    'POST',
    'examcenter/teacher/markingset/reset_question',
    { body: map({ examPaperId: id, questionIds: list(id) }) },
    (call, { examPaperId, questionIds }) => {
      // Goes through leaderOf although only the paper is needed, so that the ExamLeader is built
      // for this user before anything is reset.
      const { paper } = leaderOf(call, examPaperId)
      paper.reset(paper.groupOf(questionIds))
    },
  ),
]

/**
 * Made anew for each request, with the same user for the lookup and for the leader.
 */
function leaderOf({ state, user }: Call, examPaperId: QorId): ExamLeader {
  return new ExamLeader(state.exams.paper(user, examPaperId), user)
}
