import { makeAutoObservable, observable } from 'mobx'
import type { QorId } from '../../json/qor_json'
import type { QorFailure } from '../../net/ask'
import { nextOpen } from './next_open'

/** What has become of the submits of a marking screen, answer by answer. */
export class SubmitFates {
  /** The server has a result that the lists don't know, or may have one: they are to load again. */
  hasCommitted = false
  private readonly refused = observable.set<QorId>()
  private readonly unanswered = observable.set<QorId>()
  /** Since the last save. */
  private readonly passed = new Set<unknown>()

  constructor() {
    makeAutoObservable<SubmitFates, 'refused' | 'unanswered' | 'passed'>(this, {
      refused: false,
      unanswered: false,
      passed: false,
    })
  }

  saved(ids: readonly QorId[]): void {
    this.hasCommitted = true
    this.passed.clear()
    for (const id of ids) this.refused.delete(id)
    this.loaded(ids)
  }

  /** The server has told what it has of these, so that no reply is missed any more. */
  loaded(ids: readonly QorId[]): void {
    for (const id of ids) this.unanswered.delete(id)
  }

  failed(ids: readonly QorId[], { response, isUnknown }: QorFailure): void {
    if (isUnknown || response) this.hasCommitted = true
    for (const id of ids) {
      if (isUnknown) this.unanswered.add(id)
      if (response) this.refused.add(id)
    }
  }

  /** One of them can't be saved as it is, perhaps never. */
  isRefused(ids: readonly QorId[]): boolean {
    return ids.some((id) => this.refused.has(id))
  }

  /** The server may have another result of one of them than is known here. */
  isInDoubt(ids: readonly QorId[]): boolean {
    return ids.some((id) => this.unanswered.has(id))
  }

  /**
   * Where the teacher gets past one that can't be marked now. Each of the others that wait comes once;
   * then it is -1, and they can come again.
   */
  nextPast<T>(all: readonly T[], place: number, waits: (one: T) => boolean): number {
    const { passed } = this
    passed.add(all[place])
    const next = nextOpen(all, place, (one) => waits(one) && !passed.has(one))
    if (next < 0) for (const one of all) passed.delete(one)
    return next
  }
}
