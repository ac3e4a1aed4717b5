import { reaction } from 'mobx'
import { after } from '../life/lifetime'
import { zvNavigator } from './zv_navigator'

/** Runs `step` whenever the page that is on top now comes to the top again. */
export function onReturn(step: () => void, signal: AbortSignal): void {
  const page = zvNavigator.topPage
  reaction(
    () => zvNavigator.topPage === page,
    // the events of the screen that has closed are heard first
    (isBack) => isBack && after(0, step, signal),
    { signal },
  )
}
