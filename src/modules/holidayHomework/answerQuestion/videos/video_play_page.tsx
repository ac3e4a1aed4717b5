/*
 * Turns the route's arguments into a playlist and shows it. The state is built inside
 * `useScreenState`, and the frame and the list get the same object, so both follow one current
 * video.
 */
import { readIfPossible } from '../../../../json/qor_model'
import { useScreenState } from '../../../../kit/life/use_screen_state'
import type { PageProps } from '../../../../kit/navigation/qor_routes'
import { VHPlaylist } from '../../../video/playlist/vh_video_info_item'
import { VHVideoListPage } from '../../../video/playlist/vh_video_list_page'
import { VideoPlaylistFrame } from '../../../video/playlist/video_playlist_frame'
import { VideoPlaylistState } from '../../../video/playlist/video_playlist_state'

/** Plays the answer videos of a task. */
export function VideoPlayPage({ args }: PageProps<'/VideoPlayPage'>) {
  const state = useScreenState(() => {
    // If the list can't be read it is empty, and `first` is then undefined, as it is for an index
    // outside the list.
    const videos = readIfPossible(VHPlaylist, args.resultDic) ?? []
    return new VideoPlaylistState({ videos, first: videos[args.currentVideoIndex] })
  })
  return (
    <VideoPlaylistFrame state={state} title={args.navTitle}>
      <VHVideoListPage state={state} />
    </VideoPlaylistFrame>
  )
}
