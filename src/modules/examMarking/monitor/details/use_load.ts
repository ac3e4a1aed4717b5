import { QorLoad } from '../../../../common/load/qor_load'
import { useScreenState } from '../../../../kit/life/use_screen_state'
import type { QorAnswer } from '../../../../net/ask'

/** The whole state of a screen that only shows what it loads when it opens. */
export function useLoad<T>(fetch: (signal: AbortSignal) => Promise<QorAnswer<T>>): QorLoad<T> {
  return useScreenState(() => {
    const load = new QorLoad((_: void, signal) => fetch(signal))
    return { load, open: (signal: AbortSignal) => void load.endWith(signal).start() }
  }).load
}
