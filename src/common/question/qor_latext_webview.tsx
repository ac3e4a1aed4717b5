import { useEffect, useMemo, useRef, useState } from 'react'
import { after } from '../../kit/life/lifetime'
import frameScript from './question_frame.js?raw'
import type { Formula } from './formula_typesetter'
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
    const page = loaded?.page
    if (!page) return undefined
    page.postMessage({ html: question.innerHTML, style: { color } }, '*')
    const ending = new AbortController()
    void showFormulas(page, formulas, ending.signal)
    after(pause, () => showAsWritten(page, formulas), ending.signal)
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
const pause = 5000

/** Those that are not typeset yet. */
function showAsWritten(page: Window, formulas: Formula[]): void {
  page.postMessage({ first: 0, formulas: formulas.map(() => undefined) }, '*')
}

/** While the program that typesets them doesn't come, formulas show as they were written. */
async function showFormulas(
  page: Window,
  formulas: Formula[],
  signal: AbortSignal,
  first = 0,
): Promise<void> {
  if (first >= formulas.length) return
  const typeset = await typesetFormulas(formulas.slice(first, first + slice)).catch(() => undefined)
  if (signal.aborted) return
  if (typeset) {
    page.postMessage({ first, ...typeset }, '*')
    await showFormulas(page, formulas, signal, first + slice)
  } else {
    showAsWritten(page, formulas)
    after(pause, () => void showFormulas(page, formulas, signal, first), signal)
  }
}
