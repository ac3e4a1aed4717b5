import { observer } from 'mobx-react-lite'
import {
  createContext,
  type CSSProperties,
  type RefObject,
  use,
  useEffect,
  useEffectEvent,
  useLayoutEffect,
  useRef,
  useState,
} from 'react'
import type { RouteName, RouteResults } from './qor_routes'
import { useKeptPlaces } from './use_kept_places'
import { ZVLayerBoundary } from './zv_layer_boundary'
import { type ZVLayer, zvNavigator } from './zv_navigator'
import './zv_navigator_view.css'

const LayerContext = createContext<ZVLayer | undefined>(undefined)

/**
 * The layer that a view stands on, to close it or to answer its back key. A screen that has a
 * result names its route: `useLayer<'/Name'>().close(result)`.
 */
export function useLayer(): ZVLayer
export function useLayer<N extends RouteName>(): ZVLayer<RouteResults[N]>
export function useLayer(): ZVLayer {
  const layer = use(LayerContext)
  if (!layer) throw new Error('This view stands on no layer of the navigator.')
  return layer
}

/** Aborted when the view's layer closes. Absent outside the navigator. */
export function useLayerSignal(): AbortSignal | undefined {
  return use(LayerContext)?.signal
}

/** Decides what the back key does while this view's layer is on top. */
export function useBackHandler(handler: () => void): void {
  const layer = useLayer()
  const answer = useEffectEvent(handler)
  useLayoutEffect(() => layer.onBack(() => answer()), [layer])
}

export const ZVNavigatorView = observer(function ZVNavigatorView() {
  useEffect(followTurns, [])
  useEffect(followTouches, [])
  return zvNavigator.layers.map((layer) => <LayerView key={layer.id} layer={layer} />)
})

/** A keyboard changes only the height. */
function followTurns(): () => void {
  let width = window.innerWidth
  const follow = () => {
    if (window.innerWidth === width) return
    width = window.innerWidth
    zvNavigator.endMoves()
  }
  window.addEventListener('resize', follow)
  return () => window.removeEventListener('resize', follow)
}

/** A finger's tap that has missed its layer, which may have come while the finger was down, presses nothing. */
function followTouches(): () => void {
  const life = new AbortController()
  const options = { capture: true, signal: life.signal }
  let isFinger = false
  const note = ({ clientX, clientY, pointerType, timeStamp }: PointerEvent) => {
    zvNavigator.touch(clientX, clientY, timeStamp)
    isFinger = pointerType !== 'mouse'
  }
  const drop = (event: MouseEvent) => {
    // a key presses too
    if (!isFinger || !zvNavigator.hasMissed || event.detail === 0) return
    event.preventDefault()
    event.stopPropagation()
  }
  window.addEventListener('pointerdown', note, options)
  window.addEventListener('click', drop, options)
  return () => life.abort()
}

const LayerView = observer(function LayerView({ layer }: { layer: ZVLayer }) {
  const { kind, transition, duration, name } = layer.options
  const view = useRef<HTMLDivElement>(null)
  useBorrowedFocus(layer, view)
  const keepPlace = useKeptPlaces(layer, view)
  return (
    <div
      ref={view}
      className={`zv-layer zv-layer--${kind} zv-layer--${transition} zv-layer--${layer.status}`}
      data-route={name}
      style={{ '--layer-time': `${duration}ms` } as CSSProperties}
      hidden={zvNavigator.isCovered(layer)}
      inert={layer !== zvNavigator.top}
      tabIndex={kind === 'overlay' ? -1 : undefined}
      onScrollCapture={keepPlace}
    >
      <LayerContext value={layer}>
        <ZVLayerBoundary layer={layer}>
          <LayerContent layer={layer} />
        </ZVLayerBoundary>
      </LayerContext>
    </div>
  )
})

// a component of its own, so that a change of the layer's status does not build its view again
const LayerContent = observer(function LayerContent({ layer }: { layer: ZVLayer }) {
  return layer.options.build()
})

/** An alert, sheet or popup takes the focus when it opens and gives it back when it closes. */
function useBorrowedFocus(layer: ZVLayer, view: RefObject<HTMLDivElement | null>): void {
  const [lender] = useState(() => document.activeElement)
  const { isLive } = layer
  const isOverlay = layer.options.kind === 'overlay'
  useLayoutEffect(() => {
    if (!isOverlay) return
    if (!isLive && lender instanceof HTMLElement) lender.focus({ preventScroll: true })
    // a view of the layer may have taken it already
    if (isLive && !view.current?.contains(document.activeElement)) view.current?.focus()
  }, [isOverlay, isLive, lender, view])
}
