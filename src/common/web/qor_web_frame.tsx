import { observer } from 'mobx-react-lite'
import type { ReactNode } from 'react'
import { useScreenState } from '../../kit/life/use_screen_state'
import { QorLoadView } from '../load/qor_load_view'
import { QorWebFrameState } from './qor_web_frame_state'
import './qor_web_frame.css'

interface QorWebFrameProps {
  url: string
  /** What it is, for those who can't see it. */
  title: string
  /** After every load of a page, also of one that a link has led to. */
  onLoad?: (page: Window) => void
}

const rights =
  'allow-scripts allow-forms allow-modals allow-downloads allow-popups allow-popups-to-escape-sandbox'

/** The title of a screen that is a web page. */
export function QorWebTitle({ children }: { children: ReactNode }) {
  return <span className="qor-web-title">{children}</span>
}

/** A web page that fills its positioned parent, with a wait before it and a retry when it fails. */
export function QorWebFrame(props: QorWebFrameProps) {
  // a new address in the same frame would be a step in the history, and catch the back key
  return <Frame key={props.url} {...props} />
}

const Frame = observer(function Frame({ url, title, onLoad }: QorWebFrameProps) {
  const state = useScreenState(() => new QorWebFrameState(url))
  const { status } = state
  return (
    <>
      {state.hasFrame && (
        <iframe
          className={`qor-web-frame ${status === 'shown' ? '' : 'qor-web-frame--loading'}`}
          title={title}
          src={url}
          // a page at the app's own address gets no origin, and so nothing of the app's storage
          sandbox={state.hasOwnOrigin ? `${rights} allow-same-origin` : rights}
          allow="autoplay; fullscreen"
          onLoad={({ currentTarget: { contentWindow } }) => {
            void state.onFrameLoaded()
            if (contentWindow) onLoad?.(contentWindow)
          }}
        />
      )}
      {status !== 'shown' && (
        <QorLoadView
          retry={status === 'failed' || status === 'slow' ? () => void state.ask() : undefined}
          tip={status === 'slow' ? '页面加载中' : undefined}
        />
      )}
    </>
  )
})
