import { observer } from 'mobx-react-lite'
import { createContext, use, useLayoutEffect } from 'react'
import { type ZVLayer, zvNavigator } from './zv_navigator'
import './zv_navigator_view.css'

const LayerContext = createContext<ZVLayer | undefined>(undefined)

/** The layer that a view stands on, to close it or to answer its back key. */
export function useLayer(): ZVLayer {
  const layer = use(LayerContext)
  if (!layer) throw new Error('This view stands on no layer of the navigator.')
  return layer
}

/** Decides what the back key does while this view's layer is on top. */
export function useBackHandler(handler: () => void): void {
  const layer = useLayer()
  useLayoutEffect(() => {
    layer.backHandler = handler
    return () => {
      if (layer.backHandler === handler) layer.backHandler = undefined
    }
  }, [layer, handler])
}

export const ZVNavigatorView = observer(function ZVNavigatorView() {
  return zvNavigator.layers.map((layer) => <LayerView key={layer.id} layer={layer} />)
})

const LayerView = observer(function LayerView({ layer }: { layer: ZVLayer }) {
  const { kind, transition, duration, name } = layer.options
  return (
    <div
      className={`zv-layer zv-layer--${kind} zv-layer--${transition} zv-layer--${layer.status}`}
      data-route={name}
      style={{ animationDuration: `${duration}ms` }}
      hidden={zvNavigator.isCovered(layer)}
      inert={layer !== zvNavigator.top}
    >
      <LayerContext value={layer}>
        <LayerContent layer={layer} />
      </LayerContext>
    </div>
  )
})

// a component of its own, so that a change of the layer's status does not build its view again
const LayerContent = observer(function LayerContent({ layer }: { layer: ZVLayer }) {
  return layer.options.build()
})
