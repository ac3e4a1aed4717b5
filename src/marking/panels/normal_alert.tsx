/*
 * Shows a message under a fixed title, with a button that closes the layer it lies on; the caller
 * builds the message, and a long one is left to the popup list.
 */
import type { ReactNode } from 'react'
import { useLayer } from '../../kit/navigation/zv_navigator_view'
import { ZVPopupList } from '../../kit/sheets/zv_popup_list'
import { OwnPicture } from '../../kit/frame/own_picture'
import './normal_alert.css'

/** Tells why an answer was sent back. */
export function NormalAlert({ richMessage }: { richMessage: ReactNode }) {
  // Taken from the context, so this must be drawn inside a layer, as ZVDialog does.
  const layer = useLayer()
  return (
    <div className="normal-alert">
      <h2 className="normal-alert__title">打回</h2>
      <button
        type="button"
        className="normal-alert__close"
        aria-label="关闭"
        onClick={() => layer.close()}
      >
        <OwnPicture src="images/icon_nav_close.svg" alt="" width={14} height={14} />
      </button>
      <ZVPopupList className="normal-alert__message">{richMessage}</ZVPopupList>
    </div>
  )
}
