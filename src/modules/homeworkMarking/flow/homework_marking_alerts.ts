/*
 * Words the questions put to a teacher on a homework's screen, while the inherited methods do the
 * asking. The texts depend on the marking mode and on the questions' manager, both read at the
 * moment of asking.
 */
import { MarkingAlerts } from '../../../marking/flow/marking_alerts'
import type { HomeworkMarkingQuestionManager } from '../manager/homework_marking_question_manager'
import type { HomeworkMarkingOutcome } from './homework_marking_outcome'

const finished = {
  byQuestion: '您本题任务量已完成',
  byPerson: '练习已批改完成',
  unified: '您本题任务量已完成',
  exception: '本题问题卷已处理完成',
}

/** What the screen of a homework asks the teacher. */
export class HomeworkMarkingAlerts extends MarkingAlerts {
  private readonly questions: HomeworkMarkingQuestionManager

  constructor(questions: HomeworkMarkingQuestionManager) {
    super()
    this.questions = questions
  }

  /** Whoever takes neither way stays. */
  async notAllowAssistAlert(): Promise<HomeworkMarkingOutcome> {
    const { markingMode } = this.questions.work
    // Only `exception` mode names its own label for the way back.
    const back = markingMode === 'exception' ? '返回' : undefined
    return (await this.askWayOn(finished[markingMode], back)) ?? 'stayWanted'
  }

  /** "重批" */
  showResetMarkAlert(): Promise<boolean> {
    return this.askToClear('确定清空当前学生此题的所有批改痕迹并重新批改')
  }

  protected get hasNextQuestion(): boolean {
    // By person there is no next question to offer, even if the manager knows one.
    return !this.questions.isByPerson && this.questions.nextQuestion !== undefined
  }
}
