import { type CSSProperties, type ReactNode, useLayoutEffect, useRef } from 'react'
import { ZVRing } from '../kit/feedback/zv_ring'
import './board_views.css'

interface BoardPictureProps {
  image: HTMLImageElement | HTMLCanvasElement
  /** Absent: it fills its place. */
  style?: CSSProperties
}

/** Shows the very element that was loaded, so that no picture is decoded twice. */
export function BoardPicture({ image, style }: BoardPictureProps) {
  const place = useRef<HTMLDivElement>(null)
  useLayoutEffect(() => place.current?.replaceChildren(image), [image])
  return <div ref={place} className="board-picture" style={style} />
}

interface BoardCoverProps {
  status: 'loading' | 'failed'
  retry: () => void
  retryText?: string
  /** What has failed. */
  tip?: string | undefined
  /** Another way out of it. */
  children?: ReactNode
}

/** Lies over a board whose pictures are not there, and shows its background. */
export function BoardCover(props: BoardCoverProps) {
  const { status, retry, retryText = '重试', tip, children } = props
  return (
    <div className={`board-cover board-cover--${status}`}>
      {status === 'loading' ? (
        <ZVRing />
      ) : (
        <>
          {tip && <p className="board-cover__tip">{tip}</p>}
          <button type="button" className="board-cover__button" onClick={retry}>
            {retryText}
          </button>
          {children}
        </>
      )}
    </div>
  )
}
