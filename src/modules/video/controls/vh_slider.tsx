/*
 * Draws one track from three numbers and turns drags of the thumb, or the arrow keys, into new
 * values on the scale of `max`. It holds no value itself: it reports through the three callbacks
 * and shows whatever `value` comes back with the next render. Inside, each position is a share
 * from 0 to 1, multiplied by `max` only when it is reported.
 */
import { useDrag } from '@use-gesture/react'
import { type CSSProperties, type KeyboardEvent, useRef } from 'react'
import { clamp } from '../../../common/format/clamp'
import './vh_slider.css'

interface VHSliderProps {
  value: number
  bufferValue: number
  /** Above 0. */
  max: number
  onChangeStart: () => void
  onChanged: (value: number) => void
  onChangeEnd: (value: number) => void
}

const keySteps: Record<string, number> = { ArrowLeft: -0.1, ArrowRight: 0.1 }
const within = (share: number) => clamp(share, 0, 1)

/** Played, buffered and yet to come, on one track. Only its thumb takes a finger. */
export function VHSlider({ value, bufferValue, max, ...tell }: VHSliderProps) {
  const slider = useRef<HTMLDivElement>(null)
  const share = within(value / max)
  const bind = useDrag(
    ({ first, last, movement: [way], memo }) => {
      // The share at the first event is kept as the memo, because `value` may change during the
      // drag while `movement` still counts from the start.
      const from = first ? share : (memo as number)
      // An element 332 wide gives 300, so a movement of 30 from share 0.5 reaches 0.6. The lower
      // bound of 8 keeps the divisor positive.
      const extent = Math.max(8, (slider.current?.offsetWidth ?? 0) - 32)
      const reached = within(from + way / extent) * max
      if (first) tell.onChangeStart()
      if (last) tell.onChangeEnd(reached)
      else tell.onChanged(reached)
      return from
    },
    { axis: 'x', threshold: 2, pointer: { keys: false } },
  )
  const step = ({ key }: KeyboardEvent) => {
    const by = keySteps[key]
    if (by === undefined) return
    // A key press is a whole drag without moves: from share 0.95, ArrowRight ends at `max`.
    tell.onChangeStart()
    tell.onChangeEnd(within(share + by) * max)
  }
  const shares = { '--played': share, '--buffered': within(bufferValue / max) }
  return (
    <div ref={slider} className="vh-slider" style={shares as CSSProperties}>
      <div className="vh-slider__track">
        {share > 0 && <div className="vh-slider__buffered" />}
        {share > 0 && <div className="vh-slider__played" />}
      </div>
      <div
        {...bind()}
        className={`vh-slider__thumb ${share === 1 ? 'vh-slider__thumb--ended' : ''}`}
        role="slider"
        aria-label="播放进度"
        aria-valuenow={Math.round(share * 100)}
        tabIndex={0}
        onKeyDown={step}
      />
    </div>
  )
}
