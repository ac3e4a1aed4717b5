import { observer } from 'mobx-react-lite'
import { createContext, use } from 'react'
import { ZVFormatter } from '../format/zv_formatter'
import type { AudioManager } from './audio_manager'
import { OwnPicture } from '../../kit/frame/own_picture'
import './audio_play_item.css'

/** A page hands its manager to its rows: `<AudioManagerContext value={manager}>`. */
export const AudioManagerContext = createContext<AudioManager | undefined>(undefined)

interface Props {
  /** An address, or the path of a local file. */
  path: string
  /** In seconds; 0 when it is not known. */
  duration: number
  /** Allows `onDurationLearned`. */
  reportDuration?: boolean | undefined
  /** Hears once how long a sound of unknown length is. */
  onDurationLearned?: ((seconds: number) => void) | undefined
}

/** A voice message, as wide as its place. A tap plays or stops it. */
export const AudioPlayItem = observer(function AudioPlayItem(props: Props) {
  const { path, duration, reportDuration = false, onDurationLearned } = props
  const manager = use(AudioManagerContext)
  if (!manager) throw new Error('The page of this row provides no AudioManager.')
  const length = duration >= 1 ? duration : (manager.learned.get(path) ?? 0)
  const isPlaying = manager.currentUrl === path
  const tap = () => {
    if (isPlaying) manager.stop()
    else void manager.play(path, length, reportDuration ? onDurationLearned : undefined)
  }
  return (
    <button type="button" className="audio-play-item" onClick={tap}>
      <PlayMark isPlaying={isPlaying} />
      {length >= 1 && (
        <span>{ZVFormatter.formatterShortBySec(isPlaying ? manager.remaining : length)}</span>
      )}
    </button>
  )
})

/** Shows, and names, what a tap will do. */
export function PlayMark({ isPlaying }: { isPlaying: boolean }) {
  return (
    <OwnPicture
      src={`images/homeworkDetail_media_${isPlaying ? 'pause' : 'play'}.svg`}
      alt={isPlaying ? '暂停' : '播放'}
      width={17}
      height={17}
    />
  )
}
