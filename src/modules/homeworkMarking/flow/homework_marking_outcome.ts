import type { QorFailure } from '../../../net/ask'

/** What has happened. The screen's coordinator knows what comes after each. */
export type HomeworkMarkingEvent =
  /**
   * The current question or, by student, the current student is another one, or its missions are no
   * longer true.
   */
  | 'workChosen'
  | 'missionChosen'
  /** The answer on the screen is no longer this teacher's. */
  | 'workGone'
  /** The server is to hand out the next answer of the teacher's own. */
  | 'newWorkWanted'
  | 'answerCame'
  | 'scoreComplete'
  | 'submitWanted'
  /** The server has the result of the current mission. */
  | 'saved'
  /** The last of the known missions is saved. */
  | 'missionsDone'
  /** The quota is done, and colleagues may be helped. */
  | 'helpWanted'
  /** Nothing is left to do for the question, or for the student. */
  | 'workDone'
  /** The same of every student. */
  | 'studentsDone'
  /** The answer that can't be marked now is the only one to be had. */
  | 'workBarred'
  | 'stayWanted'
  | 'nextQuestionWanted'
  /** The quota was done before the question was chosen. */
  | 'quotaDone'
  | 'nothingWaits'
  | 'leaveWanted'

/** How a step has ended: with an event, with a load that failed, or with nothing more to do. */
export type HomeworkMarkingOutcome = HomeworkMarkingEvent | QorFailure | undefined
