import type { ReactNode } from 'react'
import { ZVSingleBtn } from '../../kit/buttons/zv_single_btn'
import { OwnPicture } from '../../kit/frame/own_picture'
import './start_notice.css'

interface StartNoticeProps {
  title: string
  children: ReactNode
  /** The one button, if there is something to do. */
  button?: string
  callBack?: (() => void) | undefined
}

/** Fills the page instead of the app when the app can't be opened in it. */
export function StartNotice({ title, children, button, callBack }: StartNoticeProps) {
  return (
    <main className="start-notice">
      <OwnPicture src="images/app_icon.svg" alt="" width={72} height={72} />
      <h1 className="start-notice__title">{title}</h1>
      <div className="start-notice__text">{children}</div>
      {button !== undefined && (
        <ZVSingleBtn
          callBack={callBack}
          className="start-notice__button"
          btnWidth={200}
          btnHeight={44}
          radius={22}
        >
          {button}
        </ZVSingleBtn>
      )}
    </main>
  )
}
