/*
 * Shows a playlist as numbered rows and hands a tap to `state.choose`, which alone decides whether
 * anything follows. The rows read `current` and `isPlaying` inside an observer, so mark and
 * caption follow the player. The panel wraps the same list and uses `onChosen` to close its own
 * layer, which therefore stays open when the playing video is tapped.
 */
import { observer } from 'mobx-react-lite'
import { useEffect, useRef } from 'react'
import { useLayer } from '../../../kit/navigation/zv_navigator_view'
import { OwnPicture } from '../../../kit/frame/own_picture'
import { isCommon } from './vh_video_info_item'
import type { VideoPlaylistState } from './video_playlist_state'
import './vh_video_list_page.css'

interface VHVideoListProps {
  state: VideoPlaylistState
  /** Another video was chosen. */
  onChosen?: () => void
}

/** The videos to choose from, if there are several. */
export const VHVideoListPage = observer(function VHVideoListPage({
  state,
  onChosen,
}: VHVideoListProps) {
  const list = useRef<HTMLOListElement>(null)
  // Runs once, after the first render: a later change of `current` moves the mark but doesn't
  // scroll. Without a list the ref is null.
  useEffect(() => showCurrent(list.current), [])
  if (!state.hasList) return null
  const { videos, current } = state
  // Gives -1 without common videos, so no row matches; with only common ones it is 0, which `at >
  // 0` rules out.
  const firstCommon = videos.findIndex(isCommon)
  return (
    <ol ref={list} className="vh-video-list">
      {videos.map((video, at) => (
        <li key={at} className={at > 0 && at === firstCommon ? 'vh-video-list__common' : undefined}>
          <button
            type="button"
            aria-current={video === current}
            onClick={() => state.choose(video) && onChosen?.()}
          >
            <span className="vh-video-list__number">
              {at + 1}/{videos.length}
            </span>
            <span className="vh-video-list__title">{video.showTitle || video.title}</span>
            {video === current && (
              <span className="vh-video-list__mark">
                <OwnPicture src="images/video_picker_playing.svg" alt="" width={14} height={14} />
                {state.player.playback.isPlaying ? '播放中' : '暂停中'}
              </span>
            )}
          </button>
        </li>
      ))}
    </ol>
  )
})

/** `scrollIntoView` would also move the page, which is still sliding in. */
function showCurrent(list: HTMLElement | null): void {
  const row = list?.querySelector<HTMLElement>('[aria-current="true"]')
  // Centres the row: at offset 400, 40 high in a list of 200, it gives 400 - 80 = 320. The browser
  // limits a negative result to 0.
  if (list && row) list.scrollTop = row.offsetTop - (list.clientHeight - row.offsetHeight) / 2
}

/** The same list as a dark panel over the video. */
export function VHVideoPicker({ state }: { state: VideoPlaylistState }) {
  const layer = useLayer()
  return (
    <section className="vh-video-picker">
      <h2>列表</h2>
      <VHVideoListPage state={state} onChosen={() => layer.close()} />
    </section>
  )
}
