/** What has happened. The screen's coordinator knows what comes after each. */
export type ClassworkEvent =
  /** By question another group is the current one, by student another student. */
  | 'workChosen'
  /** The same, after a question: the place from which it begins stands in `place.coming`. */
  | 'workOffered'
  /** By question: another student of the same group, whom the teacher has chosen. */
  | 'taskChosen'
  /** By question: the student whose turn it is. */
  | 'taskOffered'
  /** After a submit: the next student, or by student the next group, stands in `place.coming`. */
  | 'nextOffered'
  /** By student: another group of the same student. */
  | 'groupChosen'
  | 'answersCame'
  /** By question: this student can't be marked with the whole group. */
  | 'answersMissing'
  /** The last item has a score to which nothing can be added. */
  | 'scoresComplete'
  | 'submitWanted'
  /** The server has the results of the current group. */
  | 'saved'
  /** The same, where it had results before. */
  | 'corrected'
  /** The student on the screen is left as is. */
  | 'passWanted'
  /** The last student of the list is saved. */
  | 'tasksDone'
  /** Nobody is left who can be marked in the current group. */
  | 'questionDone'
  /** The student's last group is saved. */
  | 'studentDone'
  | 'leaveWanted'

/** Undefined: there is nothing more to do. */
export type ClassworkOutcome = ClassworkEvent | undefined
