import type { ReactNode } from 'react'
import { ZVInkWell } from '../buttons/zv_ink_well'
import { useLayer } from '../navigation/zv_navigator_view'
import { ZVAlertBox } from './zv_alert_box'
import './zv_choice_alert.css'

interface ZVChoiceAlertProps {
  title: string
  subTitle?: string | undefined
  /** In red, above the choices. */
  hint?: string | undefined
  /** One without a `callBack` is pale. */
  choices: readonly { view: ReactNode; callBack: (() => void) | undefined }[]
}

/** An alert with a close button and a few boxes to choose from. A tap on one closes it first. */
export function ZVChoiceAlert({ title, subTitle, hint, choices }: ZVChoiceAlertProps) {
  const layer = useLayer()
  const choose = (callBack: () => void) => () => {
    layer.close()
    callBack()
  }
  return (
    <ZVAlertBox title={title} className="zv-choice-alert">
      <ZVInkWell label="关闭" callBack={() => layer.close()} className="zv-choice-alert__close">
        <img src="images/icon_groupAppeal_wrong.svg" alt="" width={18} height={18} />
      </ZVInkWell>
      {subTitle && <p className="zv-choice-alert__sub-title">{subTitle}</p>}
      {hint && <p className="zv-choice-alert__hint">{hint}</p>}
      <div className="zv-choice-alert__choices">
        {choices.map(({ view, callBack }, at) => (
          <ZVInkWell key={at} callBack={callBack && choose(callBack)}>
            {view}
          </ZVInkWell>
        ))}
      </div>
    </ZVAlertBox>
  )
}
