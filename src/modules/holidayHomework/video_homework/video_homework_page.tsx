/*
 * Plays the videos of a homework, with its notices and the list of videos inside the player's
 * frame. The page state builds the playlist and the notices from the route's arguments.
 */
import { useScreenState } from '../../../kit/life/use_screen_state'
import type { PageProps } from '../../../kit/navigation/qor_routes'
import { useLayer } from '../../../kit/navigation/zv_navigator_view'
import { VHVideoListPage } from '../../video/playlist/vh_video_list_page'
import { VideoPlaylistFrame } from '../../video/playlist/video_playlist_frame'
import { VHNoticeBar } from './vh_notice_view'
import { VideoHomeworkPageState } from './video_homework_page_state'

/** The videos of a homework, with its notices. */
export function VideoHomeworkPage({ args }: PageProps<'/videoHomeworkPage'>) {
  const state = useScreenState(() => new VideoHomeworkPageState(args.resultDic, args.holidayTask))
  const layer = useLayer()
  const { playlist } = state
  const leave = () => {
    // Started before the layer closes, but not awaited, so a slow request doesn't hold the user
    // here.
    void state.uploadLog()
    layer.close()
  }
  // With a single video there is nothing to choose, so the user is asked only from two on.
  return (
    <VideoPlaylistFrame
      state={playlist}
      title={args.navTitle}
      asksToChoose={playlist.videos.length > 1}
      onLeave={leave}
    >
      <VHNoticeBar notices={state.notices} />
      <VHVideoListPage state={playlist} />
    </VideoPlaylistFrame>
  )
}
