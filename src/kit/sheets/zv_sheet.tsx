import { useDrag } from '@use-gesture/react'
import { type ReactNode, useState } from 'react'
import { ignoreClick } from '../buttons/ignore_click'
import { type ZVLayer, zvNavigator } from '../navigation/zv_navigator'
import { useDialogRole } from '../navigation/use_dialog_role'
import { useLayer } from '../navigation/zv_navigator_view'
import './zv_sheet.css'

interface ZVSheetOptions {
  /** A tap on the shaded area closes it. */
  isDismissible?: boolean
  /** While a field has the focus, that tap only folds the keyboard away. */
  foldsKeyboardFirst?: boolean
  /** It can be dragged back to where it came from. */
  enableDrag?: boolean
  /** Where it comes from. On the right it is as high as the screen: a drawer. */
  side?: 'bottom' | 'right'
}

/** Shows a view that slides in over the screen, as large as its content. */
export class ZVSheet {
  static sheet(build: () => ReactNode, options: ZVSheetOptions = {}): ZVLayer {
    return zvNavigator.push({
      kind: 'overlay',
      transition: 'own',
      duration: 250,
      build: () => <SheetFrame {...options}>{build()}</SheetFrame>,
    })
  }
}

function SheetFrame(props: ZVSheetOptions & { children: ReactNode }) {
  const { isDismissible = true, enableDrag = true, side = 'bottom', children } = props
  const layer = useLayer()
  const dialog = useDialogRole()
  const drag = useDragToClose(side, enableDrag)
  const tapBarrier = () => {
    const field =
      props.foldsKeyboardFirst && document.querySelector<HTMLElement>(':is(input, textarea):focus')
    if (field) field.blur()
    else if (isDismissible) layer.tapBeside()
  }
  return (
    <div className={`zv-sheet zv-sheet--${side}`} {...dialog}>
      <div
        className="zv-sheet__barrier"
        onMouseDown={(event) => props.foldsKeyboardFirst && event.preventDefault()}
        onClick={tapBarrier}
      />
      <div
        className={`zv-sheet__panel ${drag.pulled > 0 ? 'zv-sheet__panel--dragged' : ''}`}
        style={{ translate: side === 'bottom' ? `0 ${drag.pulled}px` : `${drag.pulled}px` }}
        {...drag.bind()}
      >
        {children}
      </div>
    </div>
  )
}

/** A flick, or a pull over half of the sheet's size, closes it; a shorter one lets it spring back. */
function useDragToClose(side: 'bottom' | 'right', enabled: boolean) {
  const layer = useLayer()
  const [pulled, setPulled] = useState(0)
  const axis = side === 'bottom' ? 1 : 0
  const bind = useDrag(
    ({ event, currentTarget, first, last, movement, velocity, direction, cancel }) => {
      const panel = currentTarget as HTMLElement
      if (first && movesByItself(event.target as Element, panel)) {
        cancel()
        return
      }
      const way = Math.max(0, movement[axis])
      if (last && way > 0) ignoreClick()
      const size = side === 'bottom' ? panel.offsetHeight : panel.offsetWidth
      const isFlicked = way > 20 && velocity[axis] > 0.5 && direction[axis] > 0
      if (last && (isFlicked || way > size / 2)) layer.close()
      else setPulled(last ? 0 : way)
    },
    { enabled, axis: side === 'bottom' ? 'y' : 'x', threshold: 3, pointer: { touch: true } },
  )
  return { pulled, bind }
}

/** A list that scrolls, a wheel, a slider or a text takes the drag that begins on it. */
function movesByItself(touched: Element, panel: HTMLElement): boolean {
  const { overflowY, touchAction } = getComputedStyle(touched)
  const scrolls = /auto|scroll/.test(overflowY) && touched.scrollHeight > touched.clientHeight
  if (scrolls || touchAction === 'none' || touched.matches('input, textarea')) return true
  const around = touched === panel ? null : touched.parentElement
  return around !== null && movesByItself(around, panel)
}
