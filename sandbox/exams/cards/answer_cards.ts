// Marked on paper, this exam has five abnormal cards in two classes. The first has every objective
// type, a missing item score, and two optional questions with too many members chosen.

import type { QorId } from '../../../src/json/qor_json'
import type { Account } from '../../school/account'
import type { SandboxState } from '../../school/sandbox_state'
import { Refusal } from '../../server/refusal'
import type { Paper } from '../../sheets/paper'
import type { ExamPaper } from '../exam_paper'
import { IdSource } from '../id_source'
import { AnswerCard } from './answer_card'
import { cardQuestions } from './card_questions'

export const abnormalExamTitle = '初二数学书写规范测评'

/** For each class: the students, by their place, and the questions that could not be read. */
const unread: Record<number, number[]>[] = [
  { 2: [1, 2, 3, 4, 5, 6, 7, 8, 9, 11, 15], 11: [9], 20: [2, 8] },
  { 5: [3], 17: [8] },
]

/** The scanned cards of the one exam in which the scanner had trouble. */
export class AnswerCards {
  readonly sheet: Paper
  private readonly state: SandboxState
  private readonly cards: AnswerCard[]

  constructor(state: SandboxState) {
    this.state = state
    const boxes = cardQuestions.map(({ onSheet }) => [onSheet])
    this.sheet = { id: 'cards', title: abnormalExamTitle, boxes }
    state.sheets.add(this.sheet)
    const paper = state.exams.titled(abnormalExamTitle)
    const ids = new IdSource(1846302517742000000n)
    this.cards = paper.plan.classes.flatMap((examClass, at) =>
      examClass.students.map(
        (student, place) =>
          new AnswerCard(
            { paper, examClass, student },
            unread[at]?.[place] ?? [],
            state.sheets,
            ids,
          ),
      ),
    )
  }

  of(paper: ExamPaper, classId: QorId): AnswerCard[] {
    const examClass = paper.classOf(classId)
    return this.cards.filter((card) => card.examClass === examClass)
  }

  card(user: Account, id: QorId): AnswerCard {
    const papers = this.state.exams.of(user)
    const found = this.cards.find((card) => card.id === id && papers.includes(card.paper))
    if (!found) throw new Refusal('FAILURE', '答题卡不存在')
    return found
  }
}
