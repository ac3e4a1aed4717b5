import type { ReactNode } from 'react'
import { useLayer } from '../navigation/zv_navigator_view'
import { type ZVLayer, zvNavigator } from '../navigation/zv_navigator'
import './zv_dialog.css'

interface ZVDialogOptions {
  /** A tap on the shaded area closes it. */
  barrierDismissible?: boolean
}

/** Shows a view in the middle of the screen, above everything else. */
export class ZVDialog {
  static show(
    build: () => ReactNode,
    { barrierDismissible = false }: ZVDialogOptions = {},
  ): ZVLayer {
    return zvNavigator.push({
      kind: 'overlay',
      transition: 'fade',
      duration: 150,
      build: () => <DialogFrame barrierDismissible={barrierDismissible}>{build()}</DialogFrame>,
    })
  }
}

function DialogFrame({ barrierDismissible, children }: ZVDialogOptions & { children: ReactNode }) {
  const layer = useLayer()
  return (
    <div className="zv-dialog" role="dialog" aria-modal="true">
      <div
        className="zv-dialog__barrier"
        onClick={() => barrierDismissible === true && layer.close()}
      />
      {children}
    </div>
  )
}
