import { useEffect, useState } from 'react'

/**
 * The state of a screen. Its constructor only sets fields; what subscribes, asks the server or
 * starts a timer belongs to `open`, and `close` ends it.
 */
export interface ScreenState {
  open?(): void
  close?(): void
}

/** Keeps a screen's state for as long as the screen is on the stack, and opens it exactly once. */
export function useScreenState<T extends ScreenState>(make: () => T): T {
  const [life] = useState(() => new ScreenLife(make()))
  useEffect(() => life.enter(), [life])
  return life.state
}

/**
 * React's development mode mounts every view twice. The second mount comes at once, so a state is
 * closed only when its view is still gone a moment later.
 */
class ScreenLife<T extends ScreenState> {
  readonly state: T
  private phase: 'new' | 'open' | 'leaving' | 'closed' = 'new'

  constructor(state: T) {
    this.state = state
  }

  enter(): () => void {
    const isNew = this.phase === 'new' || this.phase === 'closed'
    this.phase = 'open'
    if (isNew) this.state.open?.()
    return () => this.leave()
  }

  private leave(): void {
    this.phase = 'leaving'
    queueMicrotask(() => {
      if (this.phase !== 'leaving') return
      this.phase = 'closed'
      this.state.close?.()
    })
  }
}
