import { type CSSProperties, type MouseEvent, type ReactNode, useState } from 'react'
import { isStrayTap, noteTap } from './tapped_control'
import { useInk } from './use_ink'
import { ZVClickGap } from './zv_click_gap'
import './zv_ink_well.css'

export interface ZVInkWellProps {
  /** Absent: the surface does not react to taps. */
  callBack?: (() => void) | undefined
  /** The shortest time between two taps that count, in milliseconds. */
  clickGap?: number | undefined
  /** The screen itself judges which taps count, as the gate of a marking screen does. */
  hasOwnJudge?: boolean | undefined
  /** The accessible name of a surface that shows only a picture. */
  label?: string | undefined
  /** Whether it is on, for a surface that switches something. */
  pressed?: boolean | undefined
  /** It looks as ever, but a tap would not count yet. */
  isResting?: boolean | undefined
  /** For an entry of a menu; `menuitemradio` is chosen while it is `pressed`. */
  role?: 'menuitem' | 'menuitemradio' | undefined
  id?: string | undefined
  className?: string | undefined
  style?: CSSProperties | undefined
  children?: ReactNode
}

/** A surface to tap: a button that shows where it was touched and ignores hurried second taps. */
export function ZVInkWell(props: ZVInkWellProps) {
  const { callBack, clickGap = 1000, id, label, pressed, className = '', style, children } = props
  const [gap] = useState(() => new ZVClickGap())
  const ink = useInk()
  const tap = ({ currentTarget: control, nativeEvent }: MouseEvent) => {
    const event = nativeEvent as PointerEvent
    if (!props.hasOwnJudge && (isStrayTap(control, event) || !gap.accepts(clickGap))) return
    noteTap(control, event)
    callBack?.()
  }
  return (
    <button
      type="button"
      id={id}
      className={`zv-ink-well ${className}`}
      style={style}
      aria-label={label}
      role={props.role}
      {...{ [props.role ? 'aria-checked' : 'aria-pressed']: pressed }}
      disabled={callBack === undefined}
      aria-disabled={props.isResting}
      onClick={tap}
      // an input keeps the focus, and with it the keyboard that would otherwise fold away and
      // move the button from under the finger
      onMouseDown={(event) => event.preventDefault()}
      {...ink}
    >
      {children}
      <span className="zv-ink-well__ink" aria-hidden />
    </button>
  )
}
