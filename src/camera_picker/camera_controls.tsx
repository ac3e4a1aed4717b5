/*
 * Lays an area over the camera preview that turns clicks, long presses and pinches into calls on a
 * CameraControlsState, and double clicks into the caller's onDoubleTap. The answer comes back
 * through that state's observable fields, which the observer components read to draw the focus
 * mark, the lock and the exposure slider. The components keep no focus, lock or zoom state of
 * their own, so a refused setting shows up here by itself.
 */
import { usePinch } from '@use-gesture/react'
import { observer } from 'mobx-react-lite'
import { type CSSProperties, type MouseEvent, useRef } from 'react'
import type { CameraPoint } from '../camera/camera_platform'
import { useLongPress } from '../kit/buttons/use_long_press'
import type { CameraControlsState } from './camera_controls_state'
import './camera_controls.css'

interface CameraControlsProps {
  controls: CameraControlsState
  /** What the preview below is called. */
  label: string
  onDoubleTap: () => void
}

/** Lies over the preview: takes its taps and pinches, and shows the point that is in focus. */
export const CameraControls = observer(function CameraControls(props: CameraControlsProps) {
  const { controls } = props
  const body = useRef<HTMLDivElement>(null)
  // The mouse event counts from the window's corner and the state from the detector's, so the
  // corner is taken off: clientX 150 with box.left 50 gives x 100. The box also serves as the
  // size, since it has a width and a height.
  const focus = ({ clientX, clientY }: MouseEvent, lock: boolean) => {
    const box = body.current?.getBoundingClientRect()
    if (!box) return
    navigator.vibrate(10)
    const position = { x: clientX - box.left, y: clientY - box.top }
    void controls.requestFocusAndExposureOnPosition(position, box, { lock })
  }
  const press = useLongPress((event) => focus(event, true))
  // The scale counts from the start of the present pinch. The start must therefore be reported
  // before the first update, or the scale would be multiplied with the level of an older pinch.
  usePinch(
    ({ first, movement: [scale], touches }) => {
      if (first) controls.handleScaleStart()
      controls.handleScaleUpdate(scale, touches)
    },
    { target: body, pointer: { touch: true }, pinchOnWheel: false },
  )
  // The coordinates form the key below, so a tap elsewhere mounts a fresh mark instead of moving
  // the old one.
  const point = controls.exposurePoint
  return (
    <div className="camera-controls">
      <div
        ref={body}
        className="camera-controls__detector"
        role="img"
        aria-label={props.label}
        aria-description="手动聚焦"
        onClick={(event) => focus(event, false)}
        onDoubleClick={props.onDoubleTap}
        {...press}
      />
      {point && <FocusingPoint key={`${point.x} ${point.y}`} controls={controls} point={point} />}
    </div>
  )
})

const FocusingPoint = observer(function FocusingPoint(props: {
  controls: CameraControlsState
  point: CameraPoint
}) {
  const { controls, point } = props
  // Each key becomes the end of a class name, such as camera-focus--locked, so renaming a key
  // changes the class. A point counts as right only beyond three quarters of the window: at a
  // width of 400, x 301 does and x 300 doesn't.
  const looks = {
    locked: controls.isLocked,
    faded: controls.isFaded,
    shown: controls.areControlsShown,
    right: point.x > (window.innerWidth * 3) / 4,
  }
  const classes = Object.entries(looks).map(([name, is]) => (is ? `camera-focus--${name}` : ''))
  return (
    <div
      className={`camera-focus ${classes.join(' ')}`}
      style={{ '--x': `${point.x}px`, '--y': `${point.y}px` } as CSSProperties}
      aria-hidden
    >
      <CameraFocusPoint />
      <div className="camera-focus__controls">
        <svg
          className="camera-focus__lock"
          viewBox="0 0 24 24"
          onClick={() => void controls.switchExposureMode()}
        >
          <rect width="18" height="11" x="3" y="11" rx="2" />
          <path d={`M7 11V7a5 5 0 0 1 ${controls.isLocked ? '10 0v4' : '9.9-1'}`} />
        </svg>
        <ExposureSlider controls={controls} />
      </div>
    </div>
  )
})

function CameraFocusPoint() {
  return (
    <svg className="camera-focus__point" viewBox="0 0 78 78">
      <path d="M0 26V2a2 2 0 0 1 2-2h24M52 0h24a2 2 0 0 1 2 2v24M78 52v24a2 2 0 0 1-2 2H52M26 78H2a2 2 0 0 1-2-2V52" />
      <circle cx="39" cy="39" r="13" />
    </svg>
  )
}

/** A sun on a line, under a slider that is not seen. A camera without a range has none. */
const ExposureSlider = observer(function ExposureSlider(props: { controls: CameraControlsState }) {
  const { sliderOffset, offsetRange } = props.controls
  const { min, max } = offsetRange
  // Equal ends would also make the division below 0 / 0. In a range from -2 to 2 an offset of 1
  // gives (2 - 1) / 4, so the sun stands a quarter of the way down, with the maximum at the top.
  if (min === max) return null
  return (
    <div
      className="camera-focus__slider"
      style={{ '--from-top': (max - sliderOffset) / (max - min) } as CSSProperties}
    >
      <svg
        className="camera-focus__sun"
        viewBox="0 0 24 24"
        style={{ rotate: `${sliderOffset}rad` }}
      >
        <circle cx="12" cy="12" r="4" />
        <path d="M12 2v2m0 16v2M4.93 4.93l1.41 1.41m11.32 11.32 1.41 1.41M2 12h2m16 0h2M6.34 17.66l-1.41 1.41M19.07 4.93l-1.41 1.41" />
      </svg>
      <input
        type="range"
        step="any"
        tabIndex={-1}
        {...{ min, max }}
        value={sliderOffset}
        onChange={({ target }) => void props.controls.updateExposureOffset(target.valueAsNumber)}
      />
    </div>
  )
})
