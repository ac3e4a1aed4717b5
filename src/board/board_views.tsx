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
  /** Scores the answer all the same. */
  goWithout?: (() => void) | undefined
}

/** Lies over a board whose pictures are not there, and shows its background. */
export function BoardCover(props: BoardCoverProps) {
  const { status, retry, retryText = '重试', tip, goWithout } = props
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
          {goWithout && (
            <button type="button" className="board-cover__button" onClick={goWithout}>
              仍要打分
            </button>
          )}
        </>
      )}
    </div>
  )
}

/** Over a board that can be used but for one thing. */
export function BoardNote({ children, retry }: { children: ReactNode; retry?: () => void }) {
  return (
    <div className="board-note">
      {children}
      {retry && (
        <button type="button" className="board-note__retry" onClick={retry}>
          重试
        </button>
      )}
    </div>
  )
}

/** Which pictures of an answer could not be loaded. `missing`: their places, from 0. */
export function missingText(missing: readonly number[], imageCount: number): string {
  const isSome = imageCount > 1 && missing.length > 0
  const which = isSome ? `第${missing.map((index) => index + 1).join('、')}张` : '作答'
  return `${which}图片无法加载`
}
