import type { ComponentProps } from 'react'
import { ZVDoubleBtnView } from '../buttons/zv_double_btn_view'
import { useLayer } from '../navigation/zv_navigator_view'

type Look = Omit<
  ComponentProps<typeof ZVDoubleBtnView>,
  `${'left' | 'right'}${'BtnTitle' | 'CallBack'}`
>

interface ZVConfirmBarProps extends Look {
  /** Absent: the button is faint. */
  onConfirm: (() => void) | undefined
  confirmTitle?: string
}

/** The foot of a sheet, dialog or form: 取消 closes it, 确定 is its own. */
export function ZVConfirmBar({ onConfirm, confirmTitle = '确定', ...look }: ZVConfirmBarProps) {
  const layer = useLayer()
  return (
    <ZVDoubleBtnView
      leftCallBack={() => layer.close()}
      leftBtnTitle="取消"
      rightCallBack={onConfirm}
      rightBtnTitle={confirmTitle}
      btnMargin="8px 14px"
      {...look}
    />
  )
}
