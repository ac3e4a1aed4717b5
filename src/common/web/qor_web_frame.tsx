import { observer } from 'mobx-react-lite'
import { type ReactNode, useEffect, useEffectEvent, useRef } from 'react'
import { ZVSmallBtn } from '../../kit/buttons/zv_small_btn'
import { ZVRing } from '../../kit/feedback/zv_ring'
import { useScreenState } from '../../kit/life/use_screen_state'
import { QorLoadView } from '../load/qor_load_view'
import { QorWebFrameState } from './qor_web_frame_state'
import './qor_web_frame.css'

interface QorWebFrameProps {
  url: string
  /** What it is, for those who can't see it. */
  title: string
  /**
   * After every load of a page, also of one that a link has led to. Of a slow page first for what is
   * there of it.
   */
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
  const frame = useRef<HTMLIFrameElement>(null)
  const greetPage = () => {
    if (frame.current?.contentWindow) onLoad?.(frame.current.contentWindow)
  }
  const greetSlowPage = useEffectEvent(() => {
    // before anything has come, the frame holds an empty page that the app may read
    if (!frame.current?.contentDocument) greetPage()
  })
  useEffect(() => {
    if (status === 'slow') greetSlowPage()
  }, [status])
  return (
    <>
      {state.hasFrame && (
        <iframe
          ref={frame}
          className={`qor-web-frame qor-web-frame--${status}`}
          title={title}
          src={url}
          // a page at the app's own address gets no origin, and so nothing of the app's storage
          sandbox={state.hasOwnOrigin ? `${rights} allow-same-origin` : rights}
          allow="autoplay; fullscreen"
          onLoad={() => {
            void state.onFrameLoaded()
            greetPage()
          }}
        />
      )}
      {status === 'slow' && (
        <div className="qor-web-frame-foot">
          <ZVRing />
          <span>页面加载中</span>
          <ZVSmallBtn className="qor-web-frame-foot__retry" callBack={() => void state.ask()}>
            重新加载
          </ZVSmallBtn>
        </div>
      )}
      {(status === 'asking' || status === 'loading') && <QorLoadView />}
      {status === 'failed' && <QorLoadView retry={() => void state.ask()} />}
    </>
  )
})
