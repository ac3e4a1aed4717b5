import { observer } from 'mobx-react-lite'
import { type ReactNode, useRef } from 'react'
import { QorCommonDefine } from '../../../common/qor_common_define'
import { ZVPopup } from '../../../kit/sheets/zv_popup'
import { ZVSingleBtn } from '../../../kit/buttons/zv_single_btn'
import { OwnPicture } from '../../../kit/frame/own_picture'
import { MarkingBarMenu, type MarkingNavLabels } from './marking_bar_menu'
import type { MarkingUINotify, MNButtonTitle } from '../marking_ui_notify'
import './marking_nav_bar.css'

export type MarkingNavTitle = MNButtonTitle | '返回'

interface ButtonsProps {
  notify: MarkingUINotify
  /** What the menu of the upright bar holds, from the top. */
  menu: readonly MNButtonTitle[]
  labels?: MarkingNavLabels | undefined
  /** All that have a use where there is no answer. Absent: there is one. */
  usable?: readonly MNButtonTitle[] | undefined
  /** Told what was tapped. */
  callBack: (title: MarkingNavTitle) => void
}

/**
 * The top bar of a marking screen, around its title. What does not fit an upright screen is in its
 * menu.
 */
export const MarkingNavBar = observer(function MarkingNavBar(
  props: ButtonsProps & { children: ReactNode },
) {
  const { children, ...buttons } = props
  const { isOpening, showNavControllerBtn } = props.notify
  const Buttons = QorCommonDefine.isLandscape() ? LandscapeButtons : PortraitButtons
  return (
    <MarkingTopBar title={!isOpening && children} onBack={() => props.callBack('返回')}>
      {!isOpening && showNavControllerBtn && <Buttons {...buttons} />}
    </MarkingTopBar>
  )
})

interface MarkingTopBarProps {
  title: ReactNode
  onBack: () => void
  /** At the right of the title. */
  children: ReactNode
}

/** The bar without the buttons of a marking screen. */
export function MarkingTopBar({ title, onBack, children }: MarkingTopBarProps) {
  return (
    <header className="marking-nav-bar">
      <ZVSingleBtn callBack={onBack} label="返回" className="marking-nav-bar__back">
        <OwnPicture src="images/icon_common_whiteback.svg" alt="" width={9} height={16} />
      </ZVSingleBtn>
      <div className="marking-nav-bar__title">{title}</div>
      {children}
    </header>
  )
}

interface MarkingTopBarChoiceProps {
  /** `question` stands in the title. */
  kind?: 'question' | 'button'
  /** Absent: there is nothing else to choose. */
  callBack: (() => void) | undefined
  hasArrow?: boolean
  children: ReactNode
}

/** Names what is chosen, and opens the choice. */
export function MarkingTopBarChoice(props: MarkingTopBarChoiceProps) {
  const { kind = 'button', callBack, hasArrow = true, children } = props
  return (
    <ZVSingleBtn
      callBack={callBack}
      clickGap={300}
      nullClickGray={false}
      className={`marking-nav-bar__${kind}`}
    >
      {children}
      {hasArrow && (
        <OwnPicture src="images/icon_marking_downArrow.svg" alt="" width={16} height={16} />
      )}
    </ZVSingleBtn>
  )
}

/** The title that names what is marked, and opens the choice of something else. */
export function MarkingNavQuestion(props: {
  name: string
  count: string
  /** Whose answer it is. */
  student?: string | undefined
  callBack: () => void
}) {
  return (
    <ZVSingleBtn callBack={props.callBack} className="marking-nav-bar__question">
      <span className="marking-nav-bar__name">{props.name}</span>
      <span className="marking-nav-bar__count">{props.count}</span>
      <OwnPicture src="images/icon_marking_downArrow.svg" alt="" width={16} height={16} />
      {props.student && <span className="marking-nav-bar__student">{props.student}</span>}
    </ZVSingleBtn>
  )
}

function LandscapeButtons(props: ButtonsProps) {
  return props.notify.navButtons.map(({ title }) => (
    <NavButton key={title} title={title} {...props} />
  ))
}

function PortraitButtons(props: ButtonsProps) {
  return (
    <>
      <NavButton title="打分板" {...props} />
      <MoreButton {...props} />
      <ZVSingleBtn
        callBack={() => props.callBack('设置')}
        label="设置"
        className="marking-nav-bar__button"
      >
        <OwnPicture src="images/icon_appeal_setting_pad.svg" alt="" width={18} height={18} />
      </ZVSingleBtn>
    </>
  )
}

const NavButton = observer(function NavButton(props: ButtonsProps & { title: MNButtonTitle }) {
  const { title, notify, labels, usable = [title], callBack } = props
  const button = notify.navButtons.find((one) => one.title === title)
  if (!button?.show) return null
  return (
    <ZVSingleBtn
      callBack={button.enabled && usable.includes(title) ? () => callBack(title) : undefined}
      className="marking-nav-bar__button marking-nav-bar__button--text"
    >
      {labels?.[title] ?? title}
    </ZVSingleBtn>
  )
})

function MoreButton({ notify, menu: titles, labels, usable = titles, callBack }: ButtonsProps) {
  const button = useRef<HTMLDivElement>(null)
  const open = () => {
    if (!button.current) return
    const { left, right, bottom: top } = button.current.getBoundingClientRect()
    const buttons = titles
      .filter((title) => usable.includes(title))
      .flatMap((title) => notify.navButtons.filter((one) => one.title === title))
    const choose = (title: MNButtonTitle) => {
      menu.close()
      callBack(title)
    }
    const menu = ZVPopup.showMenu(
      () => (
        // the tip of the menu lies 100 from its left edge
        <div className="marking-nav-bar__menu" style={{ top, left: (left + right) / 2 - 100 }}>
          <MarkingBarMenu buttons={buttons} labels={labels} onSelect={choose} />
        </div>
      ),
      { duration: 150, insets: { top }, closesOnBack: true },
    )
  }
  return (
    <div ref={button} className="marking-nav-bar__more">
      <ZVSingleBtn callBack={open} clickGap={0} className="marking-nav-bar__button">
        更多
        <OwnPicture src="images/icon_marking_downArrow.svg" alt="" width={16} height={16} />
      </ZVSingleBtn>
    </div>
  )
}
