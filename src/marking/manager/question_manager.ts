import { makeAutoObservable, observableRef } from 'mobx'
import type { QorId } from '../../json/qor_json'
import { kind, qorModel } from '../../json/qor_model'
import { ask, done, type QorAnswer } from '../../net/ask'
import { ExamMarkingNet, type MarkedPaper, type MarkedQuestions } from '../../net/exam_marking_net'
import { silent } from '../../net/qor_sender'
import type { MarkingSetting, MarkingSettingValues } from '../models/marking_setting'
import { MarkingSettingDB } from './marking_setting_db'
import type { PaperType } from '../models/paper_type'
import {
  findGroupBySeqNames,
  groupName,
  groupQuestions,
  groupToStartWith,
  type QuestionGroup,
} from './question_groups'
import { QuestionInfo, QuestionRecord } from '../models/question_info'
import type { QuestionItem } from '../models/question_item'
import { isComposition, isFillBlank } from '../models/question_type'
import { refusal } from './marking_activity'

/** A scoring item of the current group: `section` is its question, `row` its place in there. */
export interface QuestionIndexPath {
  readonly section: number
  readonly row: number
}

const firstItem: QuestionIndexPath = { section: 0, row: 0 }

/** The questions that the teacher marks, their groups, and the scoring item under work. */
export class QuestionManager {
  readonly paper: MarkedPaper
  readonly paperType: PaperType
  questionList: readonly QuestionInfo[] = []
  /** The questions that are marked together. */
  groupList: readonly QuestionGroup[] = []
  /** -1: none. */
  currentGroupIndex = -1
  currentIndexPath = firstItem
  /** The teacher was asked whether to help with this group. */
  assistAlertShown = false

  constructor(paper: MarkedPaper, paperType: PaperType) {
    this.paper = paper
    this.paperType = paperType
    makeAutoObservable(
      this,
      {
        paper: false,
        questionList: observableRef,
        groupList: observableRef,
        currentIndexPath: observableRef,
      },
      { autoBind: true },
    )
  }

  // Loading

  /**
   * With a question's id, its group is current afterwards. When it is gone, the load fails with
   * "MARKING_QUESTION_NOT_PRESENT".
   */
  async loadDataFromAPI(questionId?: QorId, signal?: AbortSignal): Promise<QorAnswer> {
    const reply = await this.requestGroups(signal)
    if (reply.status !== 'done') return reply
    const groups = reply.value
    const index =
      questionId === undefined
        ? groupToStartWith(groups, this.paperType)
        : groups.findIndex((group) => group.some((question) => question.questionId === questionId))
    this.replaceGroups(groups, index)
    if (questionId === undefined || index >= 0) return done(undefined)
    return refusal('', 'MARKING_QUESTION_NOT_PRESENT')
  }

  /**
   * Whether the group with these question numbers was found again. Without it everything stays as it
   * was, unless another group may take its place.
   */
  async refreshQuestionListBySeqNames(
    seqNames: readonly string[],
    allowFallback: boolean,
    signal?: AbortSignal,
  ): Promise<QorAnswer<boolean>> {
    const reply = await this.requestGroups(signal)
    if (reply.status !== 'done') return reply
    const groups = reply.value
    const found = findGroupBySeqNames(groups, seqNames)
    const index = found < 0 && allowFallback ? groupToStartWith(groups, this.paperType) : found
    if (index >= 0) {
      this.replaceGroups(groups, index)
      this.selectedQuestionAtIndex(index)
    }
    return done(found >= 0)
  }

  /** Asks anew whether others may help with the current question. */
  async updateCurrentSingleQuestionInfo(signal?: AbortSignal): Promise<QorAnswer<unknown>> {
    const [question] = this.getCurrentQuestions()
    if (!question) return { status: 'dropped' }
    const sender = ExamMarkingNet.getQuestionDetail(this.paper.examPaperId, question.questionId)
    const reply = await ask(sender, qorModel({ assist: kind.flag }), signal)
    if (reply.status === 'done') question.setAssist(reply.value.assist)
    return reply
  }

  /** Colleagues decide as well: how far the current questions have got by now, if the school tells. */
  async recount(signal?: AbortSignal): Promise<QorAnswer> {
    const sender = ExamMarkingNet.getQuestionInfo(this.paper, this.paperType)
    const reply = await ask(silent(sender), kind.whole(QuestionRecord), signal)
    if (reply.status !== 'done') return reply
    for (const question of this.getCurrentQuestions()) {
      question.recount(reply.value.find(({ questionId }) => questionId === question.questionId))
    }
    return done(undefined)
  }

  private async requestGroups(signal?: AbortSignal): Promise<QorAnswer<QuestionGroup[]>> {
    const { paper, paperType } = this
    const sender = ExamMarkingNet.getQuestionInfo(paper, paperType)
    const reply = await ask(sender, kind.whole(QuestionRecord), signal)
    if (reply.status !== 'done') return reply
    const questions = reply.value.map((one) => new QuestionInfo(one, paperType, paper.examPaperId))
    const items = questions.flatMap((question) => question.items)
    await MarkingSettingDB.instance.restore(items.map(({ setting }) => setting))
    if (signal?.aborted) return { status: 'dropped' }
    this.keepSettings(questions)
    const groups = groupQuestions(questions, paperType)
    for (const group of groups) this.fitSettings(group)
    return done(groups)
  }

  /** What holds for the answers on the screen goes on, also when the device could not store it. */
  private keepSettings(questions: readonly QuestionInfo[]): void {
    for (const { questionId, items } of this.questionList) {
      const same = questions.find((question) => question.questionId === questionId)
      for (const [index, { setting }] of items.entries()) {
        same?.items[index]?.setting.change(setting)
      }
    }
  }

  /**
   * Several questions have one board. A batch would show only the first of them, and click marks
   * can't be told apart by question.
   */
  private fitSettings(group: QuestionGroup): void {
    if (group.length < 2) return
    for (const { setting } of group.flatMap((question) => question.items)) {
      const appealType = setting.appealType === 'click' ? 'score' : setting.appealType
      this.changeSetting(setting, { appealType, batchMode: '0', appealCount: 1 })
    }
  }

  private replaceGroups(groups: readonly QuestionGroup[], index: number): void {
    this.questionList = groups.flat()
    this.groupList = groups
    this.currentGroupIndex = index
    if (!this.getCurrentQuestionItem()) this.currentIndexPath = firstItem
  }

  // What is current

  getCurrentQuestions(): QuestionGroup {
    return this.groupList[this.currentGroupIndex] ?? []
  }

  getCurrentQuestionInfo(): QuestionInfo | undefined {
    return this.getCurrentQuestions()[this.currentIndexPath.section]
  }

  getCurrentQuestionItem(): QuestionItem | undefined {
    return this.getCurrentQuestionInfo()?.items[this.currentIndexPath.row]
  }

  getCurrentSetting(): MarkingSetting | undefined {
    return this.getCurrentQuestionItem()?.setting
  }

  getItemSettingWith({ section, row }: QuestionIndexPath): MarkingSetting | undefined {
    return this.getCurrentQuestions()[section]?.items[row]?.setting
  }

  getCurrentQuestionSeqNames(): string[] {
    return this.getCurrentQuestions().map(({ seqName }) => seqName)
  }

  getCurrentQuestionids(): QorId[] {
    return this.getCurrentQuestions().map(({ questionId }) => questionId)
  }

  /** The current group, as the requests name it. */
  get currentSubject(): MarkedQuestions {
    return { ...this.paper, questionIds: this.getCurrentQuestionids() }
  }

  /** "第12题", or "第3~5题" for a group. */
  currentQuestionName(): string {
    return this.hasUsableQuestionData() ? `第${groupName(this.getCurrentQuestions())}题` : ''
  }

  /** Several students are on the screen at once. */
  isBatchMode(): boolean {
    return this.getCurrentSetting()?.batchMode === '1'
  }

  currentGroupSize(): number {
    return this.isBatchMode() ? Math.max(1, this.getCurrentSetting()?.appealCount ?? 1) : 1
  }

  hasUsableQuestionData(): boolean {
    return this.getCurrentQuestions().length > 0
  }

  /** The next that can be marked. -1: none of those that follow. */
  get nextGroupIndex(): number {
    return this.groupList.findIndex(
      ([first], index) => index > this.currentGroupIndex && first?.canAppeal,
    )
  }

  currentQuestionIsFill(): boolean {
    return isFillBlank(this.getCurrentQuestions()[0]?.questionTypeCode ?? '')
  }

  /** Several students can be marked at once: each has one small answer with one score. */
  currentQuestionCanClickMarking(): boolean {
    const [question, ...others] = this.getCurrentQuestions()
    if (!question || others.length > 0) return false
    const { items, record, questionTypeCode } = question
    return items.length <= 1 && record.imgCount <= 1 && !isComposition(questionTypeCode)
  }

  currentItemIsLast(): boolean {
    return this.itemAfterCurrent() === undefined
  }

  /** The screen was opened for so many tasks, and there are none: the question was reset. */
  shouldTreatInitialNoTaskAsReset(entryPendingCount: number): boolean {
    const isExam = this.paperType === 'exam'
    return entryPendingCount > 0 && !isExam && !this.questionList.some((one) => one.canAppeal)
  }

  // Moving

  selectedQuestionItemAtIndexPath(path: QuestionIndexPath): void {
    this.currentIndexPath = path
  }

  jumpToFirstItem(): void {
    this.currentIndexPath = firstItem
  }

  jumpToNextItem(): void {
    this.currentIndexPath = this.itemAfterCurrent() ?? this.currentIndexPath
  }

  selectedQuestionAtIndex(index: number): void {
    this.currentGroupIndex = index
    this.currentIndexPath = firstItem
    this.assistAlertShown = false
  }

  showedAssistAlert(): void {
    this.assistAlertShown = true
  }

  private itemAfterCurrent(): QuestionIndexPath | undefined {
    const { section, row } = this.currentIndexPath
    const following = [
      { section, row: row + 1 },
      { section: section + 1, row: 0 },
    ]
    return following.find((path) => this.getItemSettingWith(path))
  }

  // Settings

  /** Changes and stores the given values for every scoring item of the current group. */
  changeAllItemSetting(values: MarkingSettingValues): void {
    for (const { items } of this.getCurrentQuestions()) {
      for (const { setting } of items) this.changeSetting(setting, values)
    }
  }

  /** Takes over an edited copy, also when another item has become current since. */
  replaceSetting({ key, ...values }: MarkingSetting): void {
    const items = this.questionList.flatMap((question) => question.items)
    const item = items.find(({ setting }) => setting.key === key)
    if (item) this.changeSetting(item.setting, values)
  }

  updateSettingLocation(path: QuestionIndexPath, x: number, y: number): void {
    const setting = this.getItemSettingWith(path)
    if (setting) this.changeSetting(setting, { locationX: String(x), locationY: String(y) })
  }

  private changeSetting(setting: MarkingSetting, values: MarkingSettingValues): void {
    if (setting.change(values)) MarkingSettingDB.instance.save(setting)
  }
}
