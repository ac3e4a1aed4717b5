import type { ReactNode } from 'react'
import { useLayer } from '../../kit/navigation/zv_navigator_view'
import './normal_alert.css'

/** Tells why an answer was sent back. */
export function NormalAlert({ richMessage }: { richMessage: ReactNode }) {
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
        <img src="images/icon_nav_close.svg" alt="" width={14} height={14} />
      </button>
      <div className="normal-alert__message">{richMessage}</div>
    </div>
  )
}
