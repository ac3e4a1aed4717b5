/*
 * Draws a titled button on `ZVSingleBtn`, after `barBtnColors` has filled in the colours that the
 * caller left out.
 */
import { ZVSingleBtn } from './zv_single_btn'
import './zv_bar_btn.css'

interface ZVBarBtnProps {
  title: string
  callBack?: (() => void) | undefined
  bgColor?: string | undefined
  borderColor?: string | undefined
  textColor?: string | undefined
  radius?: number | undefined
}

/** A rounded button of a bar, an alert or a sheet. Its border and title follow from its fill. */
export function ZVBarBtn({ title, callBack, radius = 40, ...colors }: ZVBarBtnProps) {
  const { bgColor, borderColor, textColor } = barBtnColors(colors)
  return (
    <ZVSingleBtn
      callBack={callBack}
      className="zv-bar-btn"
      backgroundColor={bgColor}
      borderColor={borderColor}
      radius={radius}
    >
      <span className="zv-bar-btn__title" style={{ color: textColor }}>
        {title}
      </span>
    </ZVSingleBtn>
  )
}

type BarBtnColors = Pick<ZVBarBtnProps, 'bgColor' | 'borderColor' | 'textColor'>

/**
 * Without any colours the result is a white fill, a grey border and a dark title. With only
 * `var(--main-color)` as fill, the border takes that value too and the title is white.
 */
export function barBtnColors({ bgColor = 'white', borderColor, textColor }: BarBtnColors) {
  // Only these three spellings count as white, in either case; `rgb(255, 255, 255)` would get a
  // white title.
  const isWhite = /^(white|#fff|#ffffff)$/i.test(bgColor)
  return {
    bgColor,
    borderColor: borderColor ?? (isWhite ? '#d9dde8' : bgColor),
    textColor: textColor ?? (isWhite ? 'var(--dark-text-color)' : 'white'),
  }
}
