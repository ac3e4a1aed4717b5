import { makeAutoObservable, observableRef } from 'mobx'
import type { QorId } from '../../json/qor_json'
import { AssistMarking } from './assist_marking'
import { MarkingActivity } from './marking_activity'
import { MarkingRequests, type StuAnswers } from './marking_requests'
import { allScores, groupMissions, type MissionGroup, siftMissions } from './mission_groups'
import type { MissionInfo } from './mission_info'
import { MissionLoading } from './mission_loading'
import { MissionRecords } from './mission_records'
import { MissionSubmission } from './mission_submission'
import type { QuestionManager } from './question_manager'
import { sumScores } from './score_text'
import type { StuQuestionInfo } from './stu_question_info'
import type { StuQuestionItemInfo } from './stu_question_item_info'

/** The students to mark: which of them are on the screen, and what the teacher gives them. */
export class MissionManager {
  readonly manager: QuestionManager
  readonly activity = new MarkingActivity()
  readonly loading: MissionLoading
  readonly submission: MissionSubmission
  readonly assist: AssistMarking
  readonly records: MissionRecords

  /** In the server's order, then those taken over from others. */
  missions: MissionGroup = []
  /** The missions that are on the screen together. With a score filter, only those it lets pass. */
  missionGroups: readonly MissionGroup[] = []
  selectedScore = allScores
  /** -1: none. */
  currentGroupIndex = -1
  currentStuIndex = -1
  /** The answers on the screen. Every load replaces the list. */
  currentStuQuestionInfos: StuAnswers = []
  /** What the teacher gave these has not been submitted yet. They may come again, loaded anew. */
  private readonly unsubmitted = new Map<QorId, StuQuestionInfo>()

  constructor(manager: QuestionManager) {
    this.manager = manager
    const requests = new MarkingRequests(manager)
    this.loading = new MissionLoading(this, requests)
    this.submission = new MissionSubmission(this)
    this.assist = new AssistMarking(this, requests)
    this.records = new MissionRecords(this)
    makeAutoObservable<MissionManager, 'unsubmitted'>(
      this,
      {
        manager: false,
        activity: false,
        loading: false,
        submission: false,
        assist: false,
        records: false,
        missions: observableRef,
        missionGroups: observableRef,
        currentStuQuestionInfos: observableRef,
        unsubmitted: false,
      },
      { autoBind: true },
    )
  }

  // Which students

  setMissions(missions: MissionGroup): void {
    for (const [index, mission] of missions.entries()) mission.setIndex(index)
    this.missions = missions
  }

  resetMissionContext(): void {
    this.missions = []
    this.selectedScore = allScores
    this.currentStuQuestionInfos = []
    this.locationFirstMission()
  }

  siftByScore(score: string): void {
    this.selectedScore = score
    this.locationFirstMission()
  }

  /**
   * Cuts the missions into groups and goes to the first one to mark, or else to the last. Needed when
   * the number of students on the screen has changed, or scores under a filter.
   */
  locationFirstMission(): void {
    this.assist.forget()
    const missions = siftMissions(this.missions, this.selectedScore)
    this.missionGroups = groupMissions(missions, this.manager.currentGroupSize())
    const unmarked = this.missionGroups.findIndex(([first]) => first && !first.hasMarked)
    this.showGroup(unmarked >= 0 ? unmarked : this.missionGroups.length - 1)
  }

  nextGroup(): void {
    if (this.currentGroupIndex < this.missionGroups.length - 1) {
      this.showGroup(this.currentGroupIndex + 1)
    }
  }

  lastGroup(): void {
    const index = this.currentGroupIndex - 1
    if (index < 0) return
    this.assist.removeUnMarkedAssistMissions()
    this.showGroup(index)
  }

  jumpToFirstMarkedMission(): void {
    this.showGroup(0)
  }

  /** What was asked for another group no longer counts. */
  showGroup(index: number, stuIndex = 0): void {
    this.activity.cancel()
    this.currentGroupIndex = index
    this.currentStuIndex = index < 0 ? -1 : stuIndex
    this.manager.jumpToFistItem()
  }

  selectNextStu(): void {
    if (!this.currentMissionIsLast()) this.currentStuIndex++
  }

  selectStuQuestionAtIndex(index: number): void {
    this.currentStuIndex = index
  }

  currentMissionIsLast(): boolean {
    return this.currentStuIndex + 1 >= this.getCurrentGroup().length
  }

  missionsAllMarked(): boolean {
    return this.missions.every(({ hasMarked }) => hasMarked)
  }

  getCurrentGroup(): MissionGroup {
    return this.missionGroups[this.currentGroupIndex] ?? []
  }

  getCurrentMissionInfo(): MissionInfo | undefined {
    return this.getCurrentGroup()[this.currentStuIndex]
  }

  // Their answers

  showAnswers(answers: StuAnswers): void {
    for (const answer of answers) {
      const before = this.unsubmitted.get(answer.markingMissionDetailId)
      if (before) answer.resume(before, this.manager.isBatchMode())
      this.unsubmitted.set(answer.markingMissionDetailId, answer)
    }
    this.currentStuQuestionInfos = answers
    this.fillWithDefault(() => true)
  }

  /** Scores are given in another way now. Those on the screen have followed already. */
  clearOtherScores(): void {
    for (const answer of this.unsubmitted.values()) {
      if (!this.currentStuQuestionInfos.includes(answer)) answer.clearScores()
    }
  }

  /** The answers on the screen were submitted. */
  forgetShownAnswers(): void {
    for (const { markingMissionDetailId } of this.currentStuQuestionInfos) {
      this.unsubmitted.delete(markingMissionDetailId)
    }
  }

  getCurrentQuestionInfo(): StuQuestionInfo | undefined {
    const isBatch = this.manager.isBatchMode()
    const index = isBatch ? this.currentStuIndex : this.manager.currentIndexPath.section
    return this.currentStuQuestionInfos[index]
  }

  getCurrentQuestionItemInfo(): StuQuestionItemInfo | undefined {
    return this.getCurrentQuestionInfo()?.itemInfoList[this.currentRow]
  }

  private get currentRow(): number {
    return this.manager.isBatchMode() ? 0 : this.manager.currentIndexPath.row
  }

  // Their scores

  /** Everything on the screen can be submitted. */
  get currentStusAllMarked(): boolean {
    const answers = this.currentStuQuestionInfos
    return (
      answers.length > 0 && answers.every((answer) => answer.isScored || this.isReported(answer))
    )
  }

  /** Without needless zeros. */
  getAllItemScore(): string {
    return sumScores(this.currentStuQuestionInfos.map(({ totalScore }) => totalScore))
  }

  /** In a batch, that takes back a report as a problem paper. */
  updateCurrentItemScore(score: string): void {
    const answer = this.getCurrentQuestionInfo()
    answer?.setItemScore(this.currentRow, score)
    if (this.manager.isBatchMode()) answer?.withdrawReport()
  }

  /** Full scores, or zeros. A problem paper has no score. */
  updateAllItemScore(allRight: boolean): void {
    for (const answer of this.currentStuQuestionInfos) {
      if (!this.isReported(answer)) answer.setAllScores(allRight ? 'full' : '0')
    }
  }

  /** Empties the scores. */
  updateAllItemScoreWithScore(): void {
    for (const answer of this.currentStuQuestionInfos) answer.setAllScores('')
  }

  /** "重阅": forgets the scores and all traces of an earlier marking. */
  resetAllItemsScore(): void {
    const setting = this.manager.getCurrentSetting()
    for (const mission of this.getCurrentGroup()) mission.markAnew()
    for (const answer of this.currentStuQuestionInfos) answer.clearMarking()
    if (setting?.appealType === 'click') this.updateAllItemScore(setting.clickType === 'sub')
  }

  /** The default for new answers has changed. What is saved stays. */
  applyDefaultScore(): void {
    this.clearOtherScores()
    this.fillWithDefault((answer) => this.isSaved(answer))
  }

  /** In a batch the teacher can leave a problem paper as it is, but not one that others reported. */
  isReported(answer: StuQuestionInfo): boolean {
    const isOwn = answer.messageLabel !== '' || this.isSaved(answer)
    return answer.exception && isOwn && this.manager.isBatchMode()
  }

  /** The answers of the current group are on the screen. */
  isGroupShown(): boolean {
    const answers = this.getCurrentGroup().map((mission) => this.answersOf(mission))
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
    return this.getCurrentGroup().some(
      ({ hasMarked, missionDetailIds }) =>
        hasMarked && missionDetailIds.includes(markingMissionDetailId),
    )
  }

  private fillWithDefault(onlyEmpty: (answer: StuQuestionInfo) => boolean): void {
    const setting = this.manager.getCurrentSetting()
    if (!setting?.shouldApplyBatchDefault(this.manager.currentQuestionIsFill())) return
    const { defaultValue, defaultScoreValue } = setting
    for (const answer of this.currentStuQuestionInfos) {
      if (this.isReported(answer)) continue
      answer.updateScoreWithDefaultSetting(defaultValue, defaultScoreValue, onlyEmpty(answer))
    }
  }
}
