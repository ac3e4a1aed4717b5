import { useEffect, useEffectEvent, useLayoutEffect, useRef, useState } from 'react'
import { MarkingUtils } from '../../../common/media/marking_utils'
import { ZVRing } from '../../../kit/feedback/zv_ring'
import './marking_answer_picture.css'

interface MarkingAnswerPictureProps {
  url: string
  /** The accessible name. */
  label: string
  /** A tap on it. Absent: it does not react. */
  callBack?: (() => void) | undefined
  /** Given when a tap chooses the answer. */
  isChosen?: boolean | undefined
  /** Told when the picture is to be seen, and when it no longer is. */
  onShown?: ((isShown: boolean) => void) | undefined
}

const timeLimit = 30_000

/** The picture of an answer, as wide as its place. Its height is kept free until it has loaded. */
export function MarkingAnswerPicture(props: MarkingAnswerPictureProps) {
  return <Picture key={props.url} {...props} />
}

function Picture({ url, label, callBack, isChosen, onShown }: MarkingAnswerPictureProps) {
  const { w, h } = MarkingUtils.extractDimensions(url)
  const [status, setStatus] = useState<'loading' | 'loaded' | 'failed'>('loading')
  const tell = useEffectEvent((isShown: boolean) => onShown?.(isShown))
  useLayoutEffect(() => {
    if (status !== 'loaded') return undefined
    tell(true)
    return () => tell(false)
  }, [status])
  useEffect(() => {
    if (status !== 'loading') return undefined
    const timer = setTimeout(() => setStatus('failed'), timeLimit)
    return () => clearTimeout(timer)
  }, [status])
  const image = useRef<HTMLImageElement>(null)
  useEffect(() => {
    const element = image.current
    return () => {
      // its request would go on, and every later try at that address would wait for the same reply
      if (element && !element.isConnected && !element.complete) element.src = ''
    }
  }, [])
  return (
    <div className={`marking-answer-picture marking-answer-picture--${status}`}>
      <button
        type="button"
        className="marking-answer-picture__image"
        aria-label={label}
        aria-pressed={isChosen}
        disabled={!callBack}
        onClick={callBack}
      >
        <img
          ref={image}
          // without its address the request ends, and the next try is a new one
          src={status === 'failed' ? undefined : url}
          alt=""
          width={w || undefined}
          height={h || undefined}
          style={w && h ? { aspectRatio: `auto ${w} / ${h}` } : undefined}
          // a picture that was fetched ahead is there with the student, and not a moment later
          decoding="sync"
          onLoad={() => setStatus('loaded')}
          onError={() => setStatus('failed')}
        />
      </button>
      {status === 'loading' && (
        <div className="marking-answer-picture__wait">
          <ZVRing />
        </div>
      )}
      {status === 'failed' && (
        <button
          type="button"
          className="marking-answer-picture__retry"
          onClick={() => setStatus('loading')}
        >
          图片加载失败，点击重试
        </button>
      )}
    </div>
  )
}
