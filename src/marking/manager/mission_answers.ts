import { makeAutoObservable, observableRef } from 'mobx'
import { sumScores } from '../../common/format/exact_numbers'
import type { QorId } from '../../json/qor_json'
import { type MarkingClickType, MarkingSetting } from '../models/marking_setting'
import type { MissionInfo } from '../models/mission_info'
import type { StuAnswers, StuQuestionInfo } from '../models/stu_question_info'
import type { StuQuestionItemInfo } from '../models/stu_question_item_info'
import { isChangedOn, type MarkedBoard } from './marked_board'
import type { MissionList } from './mission_list'
import type { QuestionManager } from './question_manager'

type CurrentGroup = Pick<
  MissionList,
  'getCurrentGroup' | 'getCurrentMissionInfo' | 'currentStuIndex'
>

/** The answers on the screen, and what the teacher gives them. */
export class MissionAnswers {
  /** The answers on the screen. Every load replaces the list. */
  currentStuQuestionInfos: StuAnswers = []
  /** What the teacher gave these has not been submitted yet. They may come again, loaded anew. */
  private readonly unsubmitted = new Map<QorId, StuQuestionInfo>()
  private readonly questions: QuestionManager
  private readonly list: CurrentGroup

  constructor(questions: QuestionManager, list: CurrentGroup) {
    this.questions = questions
    this.list = list
    makeAutoObservable<MissionAnswers, 'unsubmitted' | 'questions' | 'list'>(
      this,
      { currentStuQuestionInfos: observableRef, unsubmitted: false, questions: false, list: false },
      { autoBind: true },
    )
  }

  showAnswers(answers: StuAnswers): void {
    for (const answer of answers) {
      const before = this.unsubmitted.get(answer.markingMissionDetailId)
      if (before && this.goesOn(answer, before)) answer.resume(before)
      this.unsubmitted.set(answer.markingMissionDetailId, answer)
    }
    this.currentStuQuestionInfos = answers
    this.fillWithDefault(() => true)
  }

  /**
   * The server may have a report of the answers on the screen. They come back as it has them, and go on
   * with what they were given if it has none.
   */
  takeAway(): void {
    for (const answer of this.currentStuQuestionInfos) answer.isTakenAway = true
    // until then nobody knows the score of a record
    for (const mission of this.list.getCurrentGroup()) if (mission.hasMarked) mission.save('')
    this.currentStuQuestionInfos = []
  }

  /** A correction was given up when its answer was left, but not when that was taken away. */
  private goesOn(answer: StuQuestionInfo, before: StuQuestionInfo): boolean {
    if (!answer.continues(before)) return false
    const waited = before.isOpen || before.isSentBack
    return before.isTakenAway ? !answer.exception : waited && this.isAwaited(answer)
  }

  /** The current questions are scored in another way now. What is on the screen has followed already. */
  clearOtherScores(): void {
    const questionIds = this.questions.getCurrentQuestionids()
    for (const answer of this.unsubmitted.values()) {
      const isShown = this.currentStuQuestionInfos.includes(answer)
      if (!isShown && questionIds.includes(answer.record.questionId)) answer.clearScores()
    }
  }

  /** The answers on the screen were submitted. */
  forgetShownAnswers(): void {
    for (const answer of this.currentStuQuestionInfos) {
      answer.settle()
      this.forget(answer)
    }
  }

  /** Of the answers on the screen. */
  get shownIds(): readonly QorId[] {
    return this.currentStuQuestionInfos.map((answer) => answer.markingMissionDetailId)
  }

  getCurrentQuestionInfo(): StuQuestionInfo | undefined {
    const isBatch = this.questions.isBatchMode()
    const index = isBatch ? this.list.currentStuIndex : this.questions.currentIndexPath.section
    return this.currentStuQuestionInfos[index]
  }

  getCurrentQuestionItemInfo(): StuQuestionItemInfo | undefined {
    return this.getCurrentQuestionInfo()?.itemInfoList[this.currentRow]
  }

  /** The setting of the current item, as it holds for the answer on the screen. */
  get shownSetting(): MarkingSetting | undefined {
    const setting = this.questions.getCurrentSetting()
    const [answer, ...others] = this.currentStuQuestionInfos
    if (!setting || !answer || others.length > 0 || this.questions.isBatchMode()) return setting
    return MarkingSetting.newSettingFromSetting(setting, answer.ownWay(setting))
  }

  private get currentRow(): number {
    return this.questions.isBatchMode() ? 0 : this.questions.currentIndexPath.row
  }

  // Their scores

  /** How many scores the answers on the screen take. */
  get itemCount(): number {
    return this.currentStuQuestionInfos.flatMap(({ itemInfoList }) => itemInfoList).length
  }

  /** Everything on the screen can be submitted. */
  get currentStusAllMarked(): boolean {
    return this.currentStuQuestionInfos.length > 0 && this.firstToScore < 0
  }

  /**
   * It is also the teacher's. A default, what was sent back, or a score that came with new work waits for
   * a look and a tap on "提交".
   */
  get areAllScoredByTeacher(): boolean {
    return this.currentStuQuestionInfos.every(
      (answer) => this.isReported(answer) || answer.isScoredByTeacher(this.isMarked(answer)),
    )
  }

  /** The place of the first answer without a score. -1: there is none. */
  get firstToScore(): number {
    return this.currentStuQuestionInfos.findIndex((answer) => this.needsScore(answer))
  }

  needsScore(answer: StuQuestionInfo): boolean {
    return this.isReported(answer) ? !this.keepsReport(answer) : !answer.isScored
  }

  /** Nobody works on the problem paper: a score would only take its report. */
  keepsReport(answer: StuQuestionInfo): boolean {
    return this.isReported(answer) && (!answer.isChanged || answer.messageLabel !== '')
  }

  /** Of the answers on the screen, all or those with a saved result: the teacher has changed one. */
  isWaiting(which: 'saved' | 'all', board?: MarkedBoard): boolean {
    const isMeant = (answer: StuQuestionInfo) => which === 'all' || this.isSaved(answer)
    return this.currentStuQuestionInfos.some(
      (answer) => isMeant(answer) && (board ? isChangedOn(board, answer) : answer.isChanged),
    )
  }

  /** Those that were on the screen, with what the teacher gave them. */
  get left(): StuAnswers {
    return [...this.unsubmitted.values()].filter(
      (answer) => !this.currentStuQuestionInfos.includes(answer),
    )
  }

  /** Of the answers that this student was marked for together with this one. */
  idsBeside({ record }: StuQuestionInfo): QorId[] {
    const questionIds = this.questions.getCurrentQuestionids()
    return this.left
      .filter((one) => one.record.stuUserId === record.stuUserId)
      .filter((one) => questionIds.includes(one.record.questionId))
      .map(({ markingMissionDetailId }) => markingMissionDetailId)
  }

  /** The server has a result, or the answer is no longer this teacher's. */
  forget({ markingMissionDetailId }: StuQuestionInfo): void {
    this.unsubmitted.delete(markingMissionDetailId)
  }

  /** Without needless zeros. Empty: there are only problem papers, which have none. */
  getAllItemScore(): string {
    const scored = this.currentStuQuestionInfos.filter((answer) => !this.isReported(answer))
    return scored.length > 0 ? sumScores(scored.map(({ totalScore }) => totalScore)) : ''
  }

  updateCurrentItemScore(score: string): void {
    const answer = this.getCurrentQuestionInfo()
    if (answer) this.setItemScore(answer, this.currentRow, score)
  }

  /** That takes back a report as a problem paper. */
  setItemScore(answer: StuQuestionInfo, indexRow: number, score: string): void {
    this.withdrawReport(answer)
    answer.setItemScore(indexRow, score)
  }

  /** Full scores, or zeros, for the answers that were seen. In a list, problem papers stay what they are. */
  updateAllItemScore(allRight: boolean, isSeen = (_answer: StuQuestionInfo) => true): void {
    for (const answer of this.currentStuQuestionInfos) {
      if (!isSeen(answer) || (this.questions.isBatchMode() && this.keepsReport(answer))) continue
      this.withdrawReport(answer)
      answer.setAllScores(allRight ? 'full' : '0')
    }
  }

  /** The questions of a group were reported together. Click marks begin as on any other answer. */
  private withdrawReport(answer: StuQuestionInfo): void {
    if (!this.isReported(answer)) return
    const setting = this.shownSetting
    const together = this.questions.isBatchMode() ? [answer] : this.currentStuQuestionInfos
    for (const one of together) if (this.isReported(one)) one.withdrawReport()
    if (setting?.appealType === 'click') this.startClickScores(setting.clickType)
  }

  /** Click marks add to nothing, or take away from the full score. Problem papers wait for the first. */
  startClickScores(clickType: MarkingClickType, onlyEmpty = true): void {
    for (const answer of this.currentStuQuestionInfos) {
      if (this.isReported(answer)) continue
      answer.updateScoreWithDefaultSetting(clickType === 'sub' ? 'right' : 'wrong', '', onlyEmpty)
    }
  }

  /** The flag is about the student's work on all questions of the group. */
  setFlag(flag: string): void {
    for (const answer of this.currentStuQuestionInfos) answer.setFlag(flag)
  }

  /** The questions of a group have their pictures in common, on one board. */
  replacePicture(imageUrls: readonly string[], missionDetailId: QorId): void {
    for (const answer of this.currentStuQuestionInfos) {
      answer.replacePicture(imageUrls, missionDetailId)
    }
  }

  /** Clicks no longer make up the scores. Those of a saved result stay, or come back, and a report stays one. */
  updateAllItemScoreWithScore(): void {
    for (const answer of this.currentStuQuestionInfos) {
      if (this.isReported(answer)) continue
      if (this.isSaved(answer)) answer.giveUpStart()
      else answer.emptyScores()
    }
  }

  /** "重阅": forgets the current student's scores and all traces of an earlier marking. */
  resetAllItemsScore(): void {
    const setting = this.questions.getCurrentSetting()
    const mission = this.list.getCurrentMissionInfo()
    if (!mission) return
    mission.markAnew()
    for (const answer of this.answersOf(mission)) answer.clearMarking()
    if (setting?.appealType === 'click') this.startClickScores(setting.clickType)
  }

  /** The default for new answers has changed. What is saved stays. */
  applyDefaultScore(): void {
    this.fillWithDefault((answer) => this.isSaved(answer))
  }

  /** The teacher can leave a problem paper as it is, but not one that others reported. */
  isReported(answer: StuQuestionInfo): boolean {
    const isOwn = answer.messageLabel !== '' || this.isSaved(answer)
    return answer.exception && isOwn && this.questions.paperType !== 'exception'
  }

  /** The answers of the current group are on the screen. */
  isGroupShown(): boolean {
    const answers = this.list.getCurrentGroup().map((mission) => this.answersOf(mission))
    const isComplete = answers.every(({ length }) => length > 0)
    return isComplete && answers.flat().length === this.currentStuQuestionInfos.length
  }

  /** Those on the screen. */
  answersOf({ missionDetailIds }: MissionInfo): StuAnswers {
    return this.currentStuQuestionInfos.filter(({ markingMissionDetailId }) =>
      missionDetailIds.includes(markingMissionDetailId),
    )
  }

  /** The server has a result. The list may not know yet, or alone know of a report that has no scores. */
  private isSaved(answer: StuQuestionInfo): boolean {
    return this.isMarked(answer) || !answer.isOpen
  }

  /** The server waits for a result: it has none, or has sent back the one that it had. */
  isAwaited(answer: StuQuestionInfo): boolean {
    return answer.isOpen || (answer.isSentBack && !this.isMarked(answer))
  }

  /** By the list, or saved on this screen: a score alone may have come with new work. */
  isMarked({ markingMissionDetailId }: StuQuestionInfo): boolean {
    return this.list
      .getCurrentGroup()
      .some(
        ({ hasMarked, missionDetailIds }) =>
          hasMarked && missionDetailIds.includes(markingMissionDetailId),
      )
  }

  private fillWithDefault(onlyEmpty: (answer: StuQuestionInfo) => boolean): void {
    const setting = this.questions.getCurrentSetting()
    if (!setting?.shouldApplyBatchDefault(this.questions.currentQuestionIsFill())) return
    const { defaultValue, defaultScoreValue } = setting
    for (const answer of this.currentStuQuestionInfos) {
      if (this.isReported(answer)) continue
      answer.updateScoreWithDefaultSetting(defaultValue, defaultScoreValue, onlyEmpty(answer))
    }
  }
}
