/*
 * Saves the marking of one answer. The strokes on the board are uploaded while turns in doubt are
 * checked against the server, and both must succeed before the record goes out through the
 * requests. The answer is told of the save only once the server has confirmed it. The stroke file
 * is built from the pictures on the board together with the sizes of the student's own pictures.
 */
import { GetImageSize, type QorImageSize } from '../../../common/media/get_image_size'
import { refusal } from '../../../marking/manager/marking_activity'
import { done, type QorAnswer } from '../../../net/ask'
import type { ZVBoardController } from '../../../whiteboard/zv_board_controller'
import { ZVStrokeFile } from '../../../whiteboard/zv_stroke_file'
import { ZVStrokeUpload } from '../../../whiteboard/zv_stroke_upload'
import {
  type HomeworkMarkingStuQuestionInfoModel as Answer,
  imageUrlsOf,
} from '../models/homework_marking_stu_question_info_model'
import type { HomeworkMarkingRequests } from './homework_marking_requests'

/**
 * Only these parts of the board are needed, so a plain object with them will do.
 */
type Board = Pick<ZVBoardController, 'strokeState' | 'images' | 'hasInk'>

export const strokeUpload = new ZVStrokeUpload('HOMEWORK_CENTER')

/** Sends what the teacher gave the answer on the board. */
export class HomeworkSubmission {
  private readonly requests: HomeworkMarkingRequests
  private readonly board: Board

  constructor(requests: HomeworkMarkingRequests, board: Board) {
    this.requests = requests
    this.board = board
  }

  /** After a failure the answer still has all that it was given. */
  async submitMarkingInfo(answer: Answer): Promise<QorAnswer> {
    const [markingDataUrl, turns] = await Promise.all([
      this.uploadDraw(answer),
      this.settleTurns(answer),
    ])
    // If both steps fail, the upload's failure is the one reported.
    if (markingDataUrl === undefined) return refusal('上传失败,请稍后再试')
    if (turns.status !== 'done') return turns
    // Read only now, since `settleTurns` may have changed the turns. If nothing is to be sent, the
    // spread below leaves the key out.
    const rotates = answer.turns.send(answer.imageUrls.length)
    const reply = await this.requests.save(
      {
        missionDetailId: answer.record.id,
        markingDataUrl,
        ...answer.result,
        ...(rotates && { rotates }),
      },
      answer.replacementMarkingMissionDetailId,
    )
    if (reply.status === 'done') answer.saved(markingDataUrl)
    return reply
  }

  /** The file tells the sizes of the student's own pictures, also when marked ones are shown. */
  private async uploadDraw(answer: Answer): Promise<string | undefined> {
    const { board } = this
    // With marked pictures on the board, its images have the sizes of those, so the student's own
    // are measured. Without ink that loading is spared.
    const sizes =
      board.hasInk && answer.tchMarkingImgUrls.length > 0
        ? await Promise.all(answer.stuAnswerImgUrls.map((url) => GetImageSize.getImageSize(url)))
        : board.images
    return strokeUpload.uploadDraw(board, answer, strokeFileOf(board, answer, sizes))
  }

  /** Pictures of another answer are taken over anew by every save, and leave no doubt. */
  private async settleTurns(answer: Answer): Promise<QorAnswer> {
    // Without a replacement the default is the record's own id, so the second test fails and only
    // the doubt decides. With record 7 and replacement 9, it returns at once.
    const { record, turns, replacementMarkingMissionDetailId = record.id } = answer
    if (!turns.isInDoubt || replacementMarkingMissionDetailId !== record.id) return done(undefined)
    const reply = await this.requests.answers(answer.place)
    if (reply.status !== 'done') return reply
    const [stored] = reply.value
    if (!stored) return refusal('')
    turns.settle(imageUrlsOf(stored))
    return done(undefined)
  }
}

/** Empty: there are no strokes. */
export function strokeFileOf(
  { images }: Board,
  answer: Answer,
  sizes: readonly (QorImageSize | undefined)[] = images,
): string {
  // Sizes are matched by position, so they must be in the order of the student's pictures. With
  // three pictures and two sizes, the third is written as 0 by 0.
  const scans = answer.stuAnswerImgUrls.map((url, index) => {
    const { width = 0, height = 0 } = sizes[index] ?? {}
    return { url, width, height }
  })
  return ZVStrokeFile.write(images, scans, 'whole') ?? ''
}
