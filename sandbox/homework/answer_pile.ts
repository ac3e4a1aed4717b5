import { MarkingRefusal } from '../exams/marking_refusal'
import type { Account } from '../school/account'
import type { HomeworkModule } from './homework_module'
import type { WrittenAnswer } from './written_answer'

/** Answers to one question that several teachers take from, one at a time. */
export class AnswerPile {
  private readonly answers: readonly WrittenAnswer[]
  /** Who each have an equal share. None: everybody may take all. */
  private readonly sharers: readonly Account[] | undefined

  private constructor(answers: readonly WrittenAnswer[], sharers?: readonly Account[]) {
    this.answers = answers
    this.sharers = sharers
  }

  static unified(module: HomeworkModule, seq: number): AnswerPile {
    return new AnswerPile(module.answersTo(seq), module.markers)
  }

  static problems(module: HomeworkModule, seq: number): AnswerPile {
    return new AnswerPile(module.answersTo(seq).filter(({ problem }) => problem))
  }

  get size(): number {
    return this.answers.length
  }

  /** In the order in which they were first marked. */
  markedBy(teacher: Account): WrittenAnswer[] {
    return this.answers
      .filter(({ marking }) => marking?.teacher === teacher)
      .toSorted((one, other) => (one.marking?.place ?? 0) - (other.marking?.place ?? 0))
  }

  /** The teacher's share, less what others have marked of it. All shares add up to the answers. */
  quotaOf(teacher: Account): number {
    const marked = this.markedBy(teacher).length
    let open = this.answers.filter((one) => !one.marking).length
    if (!this.sharers) return marked + open
    for (const [at, sharer] of this.sharers.entries()) {
      const share = Math.ceil((this.size - at) / this.sharers.length)
      const due = Math.min(open, Math.max(0, share - this.markedBy(sharer).length))
      if (sharer === teacher) return Math.min(marked, share) + due
      open -= due
    }
    return 0
  }

  /** What the teacher was given and has not saved comes again first. None: the rest is lent. */
  handOut(teacher: Account): WrittenAnswer | undefined {
    const answer =
      this.answers.find(({ borrower }) => borrower === teacher) ??
      this.answers.find(({ isFree }) => isFree)
    answer?.lendTo(teacher)
    return answer
  }
}

/** An answer from a pile is its marker's, or until then its last borrower's. */
export function refuseUnlessOwn({ marking, borrower }: WrittenAnswer, teacher: Account): void {
  if ((marking?.teacher ?? borrower) === teacher) return
  if (marking) throw new MarkingRefusal('MARKING_MISSION_MARKED')
  throw new MarkingRefusal(borrower ? 'MISSION_LOCKED_BY_OTHERS' : 'MARKING_MISSION_NOT_PRESENT')
}
