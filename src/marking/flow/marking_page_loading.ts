/*
 * Loads what the exam marking screen needs, in stages: paper status and questions, then the
 * missions of the current question, then the answers of the current group. Each stage returns an
 * outcome that names what has happened, or the failure, and leaves the next move to its caller.
 * Later methods look for new missions, renew the question counts for the sheets, and refresh the
 * view shown when nothing waits. Requests made here directly run through the activity of the
 * mission manager.
 */
import { makeObservable, observableRef, runInAction } from 'mobx'
import { kind } from '../../json/qor_model'
import { ZVToast } from '../../kit/feedback/zv_toast'
import { ask, askAll, type QorAnswer, valueOf } from '../../net/ask'
import { ExamMarkingNet } from '../../net/exam_marking_net'
import { refusal } from '../manager/marking_activity'
import type { MissionManager } from '../manager/mission_manager'
import type { QuestionManager } from '../manager/question_manager'
import { MarkingPaperStatus } from '../models/marking_paper_status'
import { StuQuestionRecord } from '../models/stu_question_info'
import { failureOf, isNotPresent, type MarkingOutcome } from './marking_outcome'
import type { SubmitFates } from './submit_fates'

/** An answer without a mission can't lend its pictures. */
const LendingAnswers = kind.into(kind.records, (records) =>
  kind.list(StuQuestionRecord)(
    records.filter((one) => one['markingMissionDetailId'] ?? one['missionDetailId']),
  ),
)

interface Needs {
  questions: QuestionManager
  missions: MissionManager
  fates: SubmitFates
}

/** The way from the paper's questions to the answers on the screen. */
export class MarkingPageLoading {
  /**
   * Stays undefined until a load succeeds, which initMissions takes as the sign to ask again.
   */
  paperStatus: MarkingPaperStatus | undefined = undefined
  private readonly needs: Needs

  constructor(needs: Needs) {
    this.needs = needs
    makeObservable(this, { paperStatus: observableRef })
  }

  /** The list that has opened the screen promised so many tasks. */
  async start(entryPendingCount: number): Promise<MarkingOutcome> {
    const { questions, missions } = this.needs
    // Both requests share one load, so the screen goes on only when the status and the questions
    // are there.
    const reply = await missions.activity.load((signal) =>
      askAll([this.loadPaperStatus(signal), questions.loadDataFromAPI(undefined, signal)]),
    )
    if (reply.status !== 'done') return failureOf(reply)
    // Has to come before the check for usable data, which would otherwise let the screen open as
    // usual.
    if (questions.shouldTreatInitialNoTaskAsReset(entryPendingCount)) return 'questionReset'
    if (questions.hasUsableQuestionData()) return 'questionChosen'
    return questions.paperType === 'exception' ? 'questionReset' : refusal('')
  }

  async initMissions(): Promise<MarkingOutcome> {
    const { questions, missions } = this.needs
    if (!this.paperStatus) {
      // the start has failed, and the teacher got past it
      const reply = await missions.activity.load((signal) => this.loadPaperStatus(signal))
      if (reply.status !== 'done') return failureOf(reply)
    }
    const isExam = questions.paperType === 'exam'
    // Outside an exam, a first question that is missing or has no canAppeal ends here, before its
    // missions are asked for.
    if (!isExam && !questions.getCurrentQuestions()[0]?.canAppeal) return 'questionDone'
    const isAllDone = questions.questionList.every(
      ({ markedCount, record }) => markedCount === 0 && record.totalUnMarkedCount === 0,
    )
    // Only a notice: the missions are loaded all the same, and they decide between 'allMarked' and
    // 'groupChosen'.
    if (isExam && isAllDone) ZVToast.show('你分配到的所有试题均已批阅完毕')
    const reply = await missions.initManagerWith()
    if (reply.status !== 'done') return failureOf(reply)
    return isExam && missions.list.missionsAllMarked() ? 'allMarked' : 'groupChosen'
  }

  private async loadPaperStatus(signal: AbortSignal): Promise<QorAnswer<unknown>> {
    const sender = ExamMarkingNet.getExampaperStatus(this.needs.questions.paper.examPaperId)
    const reply = await ask(sender, MarkingPaperStatus, signal)
    // After the await the code is outside any action, so the observable field needs one of its
    // own. A failed reply leaves the former status in place.
    if (reply.status === 'done') runInAction(() => (this.paperStatus = reply.value))
    return reply
  }

  async loadCurrentGroupInfo(): Promise<MarkingOutcome> {
    const { missions, fates } = this.needs
    const reply = await missions.loadCurrentGroupStuQuestionDetail()
    if (reply.status !== 'done') return failureOf(reply)
    // Comes after the load, since shownIds must be those of the answers that have just arrived.
    fates.loaded(missions.answers.shownIds)
    return 'answersCame'
  }

  /** When nothing more has come: in an exam, colleagues may still have some of the question. */
  async checkNewMission(): Promise<MarkingOutcome> {
    // Three results are possible once the server has replied: new missions open a group, help may
    // be wanted, or the question is done.
    const { questions, missions } = this.needs
    const isExam = questions.paperType === 'exam'
    const reply = await missions.checkNewMission()
    // the teacher's own list is done, and a server that was not reached says nothing else
    if (isExam && reply.status === 'failed' && !reply.response)
      return questions.assistAlertShown ? 'helpWanted' : 'questionDone'
    if (reply.status !== 'done') return failureOf(reply)
    if (reply.value) return 'groupChosen'
    if (isExam) {
      // Loads the question's details before its assist flag is read below. A failure here is
      // passed over and the flag is taken as it stands; only a dropped request ends the step.
      const detail = await missions.activity.load((signal) =>
        questions.updateCurrentSingleQuestionInfo(signal),
      )
      if (detail.status === 'dropped') return undefined
    }
    return questions.getCurrentQuestions()[0]?.assist ? 'helpWanted' : 'questionDone'
  }

  // For the sheets

  /** The counts of the questions have changed since. Calls `show` when they are known. */
  async reloadQuestions(show: () => void): Promise<MarkingOutcome> {
    const { questions, missions } = this.needs
    // While another load is under way nothing is asked, and the sheet is not shown by this call.
    if (missions.activity.status !== 'none') return undefined
    const id = questions.getCurrentQuestions()[0]?.questionId
    const reply = await missions.activity.load((signal) => questions.loadDataFromAPI(id, signal))
    if (reply.status === 'done') show()
    // Other failures end without an outcome; the sheet then stays closed because show was not
    // called.
    return isNotPresent(reply) ? 'questionReset' : undefined
  }

  /** All answers of a student. Undefined: they have not come. */
  async loadAnswersOf({ stuUserId }: StuQuestionRecord): Promise<StuQuestionRecord[] | undefined> {
    const { questions, missions } = this.needs
    const sender = ExamMarkingNet.getStuQuestionList(questions.paper.examPaperId, stuUserId)
    // Records with neither kind of mission id are filtered out first, so a student without any
    // gives an empty list, not undefined.
    return valueOf(await missions.activity.load((signal) => ask(sender, LendingAnswers, signal)))
  }

  // The view that says that nothing waits

  async refreshAction(wasReset: boolean): Promise<MarkingOutcome> {
    const { questions, missions } = this.needs
    // After a reset the old missions can't be asked about, so the questions themselves are looked
    // up again.
    if (wasReset || !questions.hasUsableQuestionData()) return this.refreshTaskResetQuestions()
    const reply = await missions.checkNewMission()
    if (reply.status === 'done') return reply.value ? 'groupChosen' : this.sayNothingWaits()
    const failure = failureOf(reply)
    // Missions locked by colleagues are nothing for this teacher to do, so this refusal is told
    // like an empty result; other failures go to the caller.
    return failure?.code === 'MISSION_LOCKED_BY_OTHERS' ? this.sayNothingWaits() : failure
  }

  /** The question was reset. Its new work belongs to a question with the same number. */
  private async refreshTaskResetQuestions(): Promise<MarkingOutcome> {
    const { questions, missions } = this.needs
    // Read before the load, because the names of the old questions are the only thing by which the
    // new ones are found.
    const names = questions.getCurrentQuestionSeqNames()
    // Only an exception paper without names may take whatever questions come. With no names and no
    // match, it goes on if usable data has arrived, while arbitration says that nothing waits.
    const allowFallback = questions.paperType === 'exception' && names.length === 0
    const reply = await missions.activity.load((signal) =>
      questions.refreshQuestionListBySeqNames(names, allowFallback, signal),
    )
    if (isNotPresent(reply)) return 'questionReset'
    // Speaks up only for a failure that has no message of its own; either way the step ends below
    // without an outcome.
    if (reply.status === 'failed' && !reply.message) ZVToast.show('批阅数据加载失败，请稍后重试')
    if (reply.status !== 'done') return undefined
    const isFound = reply.value || (allowFallback && questions.hasUsableQuestionData())
    return isFound ? 'questionChosen' : this.sayNothingWaits()
  }

  /**
   * Returns undefined so that callers can hand it on as an outcome that leaves the view as it is.
   */
  sayNothingWaits(): undefined {
    ZVToast.show(`暂无${this.needs.questions.paperType === 'exception' ? '问题卷' : '仲裁任务'}`)
  }
}
