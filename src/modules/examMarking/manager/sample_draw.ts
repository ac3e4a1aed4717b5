import { makeAutoObservable, observableRef } from 'mobx'
import type { SampleStuQuestionInfoModel } from '../models/sample_models'

/** A drawn answer, with its source as the server names it: 1 marking, 2 arbitration. */
export type SampledAnswer = SampleStuQuestionInfoModel & { type: 1 | 2 }

/** The answers of one draw, shown one at a time in random order. */
export class SampleDraw {
  /** How many were drawn. */
  readonly size: number
  /** Not passed over yet. An answer stays here until the user moves on from it. */
  private candidateList: readonly SampledAnswer[]
  private shownList: readonly SampledAnswer[] = []
  private currentStuIndex = -1

  constructor(answers: readonly SampledAnswer[]) {
    this.size = answers.length
    this.candidateList = answers
    this.pick()
    makeAutoObservable<SampleDraw, 'candidateList' | 'shownList'>(
      this,
      { size: false, candidateList: observableRef, shownList: observableRef },
      { autoBind: true },
    )
  }

  get current(): SampledAnswer | undefined {
    return this.shownList[this.currentStuIndex]
  }

  get hasLast(): boolean {
    return this.currentStuIndex > 0
  }

  get hasNext(): boolean {
    return this.currentStuIndex < this.shownList.length - 1
  }

  lastStuQuestion(): void {
    if (this.hasLast) this.currentStuIndex--
  }

  nextStuQuestion(): void {
    if (this.hasNext) this.currentStuIndex++
  }

  /** Whether another answer was left. */
  passOver(): boolean {
    this.candidateList = this.candidateList.filter((one) => one !== this.current)
    return this.pick()
  }

  /** The answer was sent back. It may have been shown more than once. */
  remove({ markingMissionDetailId }: SampledAnswer): void {
    const isOther = (one: SampledAnswer) => one.markingMissionDetailId !== markingMissionDetailId
    this.candidateList = this.candidateList.filter(isOther)
    this.shownList = this.shownList.filter(isOther)
    if (!this.pick()) this.currentStuIndex = this.shownList.length - 1
  }

  private pick(): boolean {
    const picked = this.candidateList[Math.floor(Math.random() * this.candidateList.length)]
    if (!picked) return false
    this.shownList = [...this.shownList, picked]
    this.currentStuIndex = this.shownList.length - 1
    return true
  }
}
