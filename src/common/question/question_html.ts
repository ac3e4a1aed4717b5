import DOMPurify from 'dompurify'
import type { Formula } from './formula_typesetter'
import { arrangeFigures, figureStyle } from './question_figures'
import { drawBlanks, markBlanks } from './question_blanks'
import { togetherStyle } from './keep_together'
import { findFormulas, formulaPlaceStyle, markFormulas } from './question_formulas'
import { findStoredFormulas } from './stored_formulas'
import { readTableFormulas, tableFormulaStyle } from './table_formulas'

/** For a document that holds nothing but a question. Typeset formulas bring more. */
export const questionStyle = formulaPlaceStyle + figureStyle + tableFormulaStyle + togetherStyle

/**
 * A question's HTML as the server has it, without scripts, and its formulas, which are still to be typeset.
 * The element belongs to an idle document: nothing in it loads or runs.
 */
export function readQuestion(html: string): { question: HTMLElement; formulas: Formula[] } {
  const marked = markFormulas(markBlanks(html))
  const { body } = new DOMParser().parseFromString(`<body>${marked}`, 'text/html')
  findStoredFormulas(body)
  const question = DOMPurify.sanitize(body, {
    ADD_TAGS: ['semantics', 'annotation'],
    RETURN_DOM: true,
  }) as HTMLElement
  drawBlanks(question)
  readTableFormulas(question)
  arrangeFigures(question)
  return { question, formulas: findFormulas(question) }
}
