import { makeAutoObservable, observableRef } from 'mobx'
import type { ScreenState } from '../kit/use_screen_state'
import { ZVEventBus, type ZVSubscription } from '../kit/zv_event_bus'
import { FilterRefreshEvent } from '../kit/zv_events'
import { FilterState } from './filter_state'

/** Which of the bar's lists hangs open. */
export type SelectedType = 'grade' | 'subject'

/** The filter that a list goes by now. */
export class FilterBarState implements ScreenState {
  filter: FilterState
  showing: SelectedType | undefined
  private refreshNotify: ZVSubscription | undefined

  constructor(isAllCourse: boolean) {
    this.filter = new FilterState(isAllCourse)
    makeAutoObservable<FilterBarState, 'refreshNotify'>(
      this,
      { filter: observableRef, refreshNotify: false },
      { autoBind: true },
    )
  }

  open(): void {
    this.refreshNotify = ZVEventBus.on(FilterRefreshEvent, () => this.filter.termsChanged())
    void this.filter.options.load()
  }

  close(): void {
    if (this.refreshNotify) ZVEventBus.off(this.refreshNotify)
  }

  setShowing(showing: SelectedType | undefined): void {
    this.showing = showing
  }

  /** The drawer's filter takes the place of the present one. */
  confirm(filter: FilterState): void {
    this.filter = filter
  }
}
