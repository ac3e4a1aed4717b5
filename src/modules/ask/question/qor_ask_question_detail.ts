import { QorCommonDefine } from '../../../common/qor_common_define'
import { kind, qorModel, type QorRead } from '../../../json/qor_model'

const { text } = kind

/** A question of a paper. Its texts are HTML. */
export const QorAskQuestionDetail = qorModel({
  questionContent: text,
  /** The options of each sub-question. */
  questionAnswerItems: kind.whole(kind.whole(text)),
  /** The stem of each sub-question. */
  subContents: kind.whole(text),
})
export type QorAskQuestionDetail = QorRead<typeof QorAskQuestionDetail>

/** The question with its sub-questions and their options. Empty when it has no text of its own. */
export function questionHtml(detail: QorAskQuestionDetail): string {
  const { questionContent, questionAnswerItems, subContents } = detail
  if (questionContent === '') return ''
  const subQuestions = questionAnswerItems.map((options, at) => {
    const number = questionAnswerItems.length > 1 ? `${at + 1}.` : ''
    const stem = unwrapped(unwrapped(subContents[at] ?? '', 'div'), 'p')
    return `<p>${number}${stem}</p>${options.map(optionHtml).join('')}`
  })
  return questionContent + subQuestions.join('')
}

/** An empty one keeps its letter from the others. */
function optionHtml(option: string, at: number): string {
  return option && `<p> ${QorCommonDefine.character[at] ?? ''}.${unwrapped(option, 'p')} </p>`
}

/** So that a number or a letter stands on the first line of the text. */
function unwrapped(html: string, tag: 'p' | 'div'): string {
  const opening = new RegExp(`^\\s*<${tag}(\\s[^>]*)?>`)
  if (!opening.test(html)) return html
  return html.replace(opening, '').replace(new RegExp(`</${tag}>\\s*$`), '')
}
