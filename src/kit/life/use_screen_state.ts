import { useEffect, useMemo, useState } from 'react'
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
  const life = useLife(make)
  useEffect(() => life.enter(layerSignal), [life, layerSignal])
  return life.state
}

const useLife: typeof useKeptLife = import.meta.hot ? useEditedLife : useKeptLife

function useKeptLife<T extends ScreenState>(make: () => T): ScreenLife<T> {
  return useState(() => new ScreenLife(make()))[0]
}

/**
 * While developing: an edit of the state's class, or of what it imports, starts the state anew; an
 * edit of the view keeps it, unless it is a plain object, which doesn't tell whether it was edited.
 */
function useEditedLife<T extends ScreenState>(make: () => T): ScreenLife<T> {
  // oxlint-disable-next-line react/memo-dependencies, react-hooks/exhaustive-deps -- React asks anew after each hot update
  const state = useMemo(() => make(), [])
  const [life, setLife] = useState(() => new ScreenLife(state))
  const { constructor } = state
  if (state === life.state) return life
  if (constructor === life.state.constructor && constructor !== Object) return life
  const edited = new ScreenLife(state)
  setLife(edited)
  return edited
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
