/*
 * Puts one `ZVBarBtn` into a padded bar; what the bar doesn't use itself goes to the button
 * unchanged.
 */
import type { CSSProperties } from 'react'
import { ZVBarBtn } from './zv_bar_btn'
import './zv_btn_bar.css'

interface ZVSingleBtnViewProps {
  title: string
  callBack?: (() => void) | undefined
  bgColor?: string | undefined
  boardColor?: string | undefined
  /**
   * Becomes the padding of the bar around the button: 8px above and below, 14px at the sides when
   * absent.
   */
  btnMargin?: CSSProperties['padding']
  radius?: number | undefined
  textColor?: string | undefined
}

/** The bar at the foot of a screen with one button. */
export function ZVSingleBtnView(props: ZVSingleBtnViewProps) {
  const { btnMargin = '8px 14px', boardColor, ...button } = props
  return (
    <div className="zv-btn-bar zv-btn-bar--line" style={{ padding: btnMargin }}>
      <ZVBarBtn borderColor={boardColor} {...button} />
    </div>
  )
}
