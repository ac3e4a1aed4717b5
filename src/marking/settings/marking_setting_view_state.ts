import { makeAutoObservable } from 'mobx'
import { ZVToast } from '../../kit/feedback/zv_toast'
import { type MarkingClickType, MarkingSetting, type MarkingType } from '../models/marking_setting'
import type { PaperType } from '../models/paper_type'
import {
  joinValues,
  scoreSteps,
  shortScore,
  splitValues,
  switchValue,
} from '../controls/scores/score_values'

/** What the choice of settings depends on. */
export interface MarkingSettingQuestion {
  paperType: PaperType
  /** Of the scoring item. */
  fullScore: string
  /** The only scores that the item may get. Empty: any. */
  appointScores: readonly string[]
  isFill: boolean
  /** Several questions are marked together. */
  isGroup: boolean
  /** Several students can be marked at once. */
  canClickMarking: boolean
  doubleMarking: boolean
  /** The student on the screen has a saved result. */
  hasMarked: boolean
}

/** A value that a tap on the answer can place, such as "+1". */
export interface ClickScoreModel {
  readonly score: string
  selected: boolean
}

const fixedClickScores = ['+0', '+1', '+2', '+3', '-1', '-2', '-3']

/** The edits of the settings sheet. They are made on a copy. */
export class MarkingSettingViewState {
  readonly question: MarkingSettingQuestion
  readonly setting: MarkingSetting
  /** The common scores, in the order in which they were chosen. */
  points: string[]
  clickScores: Record<MarkingClickType, ClickScoreModel[]>
  customScore = ''
  /** The sheet was opened for questions whose answers are on the screen together. */
  private readonly isGroupMarking: boolean

  constructor(setting: MarkingSetting, question: MarkingSettingQuestion) {
    this.question = { ...question, fullScore: shortScore(question.fullScore) }
    this.setting = MarkingSetting.newSettingFromSetting(setting)
    this.isGroupMarking = question.isGroup && setting.batchMode === '0'
    this.points = splitValues(setting.pointsStr)
    this.clickScores = {
      plus: readClickScores(setting.clickPlusScoreStr, setting.selectedClickPlusScoreStr),
      sub: readClickScores(setting.clickSubScoreStr, setting.selectedClickSubScoreStr),
    }
    makeAutoObservable<MarkingSettingViewState, 'isGroupMarking'>(
      this,
      { question: false, setting: false, isGroupMarking: false },
      { autoBind: true },
    )
  }

  // What is on offer

  get isExam(): boolean {
    return this.question.paperType === 'exam'
  }

  get isBatch(): boolean {
    return this.setting.batchMode === '1'
  }

  get hasAppointScore(): boolean {
    return this.question.appointScores.length > 0
  }

  get appealTypes(): MarkingType[] {
    if (this.question.isFill && !this.isBatch) return ['right', 'score']
    return this.isExam && !this.isBatch ? ['score', 'click'] : ['score']
  }

  /** Click marks lie on one answer and make up the score of one question. */
  get canClick(): boolean {
    return !this.question.doubleMarking && !this.hasAppointScore && !this.question.isGroup
  }

  get canAutoSubmit(): boolean {
    const isClick = this.setting.appealType === 'click'
    return !this.isGroupMarking && !isClick && !this.question.hasMarked
  }

  get pointsOnOffer(): string[] {
    return scoreSteps(this.setting.step, this.question.fullScore)
  }

  get offeredClickScores(): ClickScoreModel[] {
    return this.clickScores[this.setting.clickType]
  }

  /** Answers can have a score before they are marked. */
  get hasDefault(): boolean {
    return this.isExam && this.setting.shouldApplyBatchDefault(this.question.isFill)
  }

  /** Submitting by itself would submit the defaults before they are looked at. */
  get canHaveDefault(): boolean {
    return !this.isBatch || !this.setting.autoSubmit
  }

  get defaultScores(): readonly string[] {
    const { appointScores, fullScore } = this.question
    if (this.hasAppointScore) return appointScores
    const halves = scoreSteps('0.5', fullScore).filter((score) => Number(score) % 0.5 === 0)
    return halves.map((score) => Number(score).toFixed(1))
  }

  // Edits

  chooseBatchMode(batchMode: '0' | '1'): void {
    const { setting } = this
    setting.switchBatchMode(batchMode)
    if (batchMode === '0') setting.change({ appealCount: 1 })
    else setting.change({ appealCount: Math.max(setting.appealCount, 3), appealType: 'score' })
  }

  chooseAppealType(appealType: MarkingType): void {
    this.setting.change({ appealType })
    if (appealType === 'right') this.setting.change({ defaultValue: 'none' })
  }

  switchAutoSubmit(): void {
    this.setting.change({ autoSubmit: !this.setting.autoSubmit })
    if (!this.canHaveDefault) this.setting.change({ defaultValue: 'none' })
  }

  /** Common scores that the new step does not reach are dropped. */
  chooseStep(step: number): void {
    this.setting.change({ step: step.toFixed(1) })
    const reached = this.pointsOnOffer.slice(1)
    this.points = this.points.filter((point) => reached.includes(point))
  }

  switchPoint(point: string): void {
    this.points = switchValue(this.points, point)
  }

  switchClickScore(clickScore: ClickScoreModel): void {
    clickScore.selected = !clickScore.selected
  }

  canRemove({ score }: ClickScoreModel): boolean {
    return !fixedClickScores.includes(score)
  }

  removeClickScore(clickScore: ClickScoreModel): void {
    const { clickType } = this.setting
    this.clickScores[clickType] = this.offeredClickScores.filter((one) => one !== clickScore)
  }

  setCustomScore(text: string): void {
    this.customScore = text
  }

  saveCustomScore(): void {
    const value = Number(this.customScore)
    const isOnStep = value > 0 && Number.isInteger(value * 2) && !this.customScore.endsWith('.')
    if (!isOnStep) {
      ZVToast.show('请输入0.5的倍数')
      return
    }
    if (this.offeredClickScores.some(({ score }) => Math.abs(Number(score)) === value)) {
      ZVToast.show('该分值已存在')
      return
    }
    const sign = this.setting.clickType === 'plus' ? '+' : '-'
    this.offeredClickScores.push({ score: `${sign}${value}`, selected: false })
    this.customScore = ''
  }

  /** The edited setting, unless something is missing from it. */
  confirm(): MarkingSetting | undefined {
    const { setting, points } = this
    setting.change({ pointsStr: joinValues(points) })
    if (setting.appealType === 'click' && !this.saveClickScores()) {
      ZVToast.show('请选择打分分值')
      return undefined
    }
    const { defaultValue, defaultScoreValue } = setting
    if (this.hasDefault && defaultValue === 'score' && defaultScoreValue === '') {
      ZVToast.show('请选择分值')
      return undefined
    }
    return setting
  }

  /** Whether any is selected. */
  private saveClickScores(): boolean {
    const all = writeClickScores(this.offeredClickScores)
    const selected = writeClickScores(this.offeredClickScores.filter((one) => one.selected))
    this.setting.change(
      this.setting.clickType === 'plus'
        ? { clickPlusScoreStr: all, selectedClickPlusScoreStr: selected }
        : { clickSubScoreStr: all, selectedClickSubScoreStr: selected },
    )
    return selected !== ''
  }
}

function readClickScores(list: string, selectedList: string): ClickScoreModel[] {
  const selected = splitValues(selectedList)
  return splitValues(list).map((score) => ({ score, selected: selected.includes(score) }))
}

function writeClickScores(clickScores: ClickScoreModel[]): string {
  return clickScores.map(({ score }) => score).join(',')
}
