import type { CSSProperties, ReactNode } from 'react'
import { type ZVLayer, zvNavigator } from '../navigation/zv_navigator'
import { useBackHandler, useLayer } from '../navigation/zv_navigator_view'
import './zv_popup.css'

interface ZVPopupOptions {
  /** What is not dimmed: rounded rectangles that don't overlap, in the screen's coordinates. */
  alphaAreas?: readonly ZVAlphaArea[]
  /** Milliseconds in which the page is dimmed, and cleared again. */
  duration?: number
  /** How much stays clear along the edges of the screen: pixels, or a length of a style sheet. */
  insets?: Pick<CSSProperties, 'top' | 'right' | 'bottom' | 'left'>
  /** The back key closes it. Otherwise that does nothing while it is open. */
  closesOnBack?: boolean
}

export interface ZVAlphaArea {
  left: number
  top: number
  right: number
  bottom: number
  /** Top left, top right, bottom right, bottom left. */
  radii?: readonly [number, number, number, number]
}

/**
 * Shows a drop-down or picker over the dimmed page. A tap that none of its controls takes closes
 * it. The content closes itself with `useLayer().close()`, and moves on its way in and out by the
 * classes `zv-layer--opening` and `zv-layer--closing` above it, in the time `--layer-time`.
 */
export class ZVPopup {
  static showMenu(build: () => ReactNode, options: ZVPopupOptions = {}): ZVLayer {
    return zvNavigator.push({
      kind: 'overlay',
      transition: 'own',
      duration: options.duration ?? 300,
      build: () => <ZVPopupPage {...options}>{build()}</ZVPopupPage>,
    })
  }
}

function ZVPopupPage(props: ZVPopupOptions & { children: ReactNode }) {
  const { alphaAreas = [], insets, closesOnBack, children } = props
  const layer = useLayer()
  useBackHandler(() => {
    if (closesOnBack) layer.close()
  })
  const closeUnlessTaken = (touched: Element) => {
    if (!touched.closest('button, a, input, textarea, select, label')) layer.tapBeside(400)
  }
  return (
    <div className="zv-popup" onClick={(event) => closeUnlessTaken(event.target as Element)}>
      <div className="zv-popup__holes" style={{ clipPath: allBut(alphaAreas) }}>
        <div className="zv-popup__dim" style={insets} />
      </div>
      {children}
    </div>
  )
}

function allBut(areas: readonly ZVAlphaArea[]): string | undefined {
  if (areas.length === 0) return undefined
  return `path(evenodd, 'M0 0H99999V99999H0Z${areas.map(outline).join('')}')`
}

function outline({ left, top, right, bottom, radii = [0, 0, 0, 0] }: ZVAlphaArea): string {
  const [a, b, c, d] = radii
  return [
    `M${left + a} ${top}H${right - b}A${b} ${b} 0 0 1 ${right} ${top + b}`,
    `V${bottom - c}A${c} ${c} 0 0 1 ${right - c} ${bottom}`,
    `H${left + d}A${d} ${d} 0 0 1 ${left} ${bottom - d}`,
    `V${top + a}A${a} ${a} 0 0 1 ${left + a} ${top}Z`,
  ].join('')
}
