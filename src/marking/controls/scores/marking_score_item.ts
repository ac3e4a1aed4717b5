/** The scoring item under work, as keypad and columns need it. Scores are decimal texts. */
export interface MarkingScoreItem {
  /** Absent: a question without points, which is right, half right or wrong. */
  readonly fullScore: string | undefined
  /** Empty: not scored yet. */
  readonly score: string
  readonly step: string
  /** The only scores that may be given. */
  readonly appointScores?: readonly string[]
  /** A complete score needs no confirming. */
  readonly autoSubmit?: boolean
  /** A digit goes on with the score that is there, instead of taking its place. */
  readonly appendsDigits?: boolean
  /** The scores that the teacher gives often, joined with ",". */
  readonly pointsStr?: string
  /** What the columns offer in place of scores: click values ("+1"), or nothing. */
  readonly values?: readonly string[] | undefined
}

/** While no answer is on the screen. */
export const noScoreItem: MarkingScoreItem = { fullScore: '', score: '', step: '0.5' }
