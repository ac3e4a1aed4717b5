import { setMaxListeners } from 'node:events'
import { onTestFinished } from 'vitest'

/** The life of a screen in a test: `state.open(life.signal)`. It ends with the test at the latest. */
export function screenLife(): AbortController {
  const life = new AbortController()
  // or Node takes a busy screen for a leak
  setMaxListeners(0, life.signal)
  onTestFinished(() => life.abort())
  return life
}
