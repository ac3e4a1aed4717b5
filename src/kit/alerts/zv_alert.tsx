import type { CSSProperties, ReactNode } from 'react'
import { ZVAlertBox, ZVAlertSingleBtn, ZVAlertTitle } from './zv_alert_box'
import { ZVAlertMessage } from './zv_alert_message'
import { ZVDoubleBtnView } from '../buttons/zv_double_btn_view'
import { useBackHandler, useLayer } from '../navigation/zv_navigator_view'
import './zv_alert.css'

interface ZVAlertProps {
  /** The cancelling button. Absent: the alert has one button. */
  leftBtnTitle?: string | undefined
  rightBtnTitle: string
  title?: string | undefined
  titleStyle?: CSSProperties | undefined
  message?: ReactNode
  messageStyle?: CSSProperties | undefined
  messageAlign?: CSSProperties['textAlign']
  leftCallback?: (() => void) | undefined
  rightCallback?: (() => void) | undefined
  /** Whether the button closes the alert before it acts. */
  leftBtnPop?: boolean | undefined
  rightBtnPop?: boolean | undefined
  /** An alert with one button is as wide as one with two. */
  maxWidth?: boolean | undefined
}

/** The view of an alert; screens ask through `ZVConfirm`. The back key does not close it: it wants an answer. */
export function ZVAlert(props: ZVAlertProps) {
  const { leftBtnTitle, rightBtnTitle, title, message, maxWidth = false } = props
  const layer = useLayer()
  useBackHandler(() => {})
  const press = (closes: boolean | undefined, callback: (() => void) | undefined) => () => {
    if (closes !== false) layer.close()
    callback?.()
  }
  const pressLeft = press(props.leftBtnPop, props.leftCallback)
  const pressRight = press(props.rightBtnPop, props.rightCallback)
  const isWide = maxWidth || leftBtnTitle !== undefined
  const textAlign = props.messageAlign
  const textWrapStyle = textAlign === 'center' ? 'balance' : 'auto'
  return (
    <ZVAlertBox isWide={isWide}>
      <div className="zv-alert__text">
        {title && <ZVAlertTitle style={props.titleStyle}>{title}</ZVAlertTitle>}
        <ZVAlertMessage
          maxLines={10}
          measureMargin={104}
          style={{ textAlign, textWrapStyle, ...props.messageStyle }}
        >
          {message}
        </ZVAlertMessage>
      </div>
      {leftBtnTitle === undefined ? (
        <ZVAlertSingleBtn title={rightBtnTitle} callBack={pressRight} />
      ) : (
        <ZVDoubleBtnView
          leftCallBack={pressLeft}
          leftBtnTitle={leftBtnTitle}
          rightCallBack={pressRight}
          rightBtnTitle={rightBtnTitle}
          btnMargin="14px 0 0"
          topLine={false}
        />
      )}
    </ZVAlertBox>
  )
}
