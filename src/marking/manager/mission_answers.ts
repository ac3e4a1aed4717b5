import { makeAutoObservable, observableRef } from 'mobx'
import { sumScores } from '../../common/format/exact_numbers'
import type { QorId } from '../../json/qor_json'
import { type MarkingClickType, MarkingSetting } from '../models/marking_setting'
import type { MissionInfo } from '../models/mission_info'
import type { StuAnswers, StuQuestionInfo } from '../models/stu_question_info'
import type { StuQuestionItemInfo } from '../models/stu_question_item_info'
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
      if (before) answer.resume(before, this.questions.isBatchMode())
      this.unsubmitted.set(answer.markingMissionDetailId, answer)
    }
    this.currentStuQuestionInfos = answers
    this.fillWithDefault(() => true)
  }

  /** The current questions are scored in another way now. What is on the screen has followed already. */
  clearOtherScores(): void {
    const questionIds = this.questions.getCurrentQuestionids()
    for (const answer of this.unsubmitted.values()) {
      const isShown = this.currentStuQuestionInfos.includes(answer)
      if (!isShown && questionIds.includes(answer.record.questionId)) answer.clearScores()
    }
  }

  /** What the answers on the screen have is not the teacher's, or was submitted. */
  settle(): void {
    for (const answer of this.currentStuQuestionInfos) answer.settle()
  }

  /** The answers on the screen were submitted. */
  forgetShownAnswers(): void {
    this.settle()
    for (const answer of this.currentStuQuestionInfos) this.forget(answer)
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

  /** The place of the first answer without a score. -1: there is none. */
  get firstToScore(): number {
    return this.currentStuQuestionInfos.findIndex(
      (answer) => !answer.isScored && !this.isReported(answer),
    )
  }

  /** Of the answers on the screen, all or those with a saved result: the teacher has changed one. */
  isWaiting(which: 'saved' | 'all', hasNewStrokes: boolean): boolean {
    // the list may not know yet that there is a result
    const isMeant = (answer: StuQuestionInfo) =>
      which === 'all' || !answer.isOpen || this.isSaved(answer)
    return this.currentStuQuestionInfos.some(
      (answer) => isMeant(answer) && (answer.isChanged || hasNewStrokes),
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

  /** Without needless zeros. */
  getAllItemScore(): string {
    return sumScores(this.currentStuQuestionInfos.map(({ totalScore }) => totalScore))
  }

  /** In a batch, that takes back a report as a problem paper. */
  updateCurrentItemScore(score: string): void {
    const answer = this.getCurrentQuestionInfo()
    answer?.setItemScore(this.currentRow, score)
    if (this.questions.isBatchMode()) answer?.withdrawReport()
  }

  /** Full scores, or zeros, for the answers that were seen. A problem paper has no score. */
  updateAllItemScore(allRight: boolean, isSeen = (_answer: StuQuestionInfo) => true): void {
    for (const answer of this.currentStuQuestionInfos) {
      if (!this.isReported(answer) && isSeen(answer)) answer.setAllScores(allRight ? 'full' : '0')
    }
  }

  /** Click marks add to nothing, or take away from the full score. What has a score keeps it. */
  startClickScores(clickType: MarkingClickType): void {
    for (const answer of this.currentStuQuestionInfos) {
      answer.updateScoreWithDefaultSetting(clickType === 'sub' ? 'right' : 'wrong', '', true)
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

  /** Empties the scores. */
  updateAllItemScoreWithScore(): void {
    for (const answer of this.currentStuQuestionInfos) answer.setAllScores('')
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
    this.clearOtherScores()
    this.fillWithDefault((answer) => this.isSaved(answer))
  }

  /** In a batch the teacher can leave a problem paper as it is, but not one that others reported. */
  isReported(answer: StuQuestionInfo): boolean {
    const isOwn = answer.messageLabel !== '' || this.isSaved(answer)
    return answer.exception && isOwn && this.questions.isBatchMode()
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

  private isSaved({ markingMissionDetailId }: StuQuestionInfo): boolean {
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
