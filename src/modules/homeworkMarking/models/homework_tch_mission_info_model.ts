import type { QorId } from '../../../json/qor_json'

/** One answer to mark. */
export interface HomeworkTchMissionInfoModel {
  /** Its answer is read under these. */
  readonly missionDetailIds: readonly QorId[]
  /** Empty under a quota and among problem papers. */
  readonly stuName: string
  hasMarked: boolean
  /** The saved points, or the verdict. */
  score: string
}

export function missionOf(id: QorId, hasMarked: boolean, score = ''): HomeworkTchMissionInfoModel {
  return { missionDetailIds: [id], stuName: '', hasMarked, score }
}
