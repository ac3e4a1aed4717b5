import type { CSSProperties, ReactNode } from 'react'
import { ZVAlertMessage } from './zv_alert_message'
import { ZVBarBtn } from '../buttons/zv_bar_btn'
import { useLayer } from '../navigation/zv_navigator_view'
import './zv_alert.css'
import './rqd_alert.css'

interface RQDAlertProps {
  /** Empty: no such button. */
  sureBtnTitle: string
  cancelBtnTitle?: string | undefined
  sureCallback?: (() => void) | undefined
  cancelCallback?: (() => void) | undefined
  title?: string | undefined
  titleStyle?: CSSProperties | undefined
  message?: string | undefined
  messageStyle?: CSSProperties | undefined
  /** In place of `message`. */
  richMessage?: ReactNode
}

/** An alert with a sure and a cancel button. The back key closes it too. */
export function RQDAlert(props: RQDAlertProps) {
  const { sureBtnTitle, cancelBtnTitle = '', title, message, richMessage } = props
  const layer = useLayer()
  const press = (callback: (() => void) | undefined) => () => {
    layer.close()
    callback?.()
  }
  return (
    <div className="zv-alert zv-alert--wide rqd-alert">
      {title && (
        <h2 className="zv-alert__title" style={props.titleStyle}>
          {title}
        </h2>
      )}
      <ZVAlertMessage
        maxLines={richMessage === undefined ? 7 : Number.POSITIVE_INFINITY}
        measureMargin={64}
        style={props.messageStyle}
      >
        {richMessage ?? message}
      </ZVAlertMessage>
      <div className="rqd-alert__buttons">
        {cancelBtnTitle && (
          <ZVBarBtn title={cancelBtnTitle} callBack={press(props.cancelCallback)} />
        )}
        {sureBtnTitle && (
          <ZVBarBtn
            title={sureBtnTitle}
            callBack={press(props.sureCallback)}
            bgColor="var(--main-color)"
            borderColor="#d9dde8"
          />
        )}
      </div>
    </div>
  )
}
