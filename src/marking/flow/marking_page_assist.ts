import { ZVToast } from '../../kit/feedback/zv_toast'
import type { MissionManager } from '../manager/mission_manager'
import type { QuestionManager } from '../manager/question_manager'
import {
  endsWork,
  failureOf,
  isNotPresent,
  type MarkingOutcome,
  showFailure,
} from './marking_outcome'
import type { MarkingPageAlerts } from './marking_page_alerts'

interface Needs {
  questions: QuestionManager
  missions: MissionManager
  alerts: MarkingPageAlerts
}

/** A teacher who has finished a question helps others with it. */
export class MarkingPageAssist {
  private readonly needs: Needs

  constructor(needs: Needs) {
    this.needs = needs
  }

  /** "协助批阅": the teacher has already agreed. After a failure the button is still there. */
  async assistAction(): Promise<MarkingOutcome> {
    this.needs.questions.showedAssistAlert()
    const outcome = await this.findHelp()
    if (typeof outcome !== 'object' || isNotPresent(outcome)) return outcome
    showFailure(outcome)
    return undefined
  }

  /** At the end of a question. If the server doesn't tell, nobody needs help. */
  async offerHelp(): Promise<MarkingOutcome> {
    const outcome = await this.findHelp()
    return typeof outcome !== 'object' || endsWork(outcome) ? outcome : 'questionDone'
  }

  /** Asks the server for students to help with, and the teacher, once for each question. */
  private async findHelp(): Promise<MarkingOutcome> {
    const { questions, missions, alerts } = this.needs
    const reply = await missions.loadAssistStuQuestionInfo()
    if (reply.status !== 'done') return failureOf(reply)
    if (reply.value.length === 0) return this.noneLeft()
    if (!questions.assistAlertShown) {
      questions.showedAssistAlert()
      const wish = await alerts.allowAssistAlert()
      if (wish !== 'help') return wish
    }
    missions.startAssistMarking(reply.value)
    return 'groupChosen'
  }

  private noneLeft(): MarkingOutcome {
    if (this.needs.missions.list.missions.length > 0) return 'questionDone'
    ZVToast.show('本题已无可协助批阅的任务，可选择其他题目批阅或协助')
    return 'allMarked'
  }
}
