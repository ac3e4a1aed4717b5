import type { QorId } from '../../../json/qor_json'
import { joinValues, splitValues } from '../../../marking/controls/scores/score_values'
import type {
  MarkingDirection,
  MarkingPicDirenction,
} from '../../../marking/models/marking_setting'

/**
 * How one user marks one question of a homework or, by student, one student. It never changes: an
 * edit is a copy, `{ ...setting, step }`.
 */
export interface HomeworkMarkingSetting {
  readonly appealDirection: MarkingDirection
  readonly autoSubmit: boolean
  /** Where the score box lies. Empty: it was never placed. */
  readonly locationX: string
  readonly locationY: string
  /** How several pictures of an answer are joined. */
  readonly picDirection: MarkingPicDirenction
  readonly step: string
  /** The scores that the teacher gives often, ascending: "0,1.5,3". */
  readonly pointsStr: string

  readonly userid: QorId
  readonly homeworkId: QorId
  /** -1 in a student's setting. */
  readonly questionSeq: number
  /** -1 in a question's setting. */
  readonly stuId: QorId

  // For classwork, which has a store of its own: the database keeps none of these.
  readonly scoreBoxTransparent: boolean
  readonly showAllCorrectButton: boolean
  readonly showAllWrongButton: boolean
}

/** Before the teacher has set anything. */
export const defaultHomeworkMarkingSetting: HomeworkMarkingSetting = {
  appealDirection: 'horizontal',
  autoSubmit: true,
  locationX: '',
  locationY: '',
  picDirection: 'vertical',
  step: '1',
  pointsStr: '',
  userid: 0,
  homeworkId: 0,
  questionSeq: -1,
  stuId: -1,
  scoreBoxTransparent: true,
  showAllCorrectButton: false,
  showAllWrongButton: false,
}

/** Common scores that the new step does not reach are dropped. */
export function withStep(setting: HomeworkMarkingSetting, step: number): HomeworkMarkingSetting {
  const reached = splitValues(setting.pointsStr).filter((point) => Number(point) % step === 0)
  return { ...setting, step: step.toFixed(1), pointsStr: joinValues(reached) }
}
