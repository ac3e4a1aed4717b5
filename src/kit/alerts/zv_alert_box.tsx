import type { CSSProperties, ReactNode } from 'react'
import { ZVBarBtn } from '../buttons/zv_bar_btn'
import { ZVInkWell } from '../buttons/zv_ink_well'
import { useLayer } from '../navigation/zv_navigator_view'
import { OwnPicture } from '../frame/own_picture'
import './zv_alert_box.css'

interface ZVAlertBoxProps {
  title?: string | undefined
  titleStyle?: CSSProperties | undefined
  /** As wide as an alert may be. Otherwise as its content. */
  isWide?: boolean
  className?: string
  onClick?: () => void
  children: ReactNode
}

/** The white box of an alert. */
export function ZVAlertBox(props: ZVAlertBoxProps) {
  const { title, titleStyle, isWide = true, className = '', onClick, children } = props
  return (
    <div className={`zv-alert ${isWide ? 'zv-alert--wide' : ''} ${className}`} onClick={onClick}>
      {title && <ZVAlertTitle style={titleStyle}>{title}</ZVAlertTitle>}
      {children}
    </div>
  )
}

interface ZVAlertTitleProps {
  style: CSSProperties | undefined
  children: string
}

export function ZVAlertTitle({ style, children }: ZVAlertTitleProps) {
  return (
    <h2 className="zv-alert__title" style={style}>
      {children}
    </h2>
  )
}

/** The × in the corner of an alert whose buttons all lead on. */
export function ZVAlertClose() {
  const layer = useLayer()
  return (
    <ZVInkWell label="关闭" callBack={() => layer.close()} className="zv-alert__close">
      <OwnPicture src="images/icon_groupAppeal_wrong.svg" alt="" width={18} height={18} />
    </ZVInkWell>
  )
}

/** The button of an alert that has only one. */
export function ZVAlertSingleBtn({ title, callBack }: { title: string; callBack: () => void }) {
  return (
    <div className="zv-alert__single">
      <ZVBarBtn title={title} callBack={callBack} bgColor="var(--main-color)" />
    </div>
  )
}
