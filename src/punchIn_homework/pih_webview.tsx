import { useDrag } from '@use-gesture/react'
import { observer } from 'mobx-react-lite'
import { useRef, useState } from 'react'
import { QorWebFrame } from '../common/web/qor_web_frame'
import type { QorId } from '../json/qor_json'
import { useScreenState } from '../kit/life/use_screen_state'
import { PIHWebviewState } from './pih_webview_state'
import './pih_webview.css'

interface PIHWebviewProps {
  homeworkId: QorId
  /** None while the next student is being loaded: the panel keeps its height, and is blank. */
  stuId: QorId | undefined
}

/** A student's personal questions, above the homework. Its handle makes it higher or lower. */
export function PIHWebview({ homeworkId, stuId }: PIHWebviewProps) {
  const panel = useRef<HTMLDivElement>(null)
  const [height, setHeight] = useState(300)
  // the style sheet has the limits, so a drag begins at the height that is seen
  const bind = useDrag(({ offset: [, y] }) => setHeight(Math.max(0, y)), {
    axis: 'y',
    from: () => [0, panel.current?.offsetHeight ?? height],
  })
  return (
    <div ref={panel} className="pih-webview" style={{ height }}>
      <div className="pih-webview__page">
        {stuId !== undefined && <Questions key={stuId} homeworkId={homeworkId} stuId={stuId} />}
      </div>
      <div className="pih-webview__handle" role="separator" aria-label="调整高度" {...bind()} />
    </div>
  )
}

const Questions = observer(function Questions(props: { homeworkId: QorId; stuId: QorId }) {
  const state = useScreenState(() => new PIHWebviewState(props.homeworkId, props.stuId))
  if (!state.isReady) return null
  return (
    <QorWebFrame url={state.urlPath} title="原题" onLoad={(page) => state.bridge.loadJs(page)} />
  )
})
