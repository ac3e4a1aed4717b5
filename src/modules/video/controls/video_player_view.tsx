import { observer } from 'mobx-react-lite'
import type { ReactNode } from 'react'
import { ZVFormatter } from '../../../common/format/zv_formatter'
import { ZVLoading } from '../../../kit/feedback/zv_loading'
import { ZVRing } from '../../../kit/feedback/zv_ring'
import type { VideoPlayerState } from '../player/video_player_state'
import { VHSlider } from './vh_slider'
import { VideoGestureLayer } from './video_gesture_layer'
import { OwnPicture } from '../../../kit/frame/own_picture'
import './video_player_view.css'

interface Player {
  player: VideoPlayerState
}

interface VideoPlayerViewProps extends Player {
  /** While it fills the screen: what its top bar shows and does. */
  full: { title: string; onBack: () => void } | undefined
  /** In place of the picture. */
  cover?: ReactNode
  /** At the right end of the top bar, and of the tool bar. */
  topTools?: ReactNode
  tools?: ReactNode
}

/** The player with its bars. The `video` element stays whatever shows: taken out, it would pause. */
export const VideoPlayerView = observer(function VideoPlayerView(props: VideoPlayerViewProps) {
  const { player, full, cover, topTools, tools } = props
  const { playback, gestures } = player
  // on the full screen only the bars lead back, and after a failure to another video
  const hasBars = cover ? full !== undefined || player.offersRetry : gestures.barsShown
  return (
    <div className={`video-player ${full ? 'video-player--full' : ''}`}>
      {/* oxlint-disable-next-line jsx-a11y/media-has-caption -- the platform has no captions */}
      <video
        ref={(video) => playback.attach(video)}
        playsInline
        disablePictureInPicture
        preload="auto"
      />
      {cover ? (
        <div className="video-player__cover">{cover}</div>
      ) : (
        <>
          {playback.status === 'loading' && !ZVLoading.visible && (
            <div className="video-player__cover">
              <ZVRing />
            </div>
          )}
          <VideoGestureLayer player={player} />
        </>
      )}
      <div className="video-player__bar video-player__bar--top" hidden={!hasBars}>
        {full && <VideoButton icon="icon_common_whiteback" label="返回" onClick={full.onBack} />}
        <h1>{full?.title}</h1>
        {topTools}
      </div>
      <div className="video-player__bar video-player__bar--bottom" hidden={!hasBars}>
        <PlayButton player={player} />
        <Progress player={player} />
        {tools}
      </div>
    </div>
  )
})

/** In place of a video that can't be shown, or not yet. `unplayable`: what is said of its file. */
export const VideoFailure = observer(function VideoFailure({
  player,
  unplayable = '视频加载失败',
}: Player & { unplayable?: string }) {
  const { status } = player.playback
  return (
    <>
      {status === 'slow' && <ZVRing />}
      <span>
        {status === 'slow' ? '视频加载中' : status === 'failed' ? unplayable : '视频加载失败'}
      </span>
      <button type="button" className="video-player__retry" onClick={() => player.retry()}>
        重新加载
      </button>
    </>
  )
})

export function VideoButton(props: { icon: string; label: string; onClick: () => void }) {
  return (
    <button type="button" className="video-player__button" onClick={props.onClick}>
      <OwnPicture src={`images/${props.icon}.svg`} alt={props.label} />
    </button>
  )
}

/** Tells which button it is, for what opens beside it. */
export function VideoTextButton({
  text,
  onClick,
}: {
  text: string
  onClick: (button: Element) => void
}) {
  return (
    <button
      type="button"
      className="video-player__button video-player__button--text"
      onClick={({ currentTarget }) => onClick(currentTarget)}
    >
      {text}
    </button>
  )
}

const PlayButton = observer(function PlayButton({ player }: Player) {
  const [icon, label] = player.playback.isPlaying ? ['pause', '暂停'] : ['play', '播放']
  return (
    <VideoButton icon={`video_tool_${icon}`} label={label} onClick={() => player.togglePlay()} />
  )
})

/** All that is drawn anew while a video plays. */
const Progress = observer(function Progress({ player }: Player) {
  const { playback, gestures } = player
  const isKnown = playback.duration > 1
  const hasTime = isKnown || gestures.shownPosition > 0
  return (
    <>
      <time role="timer">
        {hasTime && ZVFormatter.formatterHHMMSSByMSec(gestures.shownPosition)}
      </time>
      <VHSlider
        value={isKnown ? gestures.shownPosition : 0}
        bufferValue={playback.bufferedPosition}
        max={playback.duration}
        onChangeStart={() => gestures.startSlider()}
        onChanged={(position) => gestures.moveSlider(position)}
        onChangeEnd={(position) => player.endSlider(position)}
      />
      <time>{isKnown && ZVFormatter.formatterHHMMSSByMSec(playback.duration)}</time>
    </>
  )
})
