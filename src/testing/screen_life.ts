import { setMaxListeners } from 'node:events'
import { onTestFinished } from 'vitest'
import type { ScreenState } from '../kit/life/use_screen_state'
import { settle } from './settle'

/** The life of a screen in a test: `state.open(life.signal)`. It ends with the test at the latest. */
export function screenLife(): AbortController {
  const life = new AbortController()
  // or Node takes a busy screen for a leak
  setMaxListeners(0, life.signal)
  onTestFinished(() => life.abort())
  return life
}

/** Opens a screen's state for the rest of the test, and lets its first replies arrive. */
export async function opened<State extends ScreenState>(state: State): Promise<State> {
  state.open?.(screenLife().signal)
  await settle()
  return state
}
