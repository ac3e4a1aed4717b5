import { makeAutoObservable } from 'mobx'
import type { QorId } from '../../json/qor_json'
import { readScore } from '../controls/scores/score_text'
import { kind, qorModel } from '../../json/qor_model'

interface MissionFields {
  missionDetailIds: readonly QorId[]
  assisted?: boolean
  hasMarked?: boolean
  score?: string
}

/** One student whose answers to the current question group are to be marked. */
export class MissionInfo {
  /** Its place among the teacher's missions. */
  index = 0
  /** One for each question of the group, in their order. The results are saved under them. */
  readonly missionDetailIds: readonly QorId[]
  /** Taken over from the remaining work of other teachers. */
  readonly assisted: boolean
  hasMarked: boolean
  /** The saved total. Empty: there is none. */
  score: string
  /** A saved result is shown that the teacher has not cleared to mark anew. */
  remarked: boolean

  constructor(fields: MissionFields) {
    this.missionDetailIds = fields.missionDetailIds
    this.assisted = fields.assisted ?? false
    this.hasMarked = fields.hasMarked ?? false
    this.score = fields.score ?? ''
    this.remarked = this.hasMarked
    makeAutoObservable(this, { missionDetailIds: false, assisted: false })
  }

  get isUnmarkedAssist(): boolean {
    return this.assisted && !this.hasMarked
  }

  hasSome(ids: readonly QorId[]): boolean {
    return this.missionDetailIds.some((id) => ids.includes(id))
  }

  setIndex(index: number): void {
    this.index = index
  }

  /** The server has accepted a result. */
  save(score: string): void {
    this.hasMarked = true
    this.score = score
  }

  /** The server has no result any more. */
  reopen(): void {
    this.hasMarked = false
    this.score = ''
    this.remarked = false
  }

  markAnew(): void {
    this.remarked = false
  }
}

export const readMission = kind.into(
  qorModel({
    missionDetailIds: kind.required(kind.whole(kind.id)),
    assisted: kind.flag,
    hasMarked: kind.required(kind.flag),
    score: readScore,
  }),
  (fields) => new MissionInfo(fields),
)
