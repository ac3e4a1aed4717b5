import { observer } from 'mobx-react-lite'
import { useScreenState } from '../../kit/life/use_screen_state'
import { ZVScaffold } from '../../kit/frame/zv_scaffold'
import type { PageProps } from '../../kit/navigation/qor_routes'
import { QorCommonWebState } from './qor_common_web_state'
import { QorLoadView } from '../load/qor_load_view'
import './qor_common_web.css'

/** One web page under a title: the agreements. */
export const QorCommonWeb = observer(function QorCommonWeb({
  args: { title, url },
}: PageProps<'/QorCommonWeb'>) {
  const state = useScreenState(() => new QorCommonWebState(url))
  const { status } = state
  return (
    <ZVScaffold
      title={<span className="qor-common-web__title">{title}</span>}
      backgroundColor="white"
      body={
        <>
          {(status === 'loading' || status === 'shown') && (
            <iframe
              className={`qor-common-web__frame qor-common-web__frame--${status}`}
              title={title}
              src={url}
              // the page runs its scripts in an origin of its own, away from the app's storage
              sandbox="allow-scripts allow-forms allow-popups allow-popups-to-escape-sandbox"
              onLoad={() => state.onFrameLoaded()}
            />
          )}
          {status !== 'shown' && (
            <QorLoadView retry={status === 'failed' ? () => void state.ask() : undefined} />
          )}
        </>
      }
    />
  )
})
