import { belongsToOthers, isNotPresent } from '../../../marking/flow/marking_outcome'
import type { QorFailure } from '../../../net/ask'

/** What has happened. The screen's coordinator knows what comes after each. */
export type HomeworkMarkingEvent =
  /**
   * The current question or, by student, the current student is another one, or its missions are no
   * longer true.
   */
  | 'workChosen'
  | 'missionChosen'
  /** The server is to hand out the next answer of the teacher's own. */
  | 'newWorkWanted'
  | 'answerCame'
  | 'scoreComplete'
  | 'submitWanted'
  /** The server has the result of the current mission. */
  | 'saved'
  /** The quota is done, and colleagues may be helped. */
  | 'helpWanted'
  /** Nothing is left to do for the question, or for the student. */
  | 'workDone'
  | 'stayWanted'
  | 'nextQuestionWanted'
  /** The quota was done before the question was chosen. */
  | 'quotaDone'
  | 'nothingWaits'
  | 'leaveWanted'

/** How a step has ended: with an event, with a load that failed, or with nothing more to do. */
export type HomeworkMarkingOutcome = HomeworkMarkingEvent | QorFailure | undefined

/** A colleague has the answer, or has given it back to its student. */
export function isGone(failure: QorFailure): boolean {
  return belongsToOthers(failure) || isNotPresent(failure)
}
