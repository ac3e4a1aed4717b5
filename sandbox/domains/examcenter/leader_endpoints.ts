import type { ExamPaper } from '../../exams/exam_paper'
import { isStaff } from '../../exams/task_record'
import type { Account } from '../../school/account'
import { bodyEndpoint, endpoint, type Endpoint } from '../../server/endpoint'
import { flag, id, list, map, oneOf, optional } from '../../server/kinds'
import { Refusal } from '../../server/refusal'

/** What the leader of an exam changes while others mark. */
export const leaderEndpoints: Endpoint[] = [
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
    ({ state, user }, { exampaperId, publicType, withParent, classorgId }) => {
      const paper = state.exams.paper(user, exampaperId)
      refuseUnlessLeader(paper, user)
      const classes = paper.plan.classes.filter(
        ({ classorg }) => classorgId?.includes(classorg.id) ?? true,
      )
      for (const one of classes) {
        one.status = publicType === 'TEACHER' ? 'FINISHED' : 'SCOREPUBLISHED'
        one.publishedTo = publicType === 'TEACHER' ? ['TEACHER'] : ['TEACHER', 'STUDENT']
        if (withParent === true) one.publishedTo.push('PARENT')
      }
    },
  ),
  // only the platform's web site offers this
  bodyEndpoint(
    'POST',
    'examcenter/teacher/markingset/reset_question',
    { body: map({ examPaperId: id, questionIds: list(id) }) },
    ({ state, user }, { examPaperId, questionIds }) => {
      const paper = state.exams.paper(user, examPaperId)
      refuseUnlessLeader(paper, user)
      paper.reset(paper.groupOf(questionIds))
    },
  ),
]

function refuseUnlessLeader({ plan }: ExamPaper, user: Account): void {
  if (plan.subjectLeader !== user && !isStaff(user)) {
    throw new Refusal('NO_PERMISSION', '只有学科组长可以这样做')
  }
}
