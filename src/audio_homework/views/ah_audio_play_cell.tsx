/*
 * Draws play buttons for recordings, single or in a grid. Each cell has a state of its own that
 * owns the player, takes the taps and supplies the time left.
 */
import { observer } from 'mobx-react-lite'
import type { ReactNode } from 'react'
import { ZVInkWell } from '../../kit/buttons/zv_ink_well'
import { useScreenState } from '../../kit/life/use_screen_state'
import { OwnPicture } from '../../kit/frame/own_picture'
import { AHAudioPlayCellState } from './ah_audio_play_cell_state'
import './ah_audio_play_cell.css'

/** Plays the recording at an address or in a local file. */
export function AHAudioPlayCell({ audioPath }: { audioPath: string }) {
  // The state takes its path once, in the constructor, so the key gives a changed address a new
  // cell instead of leaving the old recording in place.
  return <Cell key={audioPath} audioPath={audioPath} />
}

/** Recordings side by side. */
export function AHAudioGrid({ audioPaths }: { audioPaths: readonly string[] }) {
  if (audioPaths.length === 0) return null
  return (
    <AHAudioCells>
      {audioPaths.map((path, at) => (
        <AHAudioPlayCell key={at} audioPath={path} />
      ))}
    </AHAudioCells>
  )
}

/** The same for cells with something around them. */
export function AHAudioCells({ children }: { children: ReactNode }) {
  return <div className="ah-audio-grid">{children}</div>
}

const Cell = observer(function Cell({ audioPath }: { audioPath: string }) {
  const state = useScreenState(() => new AHAudioPlayCellState(audioPath))
  // Read inside the observer, so the picture also changes back when another recording's start
  // stops this one.
  const { isPlaying } = state
  return (
    <ZVInkWell callBack={() => void state.tap()} clickGap={0} className="ah-audio-play-cell">
      <OwnPicture
        src={`images/homeworkDetail_media_${isPlaying ? 'pause' : 'play'}.svg`}
        alt={isPlaying ? '停止' : '播放'}
        width={16}
        height={16}
      />
      <span>{state.timeText}</span>
    </ZVInkWell>
  )
})
