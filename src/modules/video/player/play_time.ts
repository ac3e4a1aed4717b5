import { reaction } from 'mobx'
import { every } from '../../../kit/life/lifetime'
import { Newest } from '../../../kit/life/newest'
import type { VideoPlayback } from './video_playback'

/** The whole seconds of the clock in which a player has played, at whatever speed. */
export class PlayTime {
  seconds = 0

  follow(playback: VideoPlayback, signal: AbortSignal): void {
    const counting = new Newest()
    counting.endWith(signal)
    const count = (isPlaying: boolean) => {
      if (isPlaying) every(1000, () => this.seconds++, counting.begin())
      else counting.cancel()
    }
    reaction(() => playback.isPlaying, count, { signal })
  }
}
