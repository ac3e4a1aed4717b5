import { type CSSProperties, type ReactNode, useLayoutEffect, useRef, useState } from 'react'
import './zv_alert_message.css'

interface ZVAlertMessageProps {
  /** With more lines than this the message scrolls in a box of its own. */
  maxLines: number
  /** The lines are counted as wide as the window less this. */
  measureMargin: number
  style?: CSSProperties | undefined
  children: ReactNode
}

/** The message of an alert. */
export function ZVAlertMessage(props: ZVAlertMessageProps) {
  const { maxLines, measureMargin, style, children } = props
  const message = useRef<HTMLDivElement>(null)
  const [isLong, setIsLong] = useState(false)
  // after every change of the alert, as any may change the lines
  useLayoutEffect(() => {
    const measure = () => {
      if (!message.current) return
      setIsLong(countLines(message.current, window.innerWidth - measureMargin) > maxLines)
    }
    measure()
    window.addEventListener('resize', measure)
    return () => window.removeEventListener('resize', measure)
  })
  return (
    <div
      ref={message}
      className={`zv-alert__message ${isLong ? 'zv-alert__message--long' : ''}`}
      style={style}
    >
      {children}
    </div>
  )
}

/** Lays the message out once more, out of sight, at another width. */
function countLines(message: HTMLElement, width: number): number {
  const copy = message.cloneNode(true) as HTMLElement
  copy.className = 'zv-alert__message zv-alert__message--measured'
  copy.style.width = `${width}px`
  message.after(copy)
  const lines = copy.offsetHeight / Number.parseFloat(getComputedStyle(copy).lineHeight)
  copy.remove()
  return Math.round(lines)
}
