/*
 * Shows a web page in a frame and lays a note over it while a file is downloaded. The state object
 * decides when the frame may appear, and its bridge is handed the page on loading so that the two
 * can exchange messages. The back button goes through the state, which tells the page to stop its
 * media before the screen closes.
 */
import { observer } from 'mobx-react-lite'
import { ZVRing } from '../../kit/feedback/zv_ring'
import { ZVScaffold } from '../../kit/frame/zv_scaffold'
import { useScreenState } from '../../kit/life/use_screen_state'
import type { PageProps } from '../../kit/navigation/qor_routes'
import { useLayer } from '../../kit/navigation/zv_navigator_view'
import { CommonWebViewState } from './common_web_view_state'
import { QorWebFrame, QorWebTitle } from './qor_web_frame'
import './common_web_view.css'

/** A page of the platform's web site, which can call the app. Without a title there is no bar. */
export const CommonWebView = observer(function CommonWebView({
  args,
}: PageProps<'/CommonWebView'>) {
  // A missing title counts as an empty one: the bar is hidden, and the frame gets a general name
  // instead.
  const { url, title = '' } = args
  const layer = useLayer()
  const state = useScreenState(() => new CommonWebViewState(args, () => layer.close()))
  return (
    <ZVScaffold
      title={<QorWebTitle>{title}</QorWebTitle>}
      hideNavBar={title === ''}
      elevation={0}
      navBackClick={() => state.back()}
      backgroundColor="white"
      body={
        <div className={`common-web-view ${title ? '' : 'common-web-view--bare'}`}>
          {state.webViewReady && (
            <QorWebFrame
              url={url}
              title={title || '网页'}
              onLoad={(page) => state.bridge.loadJs(page)}
            />
          )}
          {state.download && (
            <div className="common-web-view__download">
              <ZVRing />
              <span>正在下载 {state.download.name}</span>
            </div>
          )}
        </div>
      }
    />
  )
})
