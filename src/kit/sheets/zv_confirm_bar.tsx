import { ZVDoubleBtnView } from '../buttons/zv_double_btn_view'
import { useLayer } from '../navigation/zv_navigator_view'

/** The foot of a sheet in which something is chosen: 取消 closes it, 确定 is the sheet's own. */
export function ZVConfirmBar({ onConfirm }: { onConfirm: (() => void) | undefined }) {
  const layer = useLayer()
  return (
    <ZVDoubleBtnView
      leftCallBack={() => layer.close()}
      leftBtnTitle="取消"
      rightCallBack={onConfirm}
      rightBtnTitle="确定"
      btnMargin="8px 14px"
    />
  )
}
