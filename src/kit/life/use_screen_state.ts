import { useEffect, useState } from 'react'
import { useLayerSignal } from '../navigation/zv_navigator_view'

/**
 * The state of a screen. Its constructor only sets fields; what subscribes, asks the server or
 * starts a timer belongs to `open`, and ends with the signal: when the screen's layer closes, by
 * whomever, or its view is taken away.
 */
export interface ScreenState {
  open?(signal: AbortSignal): void
}

/** Keeps a screen's state for as long as the screen is on the stack, and opens it exactly once. */
export function useScreenState<T extends ScreenState>(make: () => T): T {
  const layerSignal = useLayerSignal()
  const [life] = useState(() => new ScreenLife(make()))
  useEffect(() => life.enter(layerSignal), [life, layerSignal])
  return life.state
}

/**
 * React's development mode mounts every view twice. The second mount comes at once, so a state is
 * closed only when its view is still gone a moment later.
 */
class ScreenLife<T extends ScreenState> {
  readonly state: T
  private phase: 'new' | 'open' | 'leaving' | 'closed' = 'new'
  private view = new AbortController()

  constructor(state: T) {
    this.state = state
  }

  enter(layerSignal: AbortSignal | undefined): () => void {
    const isNew = this.phase === 'new' || this.phase === 'closed'
    this.phase = 'open'
    if (isNew) this.open(layerSignal)
    return () => this.leave()
  }

  private open(layerSignal: AbortSignal | undefined): void {
    if (layerSignal?.aborted) return
    const view = new AbortController()
    this.view = view
    layerSignal?.addEventListener('abort', () => view.abort(), { signal: view.signal })
    this.state.open?.(view.signal)
  }

  private leave(): void {
    this.phase = 'leaving'
    queueMicrotask(() => {
      if (this.phase !== 'leaving') return
      this.phase = 'closed'
      this.view.abort()
    })
  }
}
