/*
 * Renders an alert with up to two buttons, both wired through `press`, which closes the layer and
 * then runs the button's own callback. `ZVConfirm` shows it for questions of the `wide` look and
 * learns the answer from those callbacks.
 */
import type { CSSProperties, ReactNode } from 'react'
import { ZVAlertBox } from './zv_alert_box'
import { ZVAlertMessage } from './zv_alert_message'
import { ZVBarBtn } from '../buttons/zv_bar_btn'
import { useLayer } from '../navigation/zv_navigator_view'
import './rqd_alert.css'

interface RQDAlertProps {
  /** Empty: no such button. */
  sureBtnTitle: string
  /**
   * Absent counts as empty.
   */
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
  // The callback runs in the same turn as the close. `ZVConfirm.choose` awaits the layer's result,
  // so it resumes only after the callback has noted which button was pressed.
  const press = (callback: (() => void) | undefined) => () => {
    layer.close()
    callback?.()
  }
  // A `message` of 8 lines scrolls in its own box, while no line count exceeds the infinite limit
  // of a `richMessage`.
  return (
    <ZVAlertBox title={title} titleStyle={props.titleStyle} className="rqd-alert">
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
    </ZVAlertBox>
  )
}
