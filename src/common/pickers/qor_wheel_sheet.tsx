import type { ReactNode } from 'react'
import { ZVCommonSheet } from '../../kit/sheets/zv_common_sheet'
import { ZVConfirmBar } from '../../kit/sheets/zv_confirm_bar'
import { useLayer } from '../../kit/navigation/zv_navigator_view'
import './qor_wheel_sheet.css'

interface QorWheelSheetProps {
  title: string
  height: number
  /** The wheel of the picker library. */
  children: ReactNode
  /** Closing the sheet in any other way changes nothing. */
  onConfirm: () => void
}

/** The body of a sheet in which something is picked by turning a wheel. */
export function QorWheelSheet({ title, height, children, onConfirm }: QorWheelSheetProps) {
  const layer = useLayer()
  const confirm = () => {
    layer.close()
    onConfirm()
  }
  return (
    <ZVCommonSheet title={title} height={height}>
      <div className="qor-wheel-sheet">
        <div className="qor-wheel-sheet__wheel">{children}</div>
        <ZVConfirmBar onConfirm={confirm} />
      </div>
    </ZVCommonSheet>
  )
}
