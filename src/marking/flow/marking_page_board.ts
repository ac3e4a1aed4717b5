import type { ZVBoardController } from '../../whiteboard/zv_board_controller'
import { keepBoard, strokeUpload } from '../manager/marked_board'
import type { MissionAnswers } from '../manager/mission_answers'
import type { QuestionManager } from '../manager/question_manager'
import type { StuQuestionInfo } from '../models/stu_question_info'

interface Needs {
  questions: QuestionManager
  answers: MissionAnswers
  board: ZVBoardController
}

/** Which answer lies on the board. */
export class MarkingPageBoard {
  private answerOnBoard: StuQuestionInfo | undefined = undefined
  private readonly needs: Needs

  constructor(needs: Needs) {
    this.needs = needs
  }

  open(signal: AbortSignal): void {
    const { board } = this.needs
    board.open(signal)
    strokeUpload.watch(board, signal)
  }

  /** Puts the student's pictures on the board, with what an earlier marking has left on them. */
  updateWhiteBoardData(): void {
    const { questions, answers, board } = this.needs
    const [answer] = answers.currentStuQuestionInfos
    const setting = questions.getCurrentSetting()
    if (questions.isBatchMode() || !answer || !setting) return
    board.setAppendType(setting.picDirenction)
    const { traceUrl, clickInfo, replacementMarkingMissionDetailId } = answer
    // nothing was ever drawn on pictures that have taken the place of others
    const traces = replacementMarkingMissionDetailId ? {} : { traceUrl, clickInfo }
    const urls = answer.boardImageUrls(questions.paperType)
    board.changeImageData(urls, traces)
    this.answerOnBoard = answer
  }

  /** Another answer is wanted. What was drawn on this one waits for the teacher to come back. */
  keepBoard(): void {
    if (this.answerOnBoard) keepBoard(this.needs.board, this.answerOnBoard)
  }

  /** Nothing of the former question stays while the next one loads. */
  clearWhiteBoard(): void {
    const { board } = this.needs
    this.keepBoard()
    this.answerOnBoard = undefined
    board.clickText = ''
    board.changeImageData([])
    board.initScaleAndTranslate()
  }
}
