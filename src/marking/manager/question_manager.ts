import { makeAutoObservable, observableRef } from 'mobx'
import { QorJson, type QorId } from '../../json/qor_json'
import { qorNoNullValue } from '../../json/qor_no_null_value'
import { ExamMarkingNet, type ExamMarkingReply } from '../../net/exam_marking_net'
import type { MarkingSetting, MarkingSettingValues } from './marking_setting'
import { MarkingSettingDB } from './marking_setting_db'
import { Newest } from './newest'
import type { Outcome } from './outcome'
import type { PaperType } from './paper_type'
import {
  findGroupBySeqNames,
  groupQuestions,
  groupToStartWith,
  type QuestionGroup,
} from './question_groups'
import { QuestionInfo } from './question_info'
import type { QuestionItem } from './question_item'
import { isComposition, isFillBlank } from './question_type'

/** A scoring item of the current group: `section` is its question, `row` its place in there. */
export interface QuestionIndexPath {
  readonly section: number
  readonly row: number
}

const firstItem: QuestionIndexPath = { section: 0, row: 0 }

/** The questions that the teacher marks, their groups, and the scoring item under work. */
export class QuestionManager {
  paperId = ''
  paperType: PaperType = 'exam'
  classId: string | undefined = undefined
  questionList: readonly QuestionInfo[] = []
  /** The questions that are marked together. */
  groupList: readonly QuestionGroup[] = []
  /** -1: none. */
  currentGroupIndex = -1
  currentIndexPath = firstItem
  /** The teacher was asked whether to help with this group. */
  assistAlertShown = false

  private readonly loads = new Newest()

  constructor() {
    makeAutoObservable<QuestionManager, 'loads'>(
      this,
      {
        questionList: observableRef,
        groupList: observableRef,
        currentIndexPath: observableRef,
        loads: false,
      },
      { autoBind: true },
    )
  }

  // Loading

  initManagerWithPaperid(
    paperId: string,
    paperType: PaperType,
    classId: string | undefined,
  ): Promise<Outcome> {
    this.paperId = paperId
    this.paperType = paperType
    this.classId = classId
    return this.loadDataFromAPI()
  }

  /**
   * With a question's id, its group is current afterwards. When it is gone, the load fails with
   * "MARKING_QUESTION_NOT_PRESENT".
   */
  async loadDataFromAPI(questionId?: QorId): Promise<Outcome> {
    const isNewest = this.loads.begin()
    const reply = await this.requestGroups()
    if (!isNewest()) return { status: 'outdated' }
    if (reply.status === 'failed') return reply
    const groups = reply.value
    const index =
      questionId === undefined
        ? groupToStartWith(groups, this.paperType)
        : groups.findIndex((group) => group.some((question) => question.questionId === questionId))
    this.replaceGroups(groups, index)
    if (questionId === undefined || index >= 0) return { status: 'done', value: undefined }
    return { status: 'failed', code: 'MARKING_QUESTION_NOT_PRESENT', message: '' }
  }

  /**
   * Whether the group with these question numbers was found again. Without it everything stays as it
   * was, unless another group may take its place.
   */
  async refreshQuestionListBySeqNames(
    seqNames: readonly string[],
    allowFallback: boolean,
  ): Promise<Outcome<boolean>> {
    const isNewest = this.loads.begin()
    const reply = await this.requestGroups()
    if (!isNewest()) return { status: 'outdated' }
    if (reply.status === 'failed') return reply
    const groups = reply.value
    const found = findGroupBySeqNames(groups, seqNames)
    const index = found < 0 && allowFallback ? groupToStartWith(groups, this.paperType) : found
    if (index >= 0) {
      this.replaceGroups(groups, index)
      this.selectedQuestionAtIndex(index)
    }
    return { status: 'done', value: found >= 0 }
  }

  /** Asks anew whether others may help with the current question. */
  async updateCurrentSingleQuestionInfo(): Promise<Outcome> {
    const [question] = this.getCurrentQuestions()
    if (!question) return { status: 'outdated' }
    const reply = await ExamMarkingNet.getQuestionDetail(
      this.paperId,
      question.questionId,
      ({ assist }) => question.setAssist(qorNoNullValue(assist, 'flag')),
    )
    return question === this.getCurrentQuestions()[0] ? reply : { status: 'outdated' }
  }

  private async requestGroups(): Promise<ExamMarkingReply<QuestionGroup[]>> {
    const { paperId, paperType, classId } = this
    const reply = await ExamMarkingNet.getQuestionInfo(
      paperId,
      classId,
      paperType,
      (map) => new QuestionInfo(map, paperType, QorJson.id(paperId)),
    )
    if (reply.status === 'failed') return reply
    const items = reply.value.flatMap((question) => question.items)
    await MarkingSettingDB.instance.restore(items.map(({ setting }) => setting))
    this.keepSettings(reply.value)
    const groups = groupQuestions(reply.value, paperType)
    for (const group of groups) this.fitSettings(group)
    return { status: 'done', value: groups }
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

  /** "第12题", or "第3~5题" for a group. */
  currentQuestionName(): string {
    const names = this.getCurrentQuestionSeqNames()
    if (names.length === 0) return ''
    return `第${names.length === 1 ? names[0] : `${names[0]}~${names.at(-1)}`}题`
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

  hasNextQuestionCanAppeal(): boolean {
    return this.groupList.slice(this.currentGroupIndex + 1).some(([first]) => first?.canAppeal)
  }

  currentQuestionIsFill(): boolean {
    return isFillBlank(this.getCurrentQuestions()[0]?.questionTypeCode ?? '')
  }

  /** Several students can be marked at once: each has one small answer with one score. */
  currentQuestionCanClickMarking(): boolean {
    const [question, ...others] = this.getCurrentQuestions()
    if (!question || others.length > 0) return false
    const { items, imgCount, questionTypeCode } = question
    return items.length <= 1 && imgCount <= 1 && !isComposition(questionTypeCode)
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

  jumpToFistItem(): void {
    this.currentIndexPath = firstItem
  }

  jumpToNextItem(): void {
    this.currentIndexPath = this.itemAfterCurrent() ?? this.currentIndexPath
  }

  nextQuestion(): void {
    this.selectedQuestionAtIndex(this.currentGroupIndex + 1)
  }

  /** A list that is on its way still knows the former question as the current one. */
  selectedQuestionAtIndex(index: number): void {
    this.loads.cancel()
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
