import type { CSSProperties, ReactNode } from 'react'
import { ZVInkWell } from '../buttons/zv_ink_well'
import { useLayer } from '../navigation/zv_navigator_view'
import { ZVPopupList } from '../sheets/zv_popup_list'
import { ZVAlertBox, ZVAlertClose } from './zv_alert_box'
import { OwnPicture } from '../frame/own_picture'
import './zv_choice_alert.css'

export interface ZVChoice {
  text: ReactNode
  /** Below the text. */
  note?: ReactNode
  /** In place of the arrow: why it can't be chosen. */
  reason?: string | undefined
  /** Absent: it can't be chosen. */
  callBack: (() => void) | undefined
  /** A tap leaves the alert open. */
  stays?: boolean
}

interface ZVChoiceAlertProps {
  title: string
  titleStyle?: CSSProperties
  subTitle?: string | undefined
  /** In red, above the choices. */
  hint?: string | undefined
  /** In grey, above the choices. */
  prompt?: string | undefined
  choices: readonly ZVChoice[]
  className?: string
  onClick?: () => void
}

/** An alert with a few rows, one of which leads on. A tap on it closes the alert first. */
export function ZVChoiceAlert(props: ZVChoiceAlertProps) {
  const { subTitle, hint, prompt, choices, className = '', ...box } = props
  return (
    <ZVAlertBox {...box} className={`zv-choice-alert ${className}`}>
      <ZVAlertClose />
      {subTitle && <p className="zv-choice-alert__sub-title">{subTitle}</p>}
      {hint && <p className="zv-choice-alert__hint">{hint}</p>}
      {prompt && <p className="zv-choice-alert__prompt">{prompt}</p>}
      <ZVPopupList className="zv-choice-alert__choices">
        {choices.map((choice, at) => (
          <Choice key={at} {...choice} />
        ))}
      </ZVPopupList>
    </ZVAlertBox>
  )
}

function Choice({ text, note, reason, callBack, stays = false }: ZVChoice) {
  const layer = useLayer()
  const choose = () => {
    // another row may have been tapped in the same moment
    if (!layer.isLive) return
    if (!stays) layer.close()
    callBack?.()
  }
  return (
    <ZVInkWell callBack={callBack && choose} className="zv-choice-alert__choice">
      <span className="zv-choice-alert__text">
        <span>{text}</span>
        {note && <small>{note}</small>}
      </span>
      {reason && <small>{reason}</small>}
      {callBack && (
        <OwnPicture src="images/shchedule_item_arrow_right.svg" alt="" width={6} height={11} />
      )}
    </ZVInkWell>
  )
}
