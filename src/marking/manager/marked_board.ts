import { MarkingUtils } from '../../common/marking_utils'
import { OssManager } from '../../common/oss_manager'
import type { QorJsonMap } from '../../common/qor_json'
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
  { loadState, images }: MarkedBoard,
  answer: StuQuestionInfo,
): Promise<string | undefined> {
  if (loadState === 'failed') return answer.tchMarkingDataUrl
  const scans = splitImageUrls(answer.stuAnswerImgUrl).map((url) => {
    const { w, h } = MarkingUtils.extractDimensions(url)
    return { url, width: w, height: h }
  })
  const file = ZVStrokeFile.write(images, scans, 'fraction')
  if (file === undefined) return ''
  const urls = await OssManager.uploadFiles_v2({
    files: [new TextEncoder().encode(file)],
    ossPrefixType: 'EXAM_CENTER',
    resourceType: 'JSON',
    suffix: 'json',
  })
  return urls && joinImageUrls(urls)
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
