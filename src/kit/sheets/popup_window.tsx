import type { ReactNode } from 'react'
import { type ZVLayer, zvNavigator } from '../navigation/zv_navigator'
import { useDialogRole } from '../navigation/use_dialog_role'
import { useLayer } from '../navigation/zv_navigator_view'
import './popup_window.css'

/** Shows a view above the bar at the foot of the screen; the bar stays clear. */
export class PopupWindow {
  /** `showCallback` is told when the window shows and when it goes. */
  static showPopWindow(build: () => ReactNode, showCallback: (isShown: boolean) => void): ZVLayer {
    const layer = zvNavigator.push({
      kind: 'overlay',
      transition: 'fade',
      duration: 200,
      build: () => <WindowFrame>{build()}</WindowFrame>,
    })
    showCallback(true)
    void layer.result.then(() => showCallback(false))
    return layer
  }
}

function WindowFrame({ children }: { children: ReactNode }) {
  const layer = useLayer()
  const dialog = useDialogRole()
  return (
    <div className="popup-window" {...dialog}>
      <div className="popup-window__barrier" onClick={() => layer.tapBeside()} />
      <div className="popup-window__content">{children}</div>
    </div>
  )
}
