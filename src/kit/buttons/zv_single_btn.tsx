import type { CSSProperties } from 'react'
import { ZVInkWell, type ZVInkWellProps } from './zv_ink_well'
import './zv_single_btn.css'

export interface ZVSingleBtnProps extends Omit<ZVInkWellProps, 'style'> {
  /** White unless given here or by the class. */
  backgroundColor?: string | undefined
  borderColor?: string | undefined
  radius?: number | undefined
  /** Absent: as wide, or as high, as the content. */
  btnWidth?: number | undefined
  btnHeight?: number | undefined
  padding?: CSSProperties['padding']
  /** What a tap does while there is no `callBack`. */
  nullCallBack?: (() => void) | undefined
  /** Draws the button at half opacity while there is no `callBack`. */
  nullClickGray?: boolean | undefined
}

/** The button of the whole app. Without a `callBack` it is inactive. */
export function ZVSingleBtn(props: ZVSingleBtnProps) {
  const { callBack, nullCallBack, nullClickGray = true, className = '', ...rest } = props
  const { backgroundColor, borderColor, radius, btnWidth, btnHeight, padding, ...inkWell } = rest
  const isGray = callBack === undefined && nullClickGray
  return (
    <ZVInkWell
      {...inkWell}
      callBack={callBack ?? nullCallBack}
      className={`zv-single-btn ${isGray ? 'zv-single-btn--gray' : ''} ${className}`}
      style={{
        background: backgroundColor,
        border: borderColor && `0.5px solid ${borderColor}`,
        borderRadius: radius,
        width: btnWidth,
        height: btnHeight,
        padding,
      }}
    />
  )
}
