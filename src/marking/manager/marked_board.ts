import { MarkingUtils } from '../../common/media/marking_utils'
import { OssManager } from '../../common/upload/oss_manager'
import type { QorJsonMap } from '../../json/qor_json'
import type { ZVBoardController } from '../../whiteboard/zv_board_controller'
import { ZVClickInfo } from '../../whiteboard/zv_click_info'
import { ZVStrokeFile } from '../../whiteboard/zv_stroke_file'
import type { MarkingClickType } from './marking_setting'
import { isSameScore, sumScores } from './score_text'
import { joinImageUrls, splitImageUrls, type StuQuestionInfo } from './stu_question_info'

/**
 * The board with one student's answer. When it could not load what an earlier marking left there,
 * that must not be lost with the next result.
 */
export type MarkedBoard = Pick<ZVBoardController, 'loadState' | 'images'>

/** The address of the strokes, stored if need be. Empty: there are none. Undefined: it has failed. */
export async function uploadDraw(
  board: MarkedBoard,
  answer: StuQuestionInfo,
): Promise<string | undefined> {
  const isLost = board.loadState === 'failed'
  const file = isLost ? answer.strokeFile : strokeFileOf(board, answer)
  if (file === '') return isLost ? answer.tchMarkingDataUrl : ''
  const urls = await OssManager.uploadFiles_v2({
    files: [new TextEncoder().encode(file)],
    ossPrefixType: 'EXAM_CENTER',
    resourceType: 'JSON',
    suffix: 'json',
  })
  return urls && joinImageUrls(urls)
}

/** The teacher looks at another answer, and may come back to this one. */
export function keepBoard(board: MarkedBoard, answer: StuQuestionInfo): void {
  if (board.loadState !== 'ready') return
  answer.keepBoard(strokeFileOf(board, answer), ZVClickInfo.write(answer.clickInfo, board.images))
}

/** Empty: there are no strokes. */
function strokeFileOf({ images }: MarkedBoard, { stuAnswerImgUrl }: StuQuestionInfo): string {
  const scans = splitImageUrls(stuAnswerImgUrl).map((url) => {
    const { w, h } = MarkingUtils.extractDimensions(url)
    return { url, width: w, height: h }
  })
  return ZVStrokeFile.write(images, scans, 'fraction') ?? ''
}

/** The click marks to store with the answer. They must add up to its score. */
export function clickInfoOf(
  { loadState, images }: MarkedBoard,
  answer: StuQuestionInfo,
  clickType: MarkingClickType,
): { clickInfo?: QorJsonMap } | 'wrong' {
  const { clickInfo: earlier, questionScore, totalScore } = answer
  const clickInfo = loadState === 'failed' ? earlier : ZVClickInfo.write(earlier, images)
  const marks = ZVClickInfo.texts(clickInfo)
  if (marks.length === 0) return {}
  const score = sumScores(clickType === 'sub' ? [questionScore, ...marks] : marks)
  return isSameScore(score, totalScore) ? { clickInfo } : 'wrong'
}
