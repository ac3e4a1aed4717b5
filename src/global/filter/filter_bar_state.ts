import { makeAutoObservable, observableRef } from 'mobx'
import type { ScreenState } from '../../kit/life/use_screen_state'
import { ZVEventBus } from '../../kit/events/zv_event_bus'
import { FilterRefreshEvent } from './filter_events'
import type { FilterChoice, FilterOption } from './filter_choice'
import { FilterState } from './filter_state'

/** Which of the bar's lists is opened. */
export type SelectedType = 'grade' | 'subject'

/** The filter by which a list goes now. */
export class FilterBarState implements ScreenState {
  filter: FilterState
  showing: SelectedType | undefined
  private readonly callback: (choice: FilterChoice) => void

  constructor(isAllCourse: boolean, callback: (choice: FilterChoice) => void) {
    this.filter = new FilterState(isAllCourse)
    this.callback = callback
    makeAutoObservable<FilterBarState, 'callback'>(
      this,
      { filter: observableRef, callback: false },
      { autoBind: true },
    )
  }

  open(signal: AbortSignal): void {
    ZVEventBus.on(FilterRefreshEvent, () => this.filter.termsChanged(), signal)
    void this.filter.options.load()
  }

  setShowing(showing: SelectedType | undefined): void {
    this.showing = showing
  }

  choose(type: SelectedType, option: FilterOption): void {
    this.filter.choose(type, option)
    this.callback(this.filter.choice)
  }

  /** What was chosen in the drawer takes the place of the present filter. */
  confirm(filter: FilterState): void {
    this.filter = filter
    this.callback(filter.choice)
  }
}
