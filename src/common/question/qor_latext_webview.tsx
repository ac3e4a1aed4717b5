import { useEffect, useMemo, useRef, useState } from 'react'
import frameScript from './question_frame.js?raw'
import type { Formula, TypesetFormulas } from './formula_typesetter'
import { questionStyle, readQuestion } from './question_html'
import { typesetFormulas } from './typeset_formulas'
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
<style id="formulas"></style><style>${questionStyle}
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
  const { question, formulas } = useMemo(() => readQuestion(html), [html])

  useEffect(() => {
    const hear = ({ source, data }: MessageEvent<unknown>) => {
      const isHeight = typeof data === 'number' && data > 0 && Number.isFinite(data)
      if (isHeight && source === frame.current?.contentWindow) setHeight(Math.ceil(data))
    }
    window.addEventListener('message', hear)
    return () => window.removeEventListener('message', hear)
  }, [])
  useEffect(() => {
    if (!loaded?.page) return undefined
    loaded.page.postMessage({ html: question.innerHTML, style: { color } }, '*')
    const ending = new AbortController()
    void showFormulas(loaded.page, formulas, ending.signal)
    return () => ending.abort()
  }, [loaded, question, formulas, color])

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

/** A few at a time, so that the first are soon there. */
const slice = 12

async function showFormulas(page: Window, formulas: Formula[], signal: AbortSignal): Promise<void> {
  for (let first = 0; first < formulas.length; first += slice) {
    const some = formulas.slice(first, first + slice)
    // oxlint-disable-next-line no-await-in-loop -- in their order
    const typeset = await typesetFormulas(some).catch(() => asWritten(some))
    if (signal.aborted) return
    page.postMessage({ ...typeset, first }, '*')
  }
}

const asWritten = (formulas: Formula[]): TypesetFormulas => ({
  formulas: formulas.map(() => undefined),
  style: '',
})
