/*
 * Field shapes shared by several groups of homework endpoints: one marked answer, the key of a
 * module and the key of a question.
 */
import { id, int, list, map, optional, text, type Kind } from '../../server/kinds'

/** Points travel as texts, verdicts as numbers. */
const score: Kind<string | number> = {
  ...text,
  // Only a number takes the int path; '3.5' is read as text.
  read: (value, key) => (typeof value === 'number' ? int : text).read(value, key),
}

export const markingEntry = map({
  missionDetailId: id,
  markingDataUrl: text,
  correctFlag: int,
  stuScore: score,
  itemScores: list(score),
  rotates: optional(list(int)),
})

export const ofModule = { homeworkId: id, studentHomeworkType: optional(text) }
export const ofQuestion = { homeworkId: id, questionSeq: int }
