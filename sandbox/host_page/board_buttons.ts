/*
 * Fills the host page's buttons for the two board screens, with values taken from the sandbox's
 * state at the moment of the tap. Two buttons rest on the same exam question and on the pictures
 * of the long conversation, the third on the user's first classwork, and the video list is fixed.
 * Nothing here changes the state.
 */
import { Classworks } from '../classwork/classworks'
import { questionHtml } from '../classwork/question_text'
import { Topics } from '../questions/topics'
import type { SandboxState } from '../school/sandbox_state'
import { firstPaper } from '../sheets/first_paper'
import type { HostButton } from './host_button'

/** Question 17 of the newest exam. */
function explained(state: SandboxState) {
  // The exam is found by its title and the question by the number printed on the sheet, which is a
  // text: '17', not 17.
  const { plan } = state.exams.titled(firstPaper.title)
  const question = plan.groups
    .flatMap(({ questions }) => questions)
    .find(({ onSheet }) => onSheet.seqName === '17')
  if (!question) throw new Error('no question 17')
  return { plan, question }
}

function conversationPictures(state: SandboxState, origin: string): string[] {
  // Entries without files count as having none, and sounds and films are dropped. The long talk
  // brings 3 + 1 + 2 + 1 = 7 pictures.
  const { entries } = state.part(Topics).named('分式方程我总是算错')
  return entries
    .flatMap(({ files = [] }) => files)
    .filter(({ type }) => type === 'IMAGE')
    .map((file) => file.address(origin))
}

export const boardButtons: HostButton[] = [
  {
    label: '录制试题讲解',
    route: '/TchRecordBoardPage',
    // The inner `arguments` is part of the payload: the host page puts this whole object under an
    // `arguments` of its own, beside the route.
    arguments: ({ state, user, origin }) => {
      const { plan, question } = explained(state)
      return {
        askUrls: conversationPictures(state, origin),
        arguments: {
          resourceSource: 'EXAM_CENTER',
          examPaperId: plan.id,
          seqName: question.onSheet.seqName,
          totalSeq: question.sequence,
          content: questionHtml(question.onSheet),
          userId: user.id,
          userName: user.name,
        },
      }
    },
  },
  {
    label: '录制作业讲解',
    route: '/TchRecordBoardPage',
    arguments: ({ state, user }) => {
      // A user without classwork still gets the screen, with the id '0' and an empty content.
      const plan = state.part(Classworks).of(user)[0]?.plan
      return {
        arguments: {
          resourceSource: 'CLASSWORK_CENTER',
          classworkId: String(plan?.id ?? 0),
          seqName: 1,
          totalSeq: 1,
          content: plan?.worksheet.questions[0]?.printed.map(questionHtml).join('') ?? '',
          userId: user.id,
          userName: user.name,
        },
      }
    },
  },
  {
    label: '录制答疑视频',
    route: '/TchRecordBoardPage',
    arguments: () => ({
      arguments: {
        resourceSource: 'ANSWER_QUESTION_VIDEO_LIST',
        name: '第3题讲解（二）',
        list: [{ title: '第3题讲解' }],
      },
    }),
  },
  {
    label: '涂鸦',
    route: '/StuNoteBoardPage',
    arguments: ({ state, origin }) => {
      const { plan, question } = explained(state)
      // At most three students of the first class. Their pictures for the one question end up in a
      // single flat list.
      const students = plan.classes[0]?.students.slice(0, 3) ?? []
      return {
        askUrls: conversationPictures(state, origin),
        imageUrls: students.flatMap((student) =>
          state.sheets.answerImages(origin, student, plan.sheet, [question.onSheet]),
        ),
      }
    },
  },
]
