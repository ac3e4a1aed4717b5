import { observer } from 'mobx-react-lite'
import type { ReactNode } from 'react'
import { ZVScaffold } from '../../../kit/frame/zv_scaffold'
import { useBackHandler, useLayer } from '../../../kit/navigation/zv_navigator_view'
import { OwnPicture } from '../../../kit/frame/own_picture'
import { VideoButton, VideoFailure, VideoPlayerView } from '../controls/video_player_view'
import type { VideoPlaylistState } from './video_playlist_state'
import { FullScreenTools, MoreButton } from './video_playlist_tools'
import './video_playlist_frame.css'

interface VideoPlaylistFrameProps {
  state: VideoPlaylistState
  title: string
  /** Until one plays, the user is asked to choose a video. */
  asksToChoose?: boolean
  /** What leaves the screen. Absent: it closes. */
  onLeave?: () => void
  /** Back leaves also while the video fills the screen, in place of returning to the page. */
  leavesFromFull?: boolean
  /** Below the video, in a column; beside it in a wide window. */
  children?: ReactNode
}

/** The page around a `VideoPlaylistState`, which the same screen has to open. */
export const VideoPlaylistFrame = observer(function VideoPlaylistFrame(
  props: VideoPlaylistFrameProps,
) {
  const layer = useLayer()
  const { state, title, onLeave = () => layer.close(), leavesFromFull, children } = props
  const { shape } = state
  const { isFull } = shape
  const backFunc = () => (isFull && !leavesFromFull ? shape.setFull(false) : onLeave())
  useBackHandler(backFunc)
  const enterFull = (
    <VideoButton icon="video_tool_enter_full" label="全屏" onClick={() => shape.setFull(true)} />
  )
  return (
    <ZVScaffold
      title={title}
      navBackClick={backFunc}
      hideNavBar={isFull}
      body={
        <div className={isFull ? 'video-frame--full' : 'video-frame'}>
          <VideoPlayerView
            player={state.player}
            full={isFull ? { title, onBack: backFunc } : undefined}
            cover={coverOf(props)}
            topTools={!isFull && <MoreButton state={state} />}
            tools={isFull ? <FullScreenTools state={state} /> : enterFull}
          />
          <div className="video-frame__rest" hidden={isFull}>
            {children}
          </div>
        </div>
      }
    />
  )
})

function coverOf({ state, asksToChoose }: VideoPlaylistFrameProps): ReactNode {
  const { player } = state
  if (player.offersRetry) {
    return <VideoFailure player={player} unplayable="该视频正在处理中，暂不能播放，请稍后再试" />
  }
  if (state.hasPlayAuth) return undefined
  const [picture, text] = asksToChoose
    ? ['placeholder_needSelect', '请选择要观看的视频']
    : ['video_noVideo', '暂无视频']
  return (
    <>
      <OwnPicture src={`images/${picture}.svg`} alt="" width={96} height={72} />
      <span className="video-frame__caption">{player.playback.status !== 'loading' && text}</span>
    </>
  )
}
