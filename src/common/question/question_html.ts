import DOMPurify from 'dompurify'
import type { Formula } from './formula_typesetter'
import { arrangeFigures, figureStyle } from './question_figures'
import { togetherStyle } from './keep_together'
import { findFormulas, formulaPlaceStyle, markFormulas } from './question_formulas'
import { putSmallTablesIntoText, smallTableStyle } from './small_tables'

/** For a document that holds nothing but a question. Typeset formulas bring more. */
export const questionStyle = formulaPlaceStyle + figureStyle + smallTableStyle + togetherStyle

/**
 * A question's HTML as the server has it, without scripts, and its formulas, which are still to be typeset.
 * The element belongs to an idle document: nothing in it loads or runs.
 */
export function readQuestion(html: string): { question: HTMLElement; formulas: Formula[] } {
  const question = DOMPurify.sanitize(markFormulas(html), {
    ADD_TAGS: ['semantics', 'annotation'],
    FORCE_BODY: true,
    RETURN_DOM: true,
  }) as HTMLElement
  putSmallTablesIntoText(question)
  arrangeFigures(question)
  return { question, formulas: findFormulas(question) }
}
