import { sumScores } from '../../common/format/exact_numbers'
import { MarkingUtils } from '../../common/media/marking_utils'
import type { QorJsonMap } from '../../json/qor_json'
import type { ZVBoardController } from '../../whiteboard/zv_board_controller'
import { ZVClickInfo } from '../../whiteboard/zv_click_info'
import { ZVStrokeFile } from '../../whiteboard/zv_stroke_file'
import { ZVStrokeUpload } from '../../whiteboard/zv_stroke_upload'
import type { MarkingClickType } from '../models/marking_setting'
import { isSameScore } from '../controls/scores/score_text'
import { splitImageUrls, type StuQuestionInfo } from '../models/stu_question_info'

/** The board with one student's answer. */
export type MarkedBoard = Pick<
  ZVBoardController,
  'pictureState' | 'strokeState' | 'hasNewStrokes' | 'images'
>

export const strokeUpload = new ZVStrokeUpload('EXAM_CENTER')

/** The address of the strokes, stored if need be. Empty: there are none. Undefined: it has failed. */
export function uploadDraw(
  board: MarkedBoard,
  answer: StuQuestionInfo,
): Promise<string | undefined> {
  return strokeUpload.uploadDraw(board, answer, strokeFileOf(board, answer))
}

/** The same of an answer that is not on the board. */
export function uploadKeptStrokes(answer: StuQuestionInfo): Promise<string | undefined> {
  return strokeUpload.uploadDraw({ strokeState: 'failed' }, answer, '')
}

/** The teacher looks at another answer, and may come back to this one. */
export function keepBoard(board: MarkedBoard, answer: StuQuestionInfo): void {
  if (board.pictureState !== 'shown') return
  if (board.hasNewStrokes) answer.keepStrokes(strokeFileOf(board, answer))
  answer.keepClicks(ZVClickInfo.write(answer.clickInfo, board.images))
}

/** The teacher gave the answer something that was not submitted, and it lies on this board. */
export function isChangedOn(board: MarkedBoard, answer: StuQuestionInfo): boolean {
  if (!board.hasNewStrokes) return answer.isChanged
  const strokeFile = strokeFileOf(board, answer)
  // those of a saved result were all taken back
  return answer.isChangedWith(strokeFile) || (strokeFile === '' && !answer.isOpen)
}

/** Empty: there are no strokes. */
function strokeFileOf({ images }: MarkedBoard, { record }: StuQuestionInfo): string {
  const scans = splitImageUrls(record.stuAnswerImgUrl).map((url) => {
    const { w, h } = MarkingUtils.extractDimensions(url)
    return { url, width: w, height: h }
  })
  return ZVStrokeFile.write(images, scans, 'fraction') ?? ''
}

/**
 * The click marks to store with the answer. They must add up to its score, which goes alone where
 * the server's document has no sections for them.
 */
export function clickInfoOf(
  { images }: MarkedBoard,
  answer: StuQuestionInfo,
  clickType: MarkingClickType,
): { clickInfo?: QorJsonMap } | 'wrong' {
  const { record, totalScore } = answer
  const marks = images.flatMap(({ clickTraces }) => clickTraces.map(({ text }) => text))
  if (marks.length === 0) return {}
  const score = sumScores(clickType === 'sub' ? [record.questionScore, ...marks] : marks)
  if (!isSameScore(score, totalScore)) return 'wrong'
  if (!ZVClickInfo.hasSections(record.clickInfo)) return {}
  return { clickInfo: ZVClickInfo.write(answer.clickInfo, images) }
}
