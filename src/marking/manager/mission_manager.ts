import { runInAction } from 'mobx'
import { sumScores } from '../../common/format/exact_numbers'
import type { QorId } from '../../json/qor_json'
import { done, type QorAnswer } from '../../net/ask'
import { MissionInfo } from '../models/mission_info'
import { AssistMarking, type Students } from './assist_marking'
import type { MarkedBoard } from './marked_board'
import { MarkingActivity, refusal } from './marking_activity'
import { MarkingRequests } from './marking_requests'
import { MissionAnswers } from './mission_answers'
import type { MissionGroup } from './mission_groups'
import { MissionList } from './mission_list'
import { MissionRecords } from './mission_records'
import { MissionSubmission } from './mission_submission'
import type { StuAnswers, StuQuestionInfo } from '../models/stu_question_info'
import { NextAnswers } from './next_answers'
import type { QuestionManager } from './question_manager'

const lockedByOthers = refusal('剩余任务已被其他教师锁定', 'MISSION_LOCKED_BY_OTHERS')
const allDecided = refusal('', 'ALL_DECIDED')

/**
 * The students to mark. Its parts keep the list and the answers, or ask the server; what a reply
 * does to the list and the answers is decided here.
 */
export class MissionManager {
  readonly activity = new MarkingActivity()
  readonly list: MissionList
  readonly answers: MissionAnswers
  readonly records: MissionRecords
  private readonly questions: QuestionManager
  private readonly requests: MarkingRequests
  private readonly next: NextAnswers<StuQuestionInfo>
  private readonly assist: AssistMarking
  private readonly submission: MissionSubmission
  /** Problem papers of this screen that no list has had as marked yet. */
  private readonly reported = new Set<QorId>()

  constructor(questions: QuestionManager) {
    const groupSize = () => questions.currentGroupSize()
    this.questions = questions
    this.list = new MissionList({ groupSize, moved: () => this.leaveGroup() })
    this.answers = new MissionAnswers(questions, this.list)
    this.records = new MissionRecords(this.list, groupSize)
    this.requests = new MarkingRequests(questions)
    this.next = new NextAnswers(this.requests)
    this.assist = new AssistMarking(this.requests)
    this.submission = new MissionSubmission(questions, this.answers)
  }

  // Missions

  resetMissionContext(): void {
    runInAction(() => {
      this.answers.showAnswers([])
      this.list.clear()
    })
  }

  /** Starts over with the missions of the current question group. */
  async initManagerWith(): Promise<QorAnswer> {
    const { list, questions } = this
    this.resetMissionContext()
    this.next.forget()
    const reply = await this.loadMissions()
    if (reply.status !== 'done') return reply
    list.setMissions(reply.value)
    // what arbitrators and reviewers mark next is yet to be handed out
    const waits = questions.paperType !== 'exam' && this.question?.unMarkedCount !== 0
    if (!waits) list.locationFirstMission()
    return done(undefined)
  }

  /**
   * Whether there is more to mark. It is then the current group, to be loaded like any other. The reply
   * may not show yet what was saved last.
   */
  async checkNewMission(): Promise<QorAnswer<boolean>> {
    const { questions, list } = this
    if (questions.paperType !== 'exam') return this.askForNextAnswers(questions.paperType)
    const reply = await this.loadMissions()
    if (reply.status !== 'done') return reply
    const saved = list.getCurrentGroup().filter((one) => one.hasSome(this.submission.savedIds))
    const savedOf = ({ hasMarked, missionDetailIds }: MissionInfo) =>
      hasMarked ? undefined : saved.find((one) => one.hasSome(missionDetailIds))
    const missions = reply.value.filter((one) => !savedOf(one))
    const hasNew = missions.some(({ hasMarked }) => !hasMarked)
    if (hasNew) {
      // together with an open one they would be loaded as old as the list
      list.setMissions([...reply.value.flatMap((one) => savedOf(one) ?? []), ...missions])
      list.locationFirstMission()
    }
    return done(hasNew)
  }

  /** A report may be on its way to the list, or leave its answer open there until it is decided. */
  private async loadMissions(): Promise<QorAnswer<MissionInfo[]>> {
    const reply = await this.activity.load((signal) => this.requests.missions(signal))
    if (reply.status !== 'done') return reply
    for (const mission of reply.value) {
      const reported = mission.missionDetailIds.filter((id) => this.reported.has(id))
      if (mission.hasMarked) for (const id of reported) this.reported.delete(id)
      else if (reported.length > 0) mission.save('')
    }
    return reply
  }

  /** Students to help with. An empty list: there are none. */
  loadAssistStuQuestionInfo(): Promise<QorAnswer<Students>> {
    return this.activity.load(() => this.assist.load())
  }

  /** Makes them the current group, to be loaded like any other. */
  startAssistMarking(students: Students): void {
    this.addMissions(students, true)
    if (!this.questions.isBatchMode()) this.assist.fetchAhead()
  }

  // Answers

  /** Puts the answers of the current group on the screen. */
  async loadCurrentGroupStuQuestionDetail(): Promise<QorAnswer> {
    const { list, next } = this
    if (list.currentGroupIndex < 0) {
      const reply = await this.checkNewMission()
      if (reply.status !== 'done') return reply
      if (list.missions.length === 0) return allDecided
    }
    const group = list.getCurrentGroup()
    const ids = this.detailIds(group)
    if (ids.length === 0) return lockedByOthers
    const reply = await this.activity.load(() => next.load(ids))
    if (reply.status !== 'done') return reply
    const came = reply.value.map(({ markingMissionDetailId }) => markingMissionDetailId)
    // records alone are of no use to who wants to mark on
    const isRecord = list.getCurrentMissionInfo()?.hasMarked
    const wanted = group.filter(({ hasMarked }) => isRecord || !hasMarked)
    if (!wanted.some((one) => one.hasSome(came))) return lockedByOthers
    list.keepInGroup(came)
    this.answers.showAnswers(reply.value)
    if (this.questions.paperType === 'exam') this.noteResults()
    if (this.questions.isBatchMode()) list.goOnWith(this.answers.firstToScore)
    next.fetch(this.detailIds(list.missionGroups[list.currentGroupIndex + 1] ?? []))
    return done(undefined)
  }

  /** How an answer that was left stands on the server by now. None: what it was given fits no more. */
  async readAgain(kept: StuQuestionInfo): Promise<QorAnswer<StuAnswers>> {
    const ids = [kept.markingMissionDetailId]
    const reply = await this.activity.load(() => this.requests.answers(ids))
    if (reply.status !== 'done') return reply
    return done(reply.value.filter((answer) => answer.continues(kept)))
  }

  /** An answer that was left becomes the current one. Its question is current already. */
  goBackTo(kept: StuQuestionInfo): void {
    const { list, questions } = this
    const id = kept.markingMissionDetailId
    let mission = list.missions.find(({ missionDetailIds }) => missionDetailIds.includes(id))
    if (!mission) {
      // handed out one by one, or taken over from others
      const missionDetailIds = this.answers.idsBeside(kept)
      mission = new MissionInfo({ missionDetailIds, assisted: questions.paperType === 'exam' })
      list.addMissions([mission])
    }
    list.showMission(mission)
  }

  /** The pictures of the answers that come next, for the screen to fetch and decode. */
  get nextImageUrls(): readonly string[] {
    const { questions, next } = this
    const answers = questions.isBatchMode() ? next.answers : next.answers.slice(0, 1)
    return answers.flatMap((answer) => answer.boardImageUrls(questions.paperType))
  }

  /** Sends once, however often it is called. */
  submitMarkingInfo(board: MarkedBoard): Promise<QorAnswer> {
    return this.activity.submit(() => this.submission.send(board))
  }

  /** The server has accepted the results: the missions and the question's counts follow. */
  updateMissionInfo(): void {
    const group = this.list.getCurrentGroup()
    const unmarked = group.filter(({ hasMarked }) => !hasMarked)
    for (const mission of group) {
      const answers = this.answers.answersOf(mission)
      if (answers.length > 0) mission.save(sumScores(answers.map(({ totalScore }) => totalScore)))
    }
    for (const answer of this.answers.currentStuQuestionInfos) {
      const { markingMissionDetailId: id } = answer
      if (this.answers.isReported(answer)) this.reported.add(id)
      else this.reported.delete(id)
    }
    this.answers.forgetShownAnswers()
    const saved = unmarked.filter(({ hasMarked }) => hasMarked).length
    for (const question of this.questions.getCurrentQuestions()) question.countMarked(saved)
  }

  /** Since the missions were loaded, results may have changed, or been sent back. */
  private noteResults(): void {
    for (const mission of this.list.getCurrentGroup()) {
      const answers = this.answers.answersOf(mission)
      // a problem paper has no score to tell it by
      if (answers.length === 0 || answers.some(({ exception }) => exception)) continue
      if (answers.some((answer) => this.answers.isAwaited(answer))) mission.reopen()
      else if (mission.hasMarked)
        mission.save(sumScores(answers.map(({ loadedScore }) => loadedScore)))
    }
  }

  /** What was asked for another group no longer counts. */
  private leaveGroup(): void {
    this.activity.cancel()
    this.assist.forget()
    this.questions.jumpToFirstItem()
  }

  /** Arbitrators and reviewers share their work: the server hands it out answer by answer. */
  private async askForNextAnswers(mode: 'arbitration' | 'exception'): Promise<QorAnswer<boolean>> {
    const reply = await this.activity.load(() => this.requests.nextAnswers(mode))
    if (reply.status !== 'done') return reply
    const hasNew = reply.value.length > 0
    this.addMissions(hasNew ? [reply.value] : [], false)
    return hasNew ? done(true) : this.checkLocked()
  }

  /** None was handed out: colleagues have what is left by the own count, or have decided it. */
  private async checkLocked(): Promise<QorAnswer<boolean>> {
    if (!this.question?.unMarkedCount) return done(false)
    const reply = await this.activity.load((signal) => this.questions.recount(signal))
    if (reply.status === 'dropped') return reply
    return this.question.unMarkedCount ? lockedByOthers : done(false)
  }

  private addMissions(students: Students, assisted: boolean): void {
    const ids = students.map((answers) => answers.map((answer) => answer.markingMissionDetailId))
    this.list.addMissions(
      ids.map((missionDetailIds) => new MissionInfo({ missionDetailIds, assisted })),
    )
    const answers = students.flat()
    this.next.put(
      answers.map((answer) => answer.markingMissionDetailId),
      answers,
    )
  }

  /** One student is shown with all answers, of several each with the first. */
  private detailIds(group: MissionGroup): QorId[] {
    const ids = group.map(({ missionDetailIds }) => missionDetailIds)
    return this.questions.isBatchMode()
      ? ids.flatMap((one) => one.slice(0, 1))
      : [...(ids[0] ?? [])]
  }

  private get question() {
    return this.questions.getCurrentQuestions()[0]
  }
}
