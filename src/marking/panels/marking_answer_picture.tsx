import { useState } from 'react'
import { MarkingUtils } from '../../common/media/marking_utils'
import './marking_answer_picture.css'

interface MarkingAnswerPictureProps {
  url: string
  /** The accessible name. */
  label: string
  /** A tap on it. Absent: it does not react. */
  callBack?: (() => void) | undefined
  /** Given when a tap chooses the answer. */
  isChosen?: boolean | undefined
}

/** The picture of an answer, as wide as its place. Its height is kept free until it has loaded. */
export function MarkingAnswerPicture(props: MarkingAnswerPictureProps) {
  const { url, label, callBack, isChosen } = props
  const { w, h } = MarkingUtils.extractDimensions(url)
  const [attempt, setAttempt] = useState(1)
  const [status, setStatus] = useState<'loading' | 'loaded' | 'failed'>('loading')
  const retry = () => {
    setAttempt(attempt + 1)
    setStatus('loading')
  }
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
          key={attempt}
          src={url}
          alt=""
          width={w || undefined}
          height={h || undefined}
          // a picture that was fetched ahead is there with the student, and not a moment later
          decoding="sync"
          onLoad={() => setStatus('loaded')}
          onError={() => setStatus('failed')}
        />
      </button>
      {status === 'failed' && (
        <button type="button" className="marking-answer-picture__retry" onClick={retry}>
          图片加载失败，点击重试
        </button>
      )}
    </div>
  )
}
