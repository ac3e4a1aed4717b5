import { makeAutoObservable, observableRef } from 'mobx'
import { areSamePictures } from '../../../common/media/unsigned_address'
import type { QorId } from '../../../json/qor_json'
import { answerInTime } from '../../../kit/life/answer_in_time'
import { isGone } from '../../../marking/flow/marking_outcome'
import type { SubmitFates } from '../../../marking/flow/submit_fates'
import { MarkingActivity } from '../../../marking/manager/marking_activity'
import { NextAnswers } from '../../../marking/manager/next_answers'
import { done, type QorAnswer } from '../../../net/ask'
import {
  type HomeworkAnswerPlace,
  type HomeworkAnswerRecord,
  HomeworkMarkingStuQuestionInfoModel as Answer,
  sentScoreOf,
} from '../models/homework_marking_stu_question_info_model'
import {
  type HomeworkTchMissionInfoModel as Mission,
  missionOf,
} from '../models/homework_tch_mission_info_model'
import type { HomeworkMarkingQuestionManager } from './homework_marking_question_manager'
import type { HomeworkMarkingRequests, HomeworkMissions } from './homework_marking_requests'
import { HomeworkMissionList } from './homework_mission_list'

/** In milliseconds: after that, the next student comes without the pictures. */
const longestPreparation = 2000

/** Loads the missions and their answers, the way that each mode has them. */
export class HomeworkMarkingMissionManager {
  readonly activity = new MarkingActivity()
  readonly list = new HomeworkMissionList()
  /** Of the current mission. None until it has come: never that of another one. */
  answer: Answer | undefined = undefined
  /** By student: all answers of the current student. */
  stuQuestionInfos: readonly Answer[] = []
  /** Every answer that was loaded: work that was not submitted waits with it. */
  private readonly known = new Map<QorId, Answer>()
  /** By question: whether it has points. */
  private readonly scored = new Map<number, boolean>()
  private readonly next = new NextAnswers({ answers: (ids) => this.answersOf(ids) })
  private readonly questions: HomeworkMarkingQuestionManager
  private readonly requests: HomeworkMarkingRequests
  private readonly fates: SubmitFates

  constructor(
    questions: HomeworkMarkingQuestionManager,
    requests: HomeworkMarkingRequests,
    fates: SubmitFates,
  ) {
    this.questions = questions
    this.requests = requests
    this.fates = fates
    makeAutoObservable<
      HomeworkMarkingMissionManager,
      'known' | 'scored' | 'next' | 'questions' | 'requests' | 'fates'
    >(this, {
      activity: false,
      list: false,
      answer: observableRef,
      stuQuestionInfos: observableRef,
      known: false,
      scored: false,
      next: false,
      questions: false,
      requests: false,
      fates: false,
    })
  }

  /** The server hands the answers out one at a time, to several teachers. */
  get isHandedOut(): boolean {
    return ['unified', 'exception'].includes(this.questions.work.markingMode)
  }

  /** The pictures of the answer that comes next, for the screen to fetch and decode. */
  get nextImageUrls(): readonly string[] {
    return this.next.answers[0]?.imageUrls ?? []
  }

  /**
   * Forgets the missions, and loads those of the current question or student. `coming`: the student's
   * answers are there, and pictures with them.
   */
  async initManager(coming?: readonly Answer[]): Promise<QorAnswer<unknown>> {
    const { questions, requests, activity, list } = this
    const student = questions.getCurrentStu()
    if (!coming) this.next.forget()
    this.showStudent([])
    if (student) {
      const reply = coming
        ? done(coming)
        : await activity.load(() => this.answersFrom(student.stuId))
      if (reply.status !== 'done') return reply
      this.showStudent(reply.value)
      questions.noteProgress(this.stuQuestionInfos)
      return reply
    }
    const reply = await activity.load(() => requests.missions(questions.currentQuestionSeq))
    if (reply.status === 'done') list.replace(reply.value)
    return reply
  }

  /** All answers of the student at this place. `prepare` is given the one that will be up. */
  prepareStudent(
    index: number,
    prepare: (answer: Answer) => Promise<unknown>,
  ): Promise<QorAnswer<Answer[]>> {
    return this.activity.load(async (signal) => {
      const { stuId = 0, isDone } = this.questions.stuList[index] ?? {}
      const reply = await this.answersFrom(stuId)
      if (reply.status !== 'done' || signal.aborted) return reply
      const first =
        reply.value.find(({ isOpen }) => isOpen) ?? (isDone ? reply.value[0] : undefined)
      if (first) await answerInTime(prepare(first), longestPreparation)
      return reply
    })
  }

  /** Reads the answer of the current mission. */
  async requestStuQuestionInfo(): Promise<QorAnswer<unknown>> {
    const ids = this.list.current?.missionDetailIds ?? []
    const reply = await this.activity.load(() => this.next.load(ids))
    if (reply.status !== 'done') return reply
    this.show(reply.value[0])
    // since the missions were loaded, it may have been marked, or handed in again
    if (this.answer) this.noteResult(this.answer)
    return reply
  }

  /** The answer that follows. Those on the board have taken their pictures by then. */
  fetchNext(): void {
    const { following } = this.list
    const isWanted = !this.isHandedOut && following?.hasMarked === false
    this.next.fetch(isWanted ? following.missionDetailIds : [])
  }

  /** The missions and the question's count follow the result that the server has of this answer. */
  noteResult({ savedScore }: Answer): void {
    const { list, questions } = this
    const before = list.markedCount
    list.updateMissionInfo(savedScore)
    questions.countMarked(list.markedCount - before)
  }

  /**
   * Whether more waits for the current question than was known: handed in, or given back, since the
   * missions were loaded.
   */
  async checkNewMission(): Promise<QorAnswer<boolean>> {
    const reply = await this.activity.load(async () => {
      const told = await this.requests.missions(this.questions.currentQuestionSeq)
      return told.status === 'done' && hasOpen(told.value)
        ? done(await this.withResults(told.value))
        : told
    })
    if (reply.status !== 'done') return reply
    const hasNew = hasOpen(reply.value)
    if (hasNew) this.list.replace(reply.value)
    return done(hasNew)
  }

  /**
   * The server's list may not show yet what was saved here, or the student has handed in again: the
   * answer itself tells.
   */
  private async withResults({ missions, total }: HomeworkMissions): Promise<HomeworkMissions> {
    const marked = idsOf(missions.filter(({ hasMarked }) => hasMarked))
    const doubtful = this.list.missionList.filter(
      (one) => one.hasMarked && !marked.has(one.missionDetailIds[0]),
    )
    const isMarked = await Promise.all(doubtful.map((one) => this.isStillMarked(one)))
    const saved = doubtful.filter((_, at) => isMarked[at])
    const ids = idsOf(saved)
    const others = missions.filter(({ missionDetailIds: [id] }) => !ids.has(id))
    return { missions: [...others, ...saved], total }
  }

  private async isStillMarked({ missionDetailIds }: Mission): Promise<boolean> {
    const reply = await this.requests.answers(this.placeOf(missionDetailIds))
    if (reply.status === 'done') return reply.value.every((one) => sentScoreOf(one) !== '')
    return reply.status === 'failed' && !isGone(reply)
  }

  /** Asks for one more answer to the current question. Changes nothing: `startMarking` takes it. */
  async requestNewWork(): Promise<QorAnswer<Answer | undefined>> {
    const reply = await this.activity.load(() =>
      this.requests.newWork(this.questions.currentQuestionSeq),
    )
    if (reply.status !== 'done') return reply
    const [record] = reply.value
    return done(record && this.answerOf(record, sentScoreOf(record)))
  }

  startMarking(answer: Answer): void {
    this.list.take(answer.record.missionId ?? answer.record.id)
    this.show(answer)
    // it may be known as marked, and was handed in again
    this.noteResult(answer)
  }

  show(answer: Answer | undefined): void {
    this.answer = answer
    if (!answer) return
    if (this.questions.isByPerson) this.questions.notifyCurrentQuestionSeq(answer.record.totalSeq)
    answer.place = this.placeOf(this.list.current?.missionDetailIds ?? [])
    this.scored.set(answer.place.totalSeq, answer.fullScore !== undefined)
  }

  private placeOf(missionDetailIds: readonly QorId[]): HomeworkAnswerPlace {
    const { currentQuestionSeq: totalSeq } = this.questions
    return { missionDetailIds, totalSeq, stuId: this.questions.getCurrentStu()?.stuId }
  }

  /** Whether the current question has points. Undefined until one of its answers has come. */
  get hasPoints(): boolean | undefined {
    return this.scored.get(this.questions.currentQuestionSeq)
  }

  /** Those that were on the screen, with what the teacher gave them. */
  get left(): Answer[] {
    return [...this.known.values()].filter((answer) => answer !== this.answer)
  }

  /** How an answer that was left stands on the server by now. */
  async readAgain({ place }: Answer): Promise<QorAnswer<Answer[]>> {
    const reply = await this.activity.load(() => this.requests.answers(place))
    return reply.status === 'done' ? done(reply.value.map((one) => this.answerOf(one))) : reply
  }

  /** The server has a result, or the answer is no longer this teacher's. */
  forget({ record }: Answer): void {
    this.known.delete(record.id)
  }

  /** An answer that was left becomes the current one. Its question or student is current already. */
  goBackTo({ place }: Answer): void {
    const [id = 0] = place.missionDetailIds
    this.list.take(id)
  }

  /** By student: the answer to this question is up. */
  notifyCurrentQuestionSeq(totalSeq: number): void {
    const answer = this.stuQuestionInfos.find(({ record }) => record.totalSeq === totalSeq)
    if (answer) this.list.notifyCurrentMission(this.list.indexOf(answer.record.id))
  }

  private async answersFrom(stuId: QorId): Promise<QorAnswer<Answer[]>> {
    const reply = await this.requests.answersOfStudent(stuId)
    return reply.status === 'done' ? done(reply.value.map((one) => this.answerOf(one))) : reply
  }

  private showStudent(answers: readonly Answer[]): void {
    const missions = answers.map(({ record, savedScore }) =>
      missionOf(record.id, savedScore !== '', savedScore),
    )
    this.stuQuestionInfos = answers
    this.list.replace({ missions, total: missions.length })
  }

  /**
   * A student's answers are all there. One whose correction was given up comes as the server has it,
   * and so does one whose save got no reply.
   */
  private async answersOf(ids: readonly QorId[]): Promise<QorAnswer<Answer[]>> {
    const there = this.stuQuestionInfos.filter(({ record }) => ids.includes(record.id))
    const isGivenUp = there.some(({ isOpen, isChanged }) => !isOpen && isChanged)
    if (there.length > 0 && !isGivenUp && !this.fates.isInDoubt(ids)) return done(there)
    const reply = await this.requests.answers(this.placeOf(ids))
    if (reply.status !== 'done') return reply
    const answers = reply.value.map((one) => this.answerOf(one))
    if (there.length > 0) this.replaceAnswers(answers)
    return done(answers)
  }

  private replaceAnswers(answers: readonly Answer[]): void {
    this.stuQuestionInfos = this.stuQuestionInfos.map(
      (before) => answers.find(({ record }) => record.id === before.record.id) ?? before,
    )
  }

  /** Work that was not submitted goes on, unless the server has a result or other pictures. */
  private answerOf(record: HomeworkAnswerRecord, startScore?: string): Answer {
    const before = this.known.get(record.id)
    const loaded = new Answer(record, startScore ?? before?.startScore)
    const isOpen = before?.savedScore === '' && loaded.savedScore === ''
    if (isOpen && areSamePictures(before.record.stuAnswerImgUrls, record.stuAnswerImgUrls)) {
      before.renewAddresses(record)
      return before
    }
    this.known.set(record.id, loaded)
    return loaded
  }
}

function hasOpen({ missions, total }: HomeworkMissions): boolean {
  return missions.length < total || missions.some(({ hasMarked }) => !hasMarked)
}

function idsOf(missions: readonly Mission[]): Set<QorId | undefined> {
  return new Set(missions.map(({ missionDetailIds: [id] }) => id))
}
