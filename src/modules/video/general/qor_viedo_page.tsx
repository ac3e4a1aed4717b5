/*
 * Shows the full-screen player for the route's arguments and puts a retry view over it when the
 * player offers one. The state object does the loading and reporting.
 */
import { observer } from 'mobx-react-lite'
import { useScreenState } from '../../../kit/life/use_screen_state'
import type { PageProps } from '../../../kit/navigation/qor_routes'
import { useBackHandler, useLayer } from '../../../kit/navigation/zv_navigator_view'
import { VideoFailure, VideoPlayerView } from '../controls/video_player_view'
import { QorViedoPageState } from './qor_viedo_page_state'

/** One video, by its address, over the whole screen. */
export const QorViedoPage = observer(function QorViedoPage({ args }: PageProps<'/QorViedoPage'>) {
  const state = useScreenState(() => new QorViedoPageState(args))
  const layer = useLayer()
  // The button in the bar and the back handler share this path, so neither closes the layer before
  // the state has done its part.
  const onBack = () => state.backFunc(() => layer.close())
  useBackHandler(onBack)
  return (
    <VideoPlayerView
      player={state.player}
      full={{ title: args.navTitle ?? '', onBack }}
      cover={state.player.offersRetry && <VideoFailure player={state.player} />}
    />
  )
})
