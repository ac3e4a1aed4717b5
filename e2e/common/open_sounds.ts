/*
 * Builds the trial page's data from sounds of known length, so tests can compare the times shown
 * with real ones.
 */
import type { Sandbox } from '../../sandbox/start_sandbox'
import { soundAddress } from '../../sandbox/storage/sounds'
import type { App } from '../pages/app'
import type { TrialSounds } from './sound_trial'

/** Starts the app, and opens the trial page with sounds of the sandbox. */
export async function openSounds(app: App, { state, url, storageUrl }: Sandbox): Promise<void> {
  const sound = (name: string, seconds: number) => ({
    name,
    path: soundAddress(state.storage, url, name, seconds),
  })
  // An address for a sound that cannot be played, used in a message and in a cell.
  const lost = { name: '丢失', path: `${storageUrl}/lost.mp3` }
  await app.start()
  await app.openTrial('common/sound_trial.tsx', {
    messages: [
      { ...sound('提问', 75), duration: 75 },
      { ...sound('回答', 3), duration: 0 },
      { ...lost, name: '旧留言', duration: 8 },
    ],
    cells: [sound('听力', 125), sound('范读', 59), lost],
    video: `${storageUrl}/讲解.mp4`,
  } satisfies TrialSounds)
}
