import { type CSSProperties, type PointerEvent, type ReactNode, useState } from 'react'
import { ZVClickGap } from './zv_click_gap'
import './zv_ink_well.css'

export interface ZVInkWellProps {
  /** Absent: the surface does not react to taps. */
  callBack?: (() => void) | undefined
  /** The shortest time between two taps that count, in milliseconds. */
  clickGap?: number | undefined
  /** The accessible name of a surface that shows only a picture. */
  label?: string | undefined
  /** Whether it is on, for a surface that switches something. */
  pressed?: boolean | undefined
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
      onClick={() => gap.accepts(clickGap) && callBack?.()}
      // an input keeps the focus, and with it the keyboard that would otherwise fold away and
      // move the button from under the finger
      onMouseDown={(event) => event.preventDefault()}
      onPointerDown={spreadInk}
      onPointerCancel={removeInk}
    >
      {children}
      <span className="zv-ink-well__ink" aria-hidden />
    </button>
  )
}

function spreadInk({ currentTarget: button, clientX, clientY }: PointerEvent<HTMLButtonElement>) {
  const ink = inkOf(button)
  if (!ink) return
  const { left, top, width, height } = button.getBoundingClientRect()
  ink.style.left = `${clientX - left}px`
  ink.style.top = `${clientY - top}px`
  ink.style.width = `${2 * Math.hypot(width, height)}px`
  ink.animate(
    [
      { opacity: 0.16, transform: 'translate(-50%, -50%) scale(0.1)' },
      { opacity: 0.12, offset: 0.5 },
      { opacity: 0, transform: 'translate(-50%, -50%) scale(1)' },
    ],
    { duration: 450, easing: 'ease-out' },
  )
}

/** The touch has become a scroll. */
function removeInk({ currentTarget: button }: PointerEvent<HTMLButtonElement>) {
  for (const animation of inkOf(button)?.getAnimations() ?? []) animation.cancel()
}

function inkOf(button: HTMLButtonElement): HTMLElement | null {
  return button.querySelector<HTMLElement>(':scope > .zv-ink-well__ink')
}
