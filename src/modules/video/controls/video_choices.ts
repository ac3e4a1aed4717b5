/*
 * Builds descriptions of the speeds and the qualities from a playback, so that one popup or sheet
 * can show either without knowing the player. The selected item is read when the function is
 * called, so a later change needs a new call.
 */
import { withFraction } from '../../../common/format/with_fraction'
import { qualityString, type VHTrackModel } from '../player/vh_track_model'
import type { VideoPlayback } from '../player/video_playback'

/** What the popup and the sheet offer. */
export interface VideoChoice<T> {
  title: string
  items: readonly T[]
  selectedItem: T
  label: (item: T) => string
  onSelect: (item: T) => void
}

export function speedChoice(playback: VideoPlayback): VideoChoice<number> {
  return {
    title: '倍速',
    items: [0.75, 1, 1.25, 1.5, 2],
    selectedItem: playback.speed,
    label: (speed) => `${withFraction(speed)}x`,
    onSelect: (speed) => playback.setSpeed(speed),
  }
}

/** None until a video has told its tracks. */
export function qualityChoice(playback: VideoPlayback): VideoChoice<VHTrackModel> | undefined {
  return (
    playback.currentTrack && {
      title: '清晰度',
      items: playback.tracks,
      selectedItem: playback.currentTrack,
      label: qualityString,
      // `selectTrack` ignores the current track and one that is no longer listed, so a late choice
      // does nothing.
      onSelect: (track) => playback.selectTrack(track),
    }
  )
}
