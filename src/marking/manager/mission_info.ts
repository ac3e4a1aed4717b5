import { makeAutoObservable } from 'mobx'
import type { QorId, QorJsonMap } from '../../json/qor_json'
import { qorNoNullValue, qorRequiredValue } from '../../json/qor_no_null_value'
import { readScore } from './score_text'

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

  static initWithAPI(map: QorJsonMap): MissionInfo {
    const ids = qorRequiredValue(map['missionDetailIds'], 'list')
    return new MissionInfo({
      missionDetailIds: ids.map((id) => qorRequiredValue(id, 'id')),
      assisted: qorNoNullValue(map['assisted'], 'flag'),
      hasMarked: qorRequiredValue(map['hasMarked'], 'flag'),
      score: readScore(map['score']),
    })
  }

  get isUnmarkedAssist(): boolean {
    return this.assisted && !this.hasMarked
  }

  setIndex(index: number): void {
    this.index = index
  }

  /** The server has accepted a result. */
  save(score: string): void {
    this.hasMarked = true
    this.score = score
  }

  markAnew(): void {
    this.remarked = false
  }
}
