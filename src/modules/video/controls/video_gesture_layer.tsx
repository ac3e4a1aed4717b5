/*
 * Turns touches on the video into calls on the player's gestures and shows a hint for the gesture
 * under way. A tap toggles the bars, a long press plays fast, and a drag seeks or changes a level.
 * The layer decides only which gesture to ask for; the gestures object may refuse it, and the hint
 * follows what that object holds.
 */
import { useDrag } from '@use-gesture/react'
import { observer } from 'mobx-react-lite'
import { useRef } from 'react'
import { ZVFormatter } from '../../../common/format/zv_formatter'
import { ignoreClick } from '../../../kit/buttons/ignore_click'
import { useLongPress } from '../../../kit/buttons/use_long_press'
import { OwnPicture } from '../../../kit/frame/own_picture'
import type { VideoPlayerState } from '../player/video_player_state'
import './video_gesture_layer.css'

/** Takes the finger on the video, and shows what it does. */
export function VideoGestureLayer({ player }: { player: VideoPlayerState }) {
  const { gestures } = player
  const layer = useRef<HTMLDivElement>(null)
  const press = useLongPress(
    () => gestures.startPress(),
    () => gestures.endPress(),
  )
  useDrag(
    ({ first, last, axis, initial: [x], delta: [right, down] }) => {
      if (first) {
        const { left = 0, width = 0 } = layer.current?.getBoundingClientRect() ?? {}
        // The axis is locked once the drag has begun, so the kind is chosen once. With the layer
        // at left 0 and 400 wide, a vertical drag from x 200 changes the brightness and one from
        // 201 the volume.
        gestures.startDrag(axis === 'x' ? 'seek' : x <= left + width / 2 ? 'brightness' : 'volume')
      }
      // The last event ends the drag without another step, whereas the first one both starts it
      // and moves it.
      if (last) {
        gestures.endDrag()
        // A click can follow the release, and on this element it would toggle the bars.
        ignoreClick()
      } else gestures.moveDrag(right, down)
    },
    { target: layer, axis: 'lock', threshold: 10, pointer: { keys: false } },
  )
  return (
    <div ref={layer} className="video-gestures" {...press} onClick={() => gestures.toggleBars()}>
      <GestureHint player={player} />
    </div>
  )
}

const GestureHint = observer(function GestureHint({ player }: { player: VideoPlayerState }) {
  const { gestures, playback } = player
  const { gesture } = gestures
  // The slider shows its own position, so it needs no hint.
  if (gesture === 'none' || gesture === 'slider') return null
  // how long the video is, is not known yet
  if (gesture === 'seek' && playback.duration <= 1) return null
  if (gesture === 'fast') return <div className="video-gestures__box">2.0x 快进中</div>
  if (gesture === 'seek') {
    return (
      <div className="video-gestures__seek">
        <span>
          <strong>{ZVFormatter.formatterHHMMSSByMSec(gestures.seekPosition)}</strong>/
          {ZVFormatter.formatterHHMMSSByMSec(playback.duration)}
        </span>
      </div>
    )
  }
  // Only the two levels are left here, so `gesture` also names the field to read, which runs from
  // 0 to 1 as `progress` expects by default.
  const [icon, label] = gesture === 'volume' ? ['volume', '音量'] : ['bright', '亮度']
  return (
    <div className="video-gestures__box video-gestures__box--level">
      <OwnPicture src={`images/icon_video_${icon}.svg`} alt="" width={20} height={20} />
      <progress aria-label={label} value={gestures[gesture]} />
    </div>
  )
})
