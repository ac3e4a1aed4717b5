import type { ReactNode } from 'react'
import { ZVSingleBtn } from '../../kit/buttons/zv_single_btn'
import { OwnPicture } from '../../kit/frame/own_picture'
import { dropFocus } from '../input/drop_focus'
import { QorSafeStack } from '../page/qor_safe_stack'
import './account_page.css'

interface AccountPageProps {
  title: string
  children: ReactNode
  /** At the foot of the screen. */
  bar?: ReactNode
  /** What the back button and the back key do. Absent, they close the screen. */
  navBackClick?: () => void
  /** The ways back that the screen refuses. */
  refuses?: 'key' | 'keyAndButton'
}

/** The frame of the screens about login, password and phone: one column on white. */
export function AccountPage({ title, children, bar, navBackClick, refuses }: AccountPageProps) {
  return (
    <QorSafeStack
      title={title}
      navBackClick={navBackClick}
      onWillPop={refuses && (() => {})}
      leading={refuses === 'keyAndButton' ? <span /> : undefined}
    >
      <div className="account-page">
        <form className="account-page__column" onSubmit={(event) => event.preventDefault()}>
          {children}
        </form>
        {bar}
      </div>
    </QorSafeStack>
  )
}

interface AccountButtonProps {
  title: string
  callBack: () => unknown
  enabled?: boolean
  look?: 'filled' | 'outlined' | 'link'
  /** Below a notice; otherwise as wide as the fields. */
  narrow?: boolean
}

export function AccountButton(props: AccountButtonProps) {
  const { title, callBack, enabled = true, look = 'filled', narrow = false } = props
  const press = () => {
    dropFocus()
    callBack()
  }
  return (
    <ZVSingleBtn
      callBack={enabled ? press : undefined}
      className={`account-button account-button--${look} ${narrow ? 'account-button--narrow' : ''}`}
    >
      {title}
    </ZVSingleBtn>
  )
}

interface AccountNoticeProps {
  /** The name of a picture in `images/`. */
  picture: string
  /** Above the title. */
  caption?: string
  title: string
  text?: string | undefined
}

/** A picture and what it stands for, in the middle of the column. */
export function AccountNotice({ picture, caption, title, text }: AccountNoticeProps) {
  return (
    <div className="account-notice">
      <OwnPicture src={`images/${picture}.svg`} alt="" />
      {caption && <p>{caption}</p>}
      <h2>{title}</h2>
      {text && <p>{text}</p>}
    </div>
  )
}

/** Above the fields: the masked number that the code goes to, and a line or two about it. */
export function AccountNumber(props: { captions: string[]; number: string; children?: ReactNode }) {
  return (
    <div className="account-number">
      {props.captions.map((caption) => (
        <p key={caption}>{caption}</p>
      ))}
      <strong>{props.number}</strong>
      {props.children}
    </div>
  )
}
