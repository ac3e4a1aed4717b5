/*
 * Lays two `ZVBarBtn` side by side in a padded bar. The left one takes its colours from the caller
 * and is white without them, while the right one is filled with the main colour whatever the
 * caller passes.
 */
import type { CSSProperties } from 'react'
import { ZVBarBtn } from './zv_bar_btn'
import './zv_btn_bar.css'

interface ZVDoubleBtnViewProps {
  leftCallBack?: (() => void) | undefined
  leftBtnTitle: string
  rightCallBack?: (() => void) | undefined
  rightBtnTitle: string
  btnMargin?: CSSProperties['padding']
  leftBgColor?: string | undefined
  leftBorderColor?: string | undefined
  leftTextColor?: string | undefined
  /** The space between the buttons. */
  midMargin?: number | undefined
  /**
   * Absent: the line is drawn.
   */
  topLine?: boolean | undefined
  viewWidth?: number | undefined
}

/** A bar with a cancelling button on the left and an acting one on the right. */
export function ZVDoubleBtnView(props: ZVDoubleBtnViewProps) {
  // React reads a bare number as pixels, so the default pads all four sides by 14px. `ZVAlert`
  // passes `14px 0 0` to pad only the top.
  const { btnMargin = 14, midMargin = 14, topLine = true, viewWidth } = props
  return (
    <div
      className={`zv-btn-bar ${topLine ? 'zv-btn-bar--line' : ''}`}
      style={{ padding: btnMargin, gap: midMargin, width: viewWidth }}
    >
      <ZVBarBtn
        title={props.leftBtnTitle}
        callBack={props.leftCallBack}
        bgColor={props.leftBgColor}
        borderColor={props.leftBorderColor}
        textColor={props.leftTextColor}
      />
      <ZVBarBtn
        title={props.rightBtnTitle}
        callBack={props.rightCallBack}
        bgColor="var(--main-color)"
      />
    </div>
  )
}
