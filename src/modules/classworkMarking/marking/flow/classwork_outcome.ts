/** What has happened. The screen's coordinator knows what comes after each. */
export type ClassworkEvent =
  /** By question another group is the current one, by student another student. */
  | 'workChosen'
  /** By question: another student of the same group. */
  | 'taskChosen'
  /** By student: another group of the same student. */
  | 'groupChosen'
  | 'answersCame'
  /** The last item has a score to which nothing can be added. */
  | 'scoresComplete'
  | 'submitWanted'
  /** The server has the results of the current group. */
  | 'saved'
  /** The last student of the list is saved. */
  | 'tasksDone'
  /** The student's last group is saved. */
  | 'studentDone'
  | 'leaveWanted'

/** Undefined: there is nothing more to do. */
export type ClassworkOutcome = ClassworkEvent | undefined
