import { analysisPage } from '../analysis/analysis_page'
import { recommendPage } from '../analysis/recommend_page'
import { questionPage } from '../homework/correcting/question_page'
import { trialPage } from './trial_page'
import type { WebPage } from './web_page'

/** A new page adds itself here. */
const pages: WebPage[] = [trialPage, analysisPage, recommendPage, questionPage]

/** A type without a page of its own shows what it was given. */
export function webPageOf(type: string): WebPage {
  return pages.find(({ types }) => types.includes(type)) ?? trialPage
}
