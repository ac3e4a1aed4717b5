import { host } from '../../host/current_host'
import type { SystemBars } from '../../host/host'
import { onEnd } from './lifetime'

export interface DisplayWish {
  orientation: 'any' | 'portrait' | 'landscape'
  /** The user asked for it in a setting. */
  isChosen?: boolean
  /** Absent: none in landscape, all otherwise. */
  systemBars?: SystemBars
}

const wishes = new Map<AbortSignal, DisplayWish>()

/**
 * Asks for a shape of the screen for as long as `signal` lives; a further wish with the same signal
 * replaces the earlier one. The screen that began to wish last has its way, and when nobody wishes
 * anything the app stands upright. Completes when the screen has its shape.
 */
export function wishDisplay(wish: DisplayWish, signal: AbortSignal): Promise<void> {
  if (signal.aborted) return Promise.resolve()
  if (!wishes.has(signal)) onEnd(signal, () => void change(() => wishes.delete(signal)))
  return change(() => wishes.set(signal, wish))
}

/** Hides the system's bars and leaves the screen the shape that it has. */
export function wishWholeDisplay(signal: AbortSignal): Promise<void> {
  return wishDisplay({ ...granted(), systemBars: 'none' }, signal)
}

async function change(step: () => void): Promise<void> {
  const before = granted()
  step()
  const wish = granted()
  if (wish === before) return
  const { orientation, isChosen } = wish
  const { systemBars = orientation === 'landscape' ? 'none' : 'all' } = wish
  host().display.setSystemBars(systemBars)
  // a device that refuses to turn leaves the screen usable as it is
  await host()
    .display.setOrientation(orientation, isChosen)
    .catch(() => {})
}

const upright: DisplayWish = { orientation: 'portrait' }

function granted(): DisplayWish {
  return [...wishes.values()].at(-1) ?? upright
}
