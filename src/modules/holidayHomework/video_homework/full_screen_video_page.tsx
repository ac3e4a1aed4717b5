/*
 * Plays a given set of videos in the full shape, starting with the selected one, next to a list to
 * choose from. The playlist is built from the route's arguments, and leaving closes the layer
 * before the opener's callback runs.
 */
import { readIfPossible } from '../../../json/qor_model'
import { useScreenState } from '../../../kit/life/use_screen_state'
import type { PageProps } from '../../../kit/navigation/qor_routes'
import { useLayer } from '../../../kit/navigation/zv_navigator_view'
import { VHPlaylist } from '../../video/playlist/vh_video_info_item'
import { VHVideoListPage } from '../../video/playlist/vh_video_list_page'
import { VideoPlaylistFrame } from '../../video/playlist/video_playlist_frame'
import { VideoPlaylistState } from '../../video/playlist/video_playlist_state'

/** Plays the videos that a web page asks for. */
export function FullScreenVideoPage({ args }: PageProps<'/fullScreenVideoPage'>) {
  const layer = useLayer()
  const state = useScreenState(() => {
    const videos = readIfPossible(VHPlaylist, args.resultDic) ?? []
    // With an empty or unreadable list first is undefined, and the playlist has nothing to start.
    const first = videos.find(({ videoId }) => videoId === args.selectedVideoID) ?? videos[0]
    const playlist = new VideoPlaylistState({ videos, first })
    // Set before the state is handed out, so the frame's first drawing is already full.
    playlist.shape.setFull(true)
    return playlist
  })
  const leave = () => {
    layer.close()
    args.routerBackAction?.()
  }
  return (
    <VideoPlaylistFrame state={state} title={args.homework_name} onLeave={leave} leavesFromFull>
      <VHVideoListPage state={state} />
    </VideoPlaylistFrame>
  )
}
