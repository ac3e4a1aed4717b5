import type { QuestionIndexPath } from '../../manager/question_manager'
import type { StuQuestionInfo } from '../../manager/stu_question_info'

/** One scoring item of the answer on the board, and where its score box lies. */
export interface MarkingGroupItemModel {
  readonly path: QuestionIndexPath
  readonly showName: string
  /** The full score. */
  readonly questionScore: string
  readonly x: number
  readonly y: number
}

const namedItemTypes = ['FILLBLANK', 'FILLBANK', 'TEXT_COMPLETION']

/** The blanks of one question have names of their own. */
export function resolveMarkingItemShowName(
  answer: Pick<StuQuestionInfo, 'questionTypeCode' | 'seqName' | 'itemShowNames' | 'totalSequence'>,
  itemIndex: number,
): string {
  const { questionTypeCode, itemShowNames, seqName, totalSequence } = answer
  const isNamed = namedItemTypes.includes(questionTypeCode) && itemShowNames.length > 1
  return (isNamed && itemShowNames[itemIndex]) || seqName || String(totalSequence)
}
