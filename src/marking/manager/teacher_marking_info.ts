/*
 * Turns one entry of an answer's earlier markings into a read-only record, with the total and the
 * item scores as decimal text.
 */
import type { QorJsonMap } from '../../json/qor_json'
import { qorNoNullList, qorNoNullValue } from '../../json/qor_no_null_value'
import { readScore } from './score_text'

/** What an earlier marker gave the same answer. */
export class TeacherMarkingInfo {
  readonly teacherName: string
  /**
   * Empty when the server sent null or nothing, which is not the same as a given "0".
   */
  readonly score: string
  readonly itemScores: readonly string[]

  constructor(teacherName: string, score: string, itemScores: readonly string[]) {
    this.teacherName = teacherName
    this.score = score
    this.itemScores = itemScores
  }

  static initWithMap(map: QorJsonMap): TeacherMarkingInfo {
    const { teacherName, score, itemScores } = map
    return new TeacherMarkingInfo(
      qorNoNullValue(teacherName, 'text'),
      readScore(score),
      qorNoNullList(itemScores).map(readScore),
    )
  }
}
