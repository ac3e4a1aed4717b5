import type { ReactNode } from 'react'
import { useDialogRole } from '../navigation/use_dialog_role'
import { useLayer } from '../navigation/zv_navigator_view'
import { type ZVLayer, zvNavigator } from '../navigation/zv_navigator'
import './zv_dialog.css'

interface ZVDialogOptions {
  /** A tap on the shaded area closes it. */
  barrierDismissible?: boolean
}

/**
 * Shows a view in the middle of the screen, above everything else. The keyboard shortens the page,
 * so the view stays in the middle of what is left.
 */
export class ZVDialog {
  static show(
    build: () => ReactNode,
    { barrierDismissible = false }: ZVDialogOptions = {},
  ): ZVLayer {
    return zvNavigator.push({
      kind: 'overlay',
      transition: 'own',
      duration: 150,
      build: () => <DialogFrame barrierDismissible={barrierDismissible}>{build()}</DialogFrame>,
    })
  }
}

function DialogFrame({ barrierDismissible, children }: ZVDialogOptions & { children: ReactNode }) {
  const layer = useLayer()
  const dialog = useDialogRole()
  return (
    <div className="zv-dialog" {...dialog}>
      <div
        className="zv-dialog__barrier"
        onClick={() => barrierDismissible === true && layer.tapBeside()}
      />
      {children}
    </div>
  )
}
