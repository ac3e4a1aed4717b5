import { vi } from 'vitest'

/** Lets everything happen that needs no further reply. Fake timers move on by `milliseconds`. */
export async function settle(milliseconds = 0): Promise<void> {
  if (vi.isFakeTimers()) await vi.advanceTimersByTimeAsync(milliseconds)
  else await new Promise((resolve) => setTimeout(resolve, milliseconds))
}
