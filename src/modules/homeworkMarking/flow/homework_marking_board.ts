import { ZVClickGap } from '../../../kit/buttons/zv_click_gap'
import { ZVToast } from '../../../kit/feedback/zv_toast'
import type { ZVBoardController } from '../../../whiteboard/zv_board_controller'
import { traceUrlOf } from '../../../whiteboard/zv_stroke_upload'
import type { HomeworkMarkingMissionManager } from '../manager/homework_marking_mission_manager'
import type { HomeworkMarkingQuestionManager } from '../manager/homework_marking_question_manager'
import { strokeFileOf, strokeUpload } from '../manager/homework_submission'

const rotateGap = 400

interface Needs {
  questions: HomeworkMarkingQuestionManager
  missions: HomeworkMarkingMissionManager
  board: ZVBoardController
}

/** Which answer lies on the board, and which way up. */
export class HomeworkMarkingBoard {
  private readonly turns = new ZVClickGap()
  private readonly needs: Needs

  constructor(needs: Needs) {
    this.needs = needs
  }

  open(signal: AbortSignal): void {
    const { board } = this.needs
    board.open(signal)
    strokeUpload.watch(board, signal)
  }

  /** Puts the student's pictures on the board, with the strokes that the answer has. */
  updateWhiteBoardData(): void {
    const { missions, board } = this.needs
    const { answer } = missions
    this.applyJoining()
    board.changeImageData(answer?.imageUrls ?? [], { traceUrl: answer && traceUrlOf(answer) })
  }

  applyJoining(): void {
    const setting = this.needs.questions.getCurrentSetting()
    if (setting) this.needs.board.setAppendType(setting.picDirection)
  }

  /** With the strokes that lie there. Those that were drawn and taken back leave no change. */
  get isAnswerChanged(): boolean {
    const { missions, board } = this.needs
    const { answer } = missions
    if (!answer || !board.hasNewStrokes) return answer?.isChanged === true
    return answer.isChangedWith(strokeFileOf(board, answer))
  }

  /** Another answer is wanted. What was drawn on this one waits for the teacher to come back. */
  putAway(): void {
    const { missions, board } = this.needs
    if (board.hasNewStrokes) missions.answer?.keepStrokes(strokeFileOf(board, missions.answer))
    missions.show(undefined)
    board.changeImageData([])
  }

  /** The strokes are turned too, for which they have to be there. */
  rotateSelectedPics(indexes: readonly number[], clockwise: boolean): void {
    const { missions, board } = this.needs
    const { answer, activity } = missions
    const hasStrokes = board.loadState === 'ready'
    if (!answer || activity.status !== 'none') return
    if (traceUrlOf(answer) && !hasStrokes) {
      ZVToast.show('批注未加载，暂不能旋转')
      return
    }
    if (!this.turns.accepts(rotateGap)) return
    board.endStroke()
    for (const index of indexes) board.images[index]?.turnStrokes(clockwise)
    answer.rotate(indexes, clockwise ? 90 : 270)
    if (hasStrokes) answer.keepStrokes(strokeFileOf(board, answer))
    this.updateWhiteBoardData()
  }
}
