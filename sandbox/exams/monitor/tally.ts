import type { Account } from '../../school/account'
import type { QuestionGroup } from '../exam_plan'
import type { Mission } from '../script'
import { answerCount, isStaff } from '../task_record'

/** What the machine has marked stays the work of the teacher for whom it was meant. */
export function ownerOf(mission: Mission): Account | undefined {
  return isAutomatic(mission) ? mission.assignee : (mission.marker ?? mission.assignee)
}

export function isAutomatic({ marker }: Mission): boolean {
  return marker !== undefined && isStaff(marker)
}

export function isDouble({ arbitrationLimit }: QuestionGroup): boolean {
  return arbitrationLimit !== undefined
}

/** The monitor's figures of some missions. Null: the figure has no meaning for them. */
export class Tally {
  private readonly missions: readonly Mission[]
  private readonly scope: 'question' | 'paper'

  /** Over the whole paper, a mission counts with each of its questions. */
  constructor(missions: readonly Mission[], scope: 'question' | 'paper' = 'question') {
    this.missions = missions
    this.scope = scope
  }

  /** What the teacher has done or has to do. */
  of(teacher: Account): Tally {
    const own = this.missions.filter(({ marker, assignee }) => (marker ?? assignee) === teacher)
    return new Tally(own, this.scope)
  }

  /** What the machine has done in the teacher's place. */
  automaticFor(teacher: Account): number {
    return this.where((mission) => isAutomatic(mission) && ownerOf(mission) === teacher)
  }

  get total(): number {
    return this.where(() => true)
  }

  get waiting(): number {
    return this.where(({ isWaiting }) => isWaiting)
  }

  get done(): number {
    return this.total - this.waiting
  }

  /** Scored by a teacher, so that a leader can look at it. */
  get scored(): number {
    return this.where((mission) => hasScore(mission) && !isAutomatic(mission))
  }

  get disputed(): number | null {
    if (!this.missions.some(({ script }) => isDouble(script.group))) return null
    return this.where(({ script }) => script.arbitration !== undefined)
  }

  get disputedRate(): number | null {
    const { disputed, done } = this
    return disputed === null ? null : Number((disputed / (done || 1)).toFixed(4))
  }

  get exceptions(): number | null {
    return this.missions.some(hasRule) ? this.where(isException) : null
  }

  /** Of the question at this place in the missions' group, or of the whole group. */
  scores(at?: number): number[] {
    return this.missions
      .filter(hasScore)
      .map(({ details, total }) => (at === undefined ? total : Number(details[at]?.marking?.total)))
  }

  private where(isMeant: (mission: Mission) => boolean): number {
    const found = this.missions.filter(isMeant)
    return this.scope === 'paper' ? answerCount(found) : found.length
  }
}

function hasScore({ isMarked, isReported }: Mission): boolean {
  return isMarked && !isReported
}

function hasRule({ script }: Mission): boolean {
  return script.group.exceptionDifference !== undefined
}

function isException(mission: Mission): boolean {
  const { arbitration, group } = mission.script
  if (!arbitration?.isMarked || !hasScore(mission)) return false
  return Math.abs(mission.total - arbitration.total) >= (group.exceptionDifference ?? Infinity)
}
