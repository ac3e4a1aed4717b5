/*
 * Shows a screen's children until one of them throws while rendering, then an alert in their place
 * whose button offers a way out of that layer alone where possible.
 */
import { Component, type ReactNode } from 'react'
import { type ZVLayer, zvNavigator } from './zv_navigator'
import './zv_layer_boundary.css'

interface Props {
  layer: ZVLayer
  children: ReactNode
}

/** An error in one screen must not take the others with it, and their unsaved work. */
export class ZVLayerBoundary extends Component<Props, { failed: boolean }> {
  override state = { failed: false }

  static getDerivedStateFromError() {
    return { failed: true }
  }

  override render(): ReactNode {
    if (!this.state.failed) return this.props.children
    return (
      <div className="zv-layer-boundary" role="alert">
        页面出现错误
        <button type="button" onClick={this.leave}>
          {this.isLowest() ? '重新加载' : '返回'}
        </button>
      </div>
    )
  }

  private isLowest(): boolean {
    return zvNavigator.layers[0] === this.props.layer
  }

  private readonly leave = () => {
    // Nothing lies below the lowest layer to go back to, so the whole app is loaded again.
    if (this.isLowest()) location.reload()
    else this.props.layer.close()
  }
}
