/*
 * Shows a play button, a slider and the remaining time for one sound, all read from a state object
 * that owns the player. A drag runs through the state in order: pressing pauses, each change
 * seeks, and letting go plays, while a cancelled press resumes only what was playing before.
 */
import { observer } from 'mobx-react-lite'
import type { CSSProperties } from 'react'
import type { HDResource } from '../../../common/file/hd_resource'
import { ZVFormatter } from '../../../common/format/zv_formatter'
import { PlayMark } from '../../../common/sound/audio_play_item'
import { useScreenState } from '../../../kit/life/use_screen_state'
import { HDAudioPlayCellState } from './hd_audio_play_cell_state'
import './hd_audio_play_cell.css'

/** Plays a sound in its list, with a slider and the time that is left. */
export function HDAudioPlayCell({ resource }: { resource: HDResource }) {
  // The key makes a new `Player` for another path. Without it the old state would stay, with the
  // sound it was made for.
  return <Player key={resource.path} resource={resource} />
}

const Player = observer(function Player({ resource }: { resource: HDResource }) {
  const state = useScreenState(() => new HDAudioPlayCellState(resource))
  // Both are 0 until the length is known; the slider's share then divides by 1 instead of 0, and
  // no time is shown.
  const { duration, position } = state
  return (
    <div className="hd-audio-play-cell" role="group" aria-label={resource.name}>
      <button type="button" onClick={() => state.toggle()}>
        <PlayMark isPlaying={state.isPlaying} />
      </button>
      <input
        type="range"
        aria-label="播放进度"
        max={duration}
        value={position}
        style={{ '--played': position / (duration || 1) } as CSSProperties}
        onPointerDown={() => state.startDrag()}
        onChange={({ target }) => state.seek(target.valueAsNumber)}
        onPointerUp={() => state.endDrag()}
        onPointerCancel={() => state.cancelDrag()}
      />
      <span>{duration > 0 && ZVFormatter.formatterMMSSBySec(duration - position)}</span>
    </div>
  )
})
