/*
 * Loads questions, missions and answers, and reports each result as an outcome instead of acting
 * on it. The path runs from `start`, which fills the question manager, through `initMissions`,
 * which fills the mission list, to `requestStuQuestionInfo`, which fetches the answer to show.
 * When the list is used up, the checks for new work and for assisting take over. A reply that is
 * not done becomes a failure outcome in the loading steps, while the checks treat a failed reply
 * as nothing found.
 */
import { ZVToast } from '../../../kit/feedback/zv_toast'
import { endsWork, failureOf, showFailure } from '../../../marking/flow/marking_outcome'
import type { SubmitFates } from '../../../marking/flow/submit_fates'
import { refusal } from '../../../marking/manager/marking_activity'
import { askAll, valueOf } from '../../../net/ask'
import type { HomeworkMarkingMissionManager } from '../manager/homework_marking_mission_manager'
import type {
  HomeworkMarkingQuestionManager,
  HomeworkMarkingStart,
} from '../manager/homework_marking_question_manager'
import type { HomeworkMarkingRequests } from '../manager/homework_marking_requests'
import type {
  HomeworkAnswerRecord,
  HomeworkMarkingStuQuestionInfoModel as Answer,
} from '../models/homework_marking_stu_question_info_model'
import type { HomeworkMarkingAlerts } from './homework_marking_alerts'
import type { HomeworkMarkingOutcome } from './homework_marking_outcome'

interface Needs {
  questions: HomeworkMarkingQuestionManager
  missions: HomeworkMarkingMissionManager
  requests: HomeworkMarkingRequests
  alerts: HomeworkMarkingAlerts
  fates: SubmitFates
}

/** The way from the homework's questions to the answer on the screen. */
export class HomeworkMarkingLoading {
  /** A teacher whose quota is done may help colleagues. */
  allowAssist = false
  private readonly needs: Needs

  constructor(needs: Needs) {
    this.needs = needs
  }

  /**
   * Both replies are needed before anything is stored, so a failure leaves `allowAssist` and the
   * question manager as they were.
   */
  async start(start: HomeworkMarkingStart): Promise<HomeworkMarkingOutcome> {
    const { questions, missions, requests } = this.needs
    const reply = await missions.activity.load(() =>
      askAll([requests.allowAssist(), questions.loadDataFromAPI(start.stuList)]),
    )
    if (reply.status !== 'done') return failureOf(reply)
    this.allowAssist = reply.value[0]
    questions.initManager(reply.value[1], start)
    // Must follow `initManager`, which sets up what is current. The unit of work is a student when
    // marking by person and a question otherwise; without one there is nothing to open.
    const first = questions.isByPerson ? questions.getCurrentStu() : questions.getCurrentQuestion()
    return first ? 'workChosen' : 'nothingWaits'
  }

  async initMissions(coming?: readonly Answer[]): Promise<HomeworkMarkingOutcome> {
    const { missions, fates } = this.needs
    const reply = await missions.initManager(coming)
    if (reply.status !== 'done') return failureOf(reply)
    // The ids are reported before a mission is chosen, since choosing one can already depend on
    // the fates.
    fates.loaded(missions.stuQuestionInfos.map(({ record }) => record.id))
    return this.beginMissions()
  }

  /**
   * The order of the tests matters: work still due wins over everything, then a list that is
   * handed out ends the work, and only then is a first mission located. `current` is read after
   * locating, so it tells whether one was found.
   */
  private beginMissions(): HomeworkMarkingOutcome {
    const { questions, missions } = this.needs
    const { list } = missions
    if (list.hasMoreDue) return 'newWorkWanted'
    if (missions.isHandedOut)
      return questions.work.markingMode === 'unified' ? 'quotaDone' : 'workDone'
    list.locationFirstMission()
    return list.current ? 'missionChosen' : 'nothingWaits'
  }

  async requestStuQuestionInfo(): Promise<HomeworkMarkingOutcome> {
    const { missions, fates } = this.needs
    const reply = await missions.requestStuQuestionInfo()
    if (reply.status !== 'done') return failureOf(reply)
    // A reply can be done and still bring no answer; then no id is reported and the outcome is a
    // refusal with a message.
    if (missions.answer) fates.loaded([missions.answer.record.id])
    return missions.answer ? 'answerCame' : refusal('没有找到这份作答')
  }

  /** Nobody hears that all is done before the server was asked once more. If it doesn't tell, it is. */
  async checkNewMission(): Promise<HomeworkMarkingOutcome> {
    const { questions, missions } = this.needs
    if (questions.isByPerson) return 'workDone'
    const reply = await missions.checkNewMission()
    // A dropped reply gives no outcome at all, so it is not mistaken for the answer that nothing
    // is left.
    if (reply.status === 'dropped') return undefined
    // New missions go through the same choice as after the first load. A failed reply has no value
    // and therefore ends in `helpWanted`.
    return valueOf(reply) ? this.beginMissions() : 'helpWanted'
  }

  /** The same by student. */
  async checkNewStudents(): Promise<HomeworkMarkingOutcome> {
    const { questions, missions } = this.needs
    const reply = await missions.activity.load(() => questions.checkNewStudents())
    if (reply.status === 'dropped') return undefined
    // New students give `workDone`, and none, or a failed reply, gives `studentsDone`.
    return valueOf(reply) ? 'workDone' : 'studentsDone'
  }

  /** None comes while colleagues have all the rest. */
  async requestNewWork(): Promise<HomeworkMarkingOutcome> {
    const { missions } = this.needs
    const reply = await missions.requestNewWork()
    if (reply.status !== 'done') return failureOf(reply)
    // A reply that is done but empty is no failure: there is simply no work to hand out.
    if (!reply.value) return 'workDone'
    missions.startMarking(reply.value)
    return 'answerCame'
  }

  /** Asks the server for an answer to help with, and then the teacher. If it doesn't tell, there is none. */
  async requestAssistData(): Promise<HomeworkMarkingOutcome> {
    const { missions, alerts } = this.needs
    // Set by `start`; before that it is false, and no request is made.
    if (!this.allowAssist) return 'workDone'
    const reply = await missions.requestNewWork()
    // Tested before the value is read, because only failures that end the work are passed on.
    // Other failures have no value and fall through to `workDone` below.
    if (endsWork(reply)) return failureOf(reply)
    const found = valueOf(reply)
    if (!found) return 'workDone'
    const wish = await alerts.allowAssistAlert()
    // Marking starts only after consent; any other wish is returned as the outcome, and the answer
    // found is not started.
    if (wish !== 'help') return wish
    missions.startMarking(found)
    return 'answerCame'
  }

  /** "继续协助批阅": the teacher has already agreed. Unless an answer comes, the button stays. */
  async assistAction(): Promise<HomeworkMarkingOutcome> {
    const outcome = await this.requestNewWork()
    if (outcome === 'answerCame') return outcome
    if (outcome === 'workDone') ZVToast.show('本题已无可协助批阅的任务')
    // An outcome in object form is a failure and is shown here, because the caller only gets
    // undefined and could not report it.
    if (typeof outcome === 'object') showFailure(outcome)
    return undefined
  }

  /** All answers of a student. Undefined: they have not come, or the teacher has moved on. */
  async loadAnswersOf({
    stuUserId,
  }: HomeworkAnswerRecord): Promise<HomeworkAnswerRecord[] | undefined> {
    const { missions, requests } = this.needs
    const reply = await missions.activity.load(() => requests.answersOfStudent(stuUserId))
    if (reply.status === 'failed') showFailure(reply)
    return valueOf(reply)
  }
}
