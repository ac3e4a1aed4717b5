import { useEffect, useMemo, useRef, useState } from 'react'
import frameScript from './question_frame.js?raw'
import { mathFont, questionStyle, typesetQuestion } from './question_html'
import './qor_latext_webview.css'

interface QorLatextWebviewProps {
  /** As the server sent it. */
  html: string
  /** Of the text, such as "#606266": the frame doesn't know the theme's variables. */
  color?: string
  /** What it is, for those who can't see it. */
  title?: string
}

const frameDocument = `<!doctype html><html lang="zh-CN"><meta charset="utf-8">
<style>${questionStyle}
  html { overflow: hidden; }
  body { margin: 0; font: 15px/1.7 Roboto, 'Noto Sans SC', 'Noto Sans CJK SC', 'PingFang SC', sans-serif; }
  main { padding: 2px 0; overflow: auto hidden; overflow-wrap: anywhere; }
</style><main></main><script>${frameScript}</script></html>`

/**
 * A question or an answer with its formulas and pictures, as high as it needs. It is drawn in a
 * frame without an origin, where it can reach nothing of the app.
 */
export function QorLatextWebview({
  html,
  color = '#39393b',
  title = '题目',
}: QorLatextWebviewProps) {
  const frame = useRef<HTMLIFrameElement>(null)
  // a frame loads anew when it is moved in the page
  const [loaded, setLoaded] = useState<{ page: Window | null }>()
  const [height, setHeight] = useState(1)
  const typeset = useMemo(() => typesetQuestion(html), [html])
  const hasFormulas = typeset.includes('<math')

  useEffect(() => {
    const hear = ({ source, data }: MessageEvent<unknown>) => {
      const isHeight = typeof data === 'number' && data > 0 && Number.isFinite(data)
      if (isHeight && source === frame.current?.contentWindow) setHeight(Math.ceil(data))
    }
    window.addEventListener('message', hear)
    return () => window.removeEventListener('message', hear)
  }, [])
  useEffect(() => {
    loaded?.page?.postMessage({ html: typeset, style: { color } }, '*')
  }, [loaded, typeset, color])
  useEffect(() => {
    if (loaded?.page && hasFormulas) void sendFont(loaded.page)
  }, [loaded, hasFormulas])

  return (
    <iframe
      ref={frame}
      className="qor-latext-webview"
      title={title}
      sandbox="allow-scripts"
      srcDoc={frameDocument}
      style={{ height }}
      onLoad={({ currentTarget }) => setLoaded({ page: currentTarget.contentWindow })}
    />
  )
}

/** Without an origin the frame may not fetch a font of the app's. */
async function sendFont(page: Window): Promise<void> {
  try {
    const reply = await fetch(mathFont.url)
    if (!reply.ok) return
    const bytes = await reply.arrayBuffer()
    page.postMessage({ font: { family: mathFont.family, bytes } }, '*', [bytes])
  } catch {
    // the device's own fonts step in
  }
}
