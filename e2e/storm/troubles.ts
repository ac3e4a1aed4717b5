import type { SandboxControl } from '../../sandbox/control_client'
import type { Ledger, StoredAnswer } from './ledger'

/** What a driver says of the answers that others take, or that never load. */
export interface TroublesOf {
  /** Colleagues share the work, and may be first. */
  hasColleagues?: boolean
  /** The path that loads an answer by its id. It is refused for some of them. */
  answerPath?: string
}

/** So many answers lie between two troubles, and before the one that it meets: it is not loaded yet. */
const distance = 4

/** What befalls single answers, one kind after the other. */
export class Troubles {
  private readonly school: SandboxControl
  private readonly ledger: Ledger
  private readonly kinds: ((answers: readonly StoredAnswer[]) => Promise<void>)[]
  private next = distance

  constructor(school: SandboxControl, ledger: Ledger, of: TroublesOf) {
    this.school = school
    this.ledger = ledger
    const { hasColleagues, answerPath } = of
    this.kinds = [(answers) => this.losePicture(answers)]
    if (hasColleagues) this.kinds.push(() => this.overtake())
    if (answerPath) this.kinds.push((answers) => this.refuse(answerPath, answers))
  }

  /** `finished`: how many answers the teacher has marked. `answers`: all of this work. */
  async come(finished: number, answers: () => Promise<readonly StoredAnswer[]>): Promise<void> {
    if (finished < this.next) return
    this.next = finished + distance
    const [kind] = this.kinds.splice(0, 1)
    if (!kind) return
    this.kinds.push(kind)
    await kind(await answers())
  }

  private async losePicture(answers: readonly StoredAnswer[]): Promise<void> {
    const answer = this.coming(answers)
    if (!answer) return
    // what it gets, it gets unseen
    this.ledger.of(answer.picture).isBlurred = true
    await this.school.loseFile(answer.picture)
  }

  private async refuse(path: string, answers: readonly StoredAnswer[]): Promise<void> {
    const answer = this.coming(answers)
    const refusal = { code: 'FAILURE', msg: '作答数据异常' }
    if (answer) await this.school.refuse(path, refusal, { every: true, of: answer.id })
  }

  private async overtake(): Promise<void> {
    await this.school.overtake('teacher', { by: 'md_j02_math_1', count: 1 })
  }

  /** The teacher goes through them in this order. */
  private coming(answers: readonly StoredAnswer[]): StoredAnswer | undefined {
    const isKnown = ({ scores, picture }: StoredAnswer) =>
      scores !== undefined || !this.ledger.isFresh(picture)
    const left = answers.slice(answers.findLastIndex(isKnown) + 1)
    // nothing would lead on from the last ones
    return left.length > 2 * distance ? left[distance] : undefined
  }
}
