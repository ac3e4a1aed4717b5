import type { Account } from '../school/account'
import { sum } from '../school/sum'
import type { Sheets } from '../sheets/sheets'
import type { Marking } from './mission'
import type { Mission, MissionDetail } from './script'

interface Manner {
  /** By how much this teacher thinks otherwise than a careful one. */
  difference?: number
  /** The scores were clicked together on the picture. */
  clicks?: boolean
}

const perAnswer = 25_000
/** Longer than all work on one exam took. */
const longAgo = 12 * 3600_000

/** Plays the teachers who marked before the school opened. */
export class EarlierWork {
  private readonly sheets: Sheets
  private readonly begin: number
  private marked = 0

  constructor(sheets: Sheets, begin: number) {
    this.sheets = sheets
    this.begin = Math.min(begin, Date.now() - longAgo)
  }

  mark(mission: Mission, by: Account | undefined, manner: Manner = {}): void {
    if (!by) return
    this.timeOf(mission)
    const markings = new Map<MissionDetail, Marking>()
    for (const detail of mission.details) {
      // some clients write a whole number with its fraction
      const isLong = this.marked % 3 === 0
      markings.set(detail, new EarlierMarking(this.sheets, detail, manner, isLong))
    }
    mission.script.save(mission, by, markings)
  }

  report(mission: Mission, by: Account | undefined, label: number, comment = ''): void {
    if (!by) return
    this.timeOf(mission)
    mission.script.report(mission, by, label, comment)
  }

  private timeOf(mission: Mission): void {
    this.marked++
    mission.markedAt = this.begin + this.marked * perAnswer
  }
}

/** Works its scores out when somebody looks: a school has thousands of them. */
class EarlierMarking implements Marking {
  readonly markingDataUrl = ''
  readonly earlier: 'strokes' | 'clicks'
  private readonly sheets: Sheets
  private readonly detail: MissionDetail
  private readonly difference: number
  private readonly isLong: boolean

  constructor(
    sheets: Sheets,
    detail: MissionDetail,
    { difference = 0, clicks = false }: Manner,
    isLong: boolean,
  ) {
    this.sheets = sheets
    this.detail = detail
    this.difference = difference
    this.earlier = clicks ? 'clicks' : 'strokes'
    this.isLong = isLong
  }

  get itemScores(): number[] {
    const { answer, mission } = this.detail
    const { onSheet } = answer.question
    const { scores } = this.sheets.answer(mission.script.student, onSheet)
    return this.difference > 0 ? moved(scores, onSheet.itemScores, this.difference) : scores
  }

  get total(): string | number {
    const total = sum(this.itemScores)
    return this.isLong ? total.toFixed(1) : total
  }
}

/** Lower scores, or higher ones where there is too little to take. */
function moved(scores: number[], full: readonly number[], difference: number): number[] {
  const isLower = sum(scores) >= difference
  let rest = difference
  const changed = scores.toReversed().map((score, at) => {
    const room = isLower ? score : (full.at(-1 - at) ?? 0) - score
    const part = Math.min(room, rest)
    rest -= part
    return isLower ? score - part : score + part
  })
  return changed.toReversed()
}
