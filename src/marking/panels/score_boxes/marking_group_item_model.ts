import type { QuestionIndexPath } from '../../manager/question_manager'
import type { MarkingScoreBox } from '../../controls/boxes/marking_score_boxes'
import type { StuQuestionRecord } from '../../models/stu_question_info'

/** The score box of one scoring item of the answer on the board. */
export interface MarkingGroupItemModel extends MarkingScoreBox {
  readonly path: QuestionIndexPath
}

const namedItemTypes = ['FILLBLANK', 'FILLBANK', 'TEXT_COMPLETION']

/** The blanks of one question have names of their own. */
export function resolveMarkingItemShowName(
  questionTypeCode: string,
  answer: Pick<StuQuestionRecord, 'seqName' | 'itemShowNames' | 'totalSequence'>,
  itemIndex: number,
): string {
  const { itemShowNames, seqName, totalSequence } = answer
  const isNamed = namedItemTypes.includes(questionTypeCode) && itemShowNames.length > 1
  return (isNamed && itemShowNames[itemIndex]) || seqName || String(totalSequence)
}
