/*
 * Folds a text to three lines and offers a button that unfolds and folds it again. The paragraph
 * is measured after drawing, and the result in `isLong` decides whether the button is there and
 * whether a tap on the text unfolds it. The text comes in pieces from `splitAtLinks`, those at odd
 * indexes being underlined.
 */
import { useLayoutEffect, useRef, useState } from 'react'
import { splitAtLinks } from './split_at_links'
import './read_more_text.css'

const collapsedLines = 3

interface ReadMoreTextProps {
  text: string
  className?: string
  startsExpanded?: boolean
  expandLabel?: string
}

/** A text of which three lines show until it is unfolded. White unless its class says otherwise. */
export function ReadMoreText(props: ReadMoreTextProps) {
  const { text, className = '', startsExpanded = false, expandLabel = '展开' } = props
  const paragraph = useRef<HTMLParagraphElement>(null)
  const [isCollapsed, setIsCollapsed] = useState(!startsExpanded)
  const [isLong, setIsLong] = useState(false)
  // after every drawing, as a new text may fill the same box
  useLayoutEffect(() => {
    const view = paragraph.current
    if (!view) return undefined
    const measure = () => {
      // The clipped lines count in `scrollHeight` too: 100 pixels at a line height of 20 make 5
      // lines, more than 3. A line height of "normal" would parse to NaN, and no text would count
      // as long.
      const lines = view.scrollHeight / Number.parseFloat(getComputedStyle(view).lineHeight)
      // An unchanged value draws nothing anew, so measuring after every drawing comes to rest.
      setIsLong(Math.round(lines) > collapsedLines)
    }
    measure()
    const observer = new ResizeObserver(measure)
    observer.observe(view)
    return () => observer.disconnect()
  })
  return (
    <div className={`read-more-text ${className}`}>
      <p
        ref={paragraph}
        className="read-more-text__text"
        style={{ WebkitLineClamp: isCollapsed ? collapsedLines : undefined }}
        onClick={(event) => isLong && event.target === event.currentTarget && setIsCollapsed(false)}
      >
        {splitAtLinks(text).map((run, index) => (index % 2 === 1 ? <u key={index}>{run}</u> : run))}
      </p>
      {isLong && (
        <button
          type="button"
          className="read-more-text__toggle"
          aria-expanded={!isCollapsed}
          onClick={() => setIsCollapsed(!isCollapsed)}
        >
          {isCollapsed ? expandLabel : '收起'}
          <svg width={8} height={5} aria-hidden>
            <path d={isCollapsed ? 'M.5.5l3.500 4 3.500-4' : 'M.5 4.500l3.500-4 3.500 4'} />
          </svg>
        </button>
      )}
    </div>
  )
}
