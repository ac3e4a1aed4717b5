import type { Paper } from './paper'
import { composition } from './questions/composition_question'
import { letter, translation } from './questions/english_questions'
import { blanks, calculations, equation, roadWorks, straightLine } from './questions/math_questions'

/** A paper of several subjects, with every kind of question that teachers mark. */
export const firstPaper: Paper = {
  id: 'literacy',
  title: '初二年级第一学期综合素养测评',
  boxes: [
    blanks,
    [equation],
    [straightLine],
    calculations,
    [translation],
    [roadWorks],
    [letter],
    [composition],
  ],
}
