import { useEffect, useEffectEvent, useLayoutEffect, useState } from 'react'
import { dispensablePictures } from '../../../board/zv_board_pictures'
import { MarkingUtils } from '../../../common/media/marking_utils'
import { QorPicture } from '../../../common/media/qor_picture'
import { ZVRing } from '../../../kit/feedback/zv_ring'
import { useLayerSignal } from '../../../kit/navigation/zv_navigator_view'
import { askWithoutPicture } from './ask_without_picture'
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

/**
 * The picture of an answer, as wide as its place. Its height is kept free until it has loaded. One
 * that can't be loaded counts as shown once the teacher has agreed to score without it.
 */
export function MarkingAnswerPicture(props: MarkingAnswerPictureProps) {
  return <Picture key={props.url} {...props} />
}

function Picture({ url, label, callBack, isChosen, onShown }: MarkingAnswerPictureProps) {
  const { w, h } = MarkingUtils.extractDimensions(url)
  const [status, setStatus] = useState<'loading' | 'loaded' | 'failed' | 'dispensable'>(() =>
    dispensablePictures.has(url) ? 'dispensable' : 'loading',
  )
  const tell = useEffectEvent((isShown: boolean) => onShown?.(isShown))
  const isSeen = status === 'loaded' || status === 'dispensable'
  useLayoutEffect(() => {
    if (!isSeen) return undefined
    tell(true)
    return () => tell(false)
  }, [isSeen])
  useEffect(() => {
    if (status !== 'loading') return undefined
    const timer = setTimeout(() => setStatus(failureOf(url)), timeLimit)
    return () => clearTimeout(timer)
  }, [status, url])
  const goWithout = () => {
    dispensablePictures.add(url)
    setStatus('dispensable')
  }
  const hasFailed = status === 'failed' || status === 'dispensable'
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
        <QorPicture
          // without its address the request ends, and the next try is a new one
          source={hasFailed ? undefined : url}
          width={w || undefined}
          height={h || undefined}
          style={w && h ? { aspectRatio: `auto ${w} / ${h}` } : undefined}
          // a picture that was fetched ahead is there with the student, and not a moment later
          decoding="sync"
          onLoad={() => setStatus('loaded')}
          onError={() => setStatus(failureOf(url))}
        />
      </button>
      {status === 'loading' && (
        <div className="marking-answer-picture__wait">
          <ZVRing />
        </div>
      )}
      {hasFailed && (
        <Failed
          retry={() => setStatus('loading')}
          goWithout={onShown && status === 'failed' ? goWithout : undefined}
        />
      )}
    </div>
  )
}

/** `goWithout`: the teacher wants to score the answer all the same. */
function Failed(props: { retry: () => void; goWithout: (() => void) | undefined }) {
  const { retry, goWithout } = props
  const signal = useLayerSignal()
  const ask = async () => (await askWithoutPicture(signal)) && goWithout?.()
  return (
    <div className="marking-answer-picture__failed">
      <button type="button" className="marking-answer-picture__retry" onClick={retry}>
        图片加载失败，点击重试
      </button>
      {goWithout && (
        <button type="button" className="marking-answer-picture__retry" onClick={() => void ask()}>
          仍要打分
        </button>
      )}
    </div>
  )
}

function failureOf(url: string): 'dispensable' | 'failed' {
  return dispensablePictures.has(url) ? 'dispensable' : 'failed'
}
