/*
 * Draws the top bar of the marking screen and reports what is tapped as a title through one
 * callBack; the bar carries out none of these actions itself. The buttons at its end depend on
 * orientation: landscape lays out the shown entries of uiNotify.navButtons, while portrait keeps a
 * few and puts others behind a popup menu. Which buttons exist and whether they are enabled comes
 * from uiNotify, and labels and menu contents also depend on the question manager's paperType.
 */
import { observer } from 'mobx-react-lite'
import { useRef } from 'react'
import { QorCommonDefine } from '../../common/qor_common_define'
import { ZVPopup } from '../../kit/sheets/zv_popup'
import { ZVSingleBtn } from '../../kit/buttons/zv_single_btn'
import { MarkingBarMenu, navButtonLabel } from './marking_bar_menu'
import { useMarking } from '../pages/marking_context'
import { markingCountText } from '../models/marking_count_text'
import type { MNButtonTitle } from '../models/marking_ui_notify'
import './marking_nav_bar.css'

export type MarkingNavTitle = MNButtonTitle | '返回' | '选题'

interface MarkingNavBarProps {
  /** Told what was tapped. */
  callBack: (title: MarkingNavTitle) => void
}

/** The top bar of the marking screen. What does not fit an upright screen is in its menu. */
export const MarkingNavBar = observer(function MarkingNavBar({ callBack }: MarkingNavBarProps) {
  // This hides only the buttons at the end; the way back and the question title stay.
  const { showNavControllerBtn } = useMarking().uiNotify
  const Buttons = QorCommonDefine.isLandscape() ? LandscapeButtons : PortraitButtons
  return (
    <header className="marking-nav-bar">
      <ZVSingleBtn callBack={() => callBack('返回')} label="返回" className="marking-nav-bar__back">
        <img src="images/icon_common_whiteback.svg" alt="" width={9} height={16} />
      </ZVSingleBtn>
      <div className="marking-nav-bar__title">
        <Title callBack={callBack} />
      </div>
      {showNavControllerBtn && <Buttons callBack={callBack} />}
    </header>
  )
})

const Title = observer(function Title({ callBack }: MarkingNavBarProps) {
  const { uiNotify, questionManager, missionManager } = useMarking()
  // With no current question the title draws nothing, so the question can't be chosen from here
  // until one is there.
  const [question] = questionManager.getCurrentQuestions()
  if (!question) return null
  const { missions, missionGroups, currentGroupIndex } = missionManager
  // some have come since the question was counted, and those that were taken over from others
  const total = Math.max(question.missionTotal, missions.length)
  // With a missionTotal of 30 and 32 missions loaded, 32 is passed on as the total. While
  // showMarkingCount is off, a dash takes its place.
  const count = markingCountText(
    missionGroups[currentGroupIndex],
    uiNotify.showMarkingCount ? total : '-',
  )
  return (
    <ZVSingleBtn callBack={() => callBack('选题')} className="marking-nav-bar__question">
      <span className="marking-nav-bar__name">{questionManager.currentQuestionName()}</span>
      <span className="marking-nav-bar__count">{count}</span>
      <img src="images/icon_marking_downArrow.svg" alt="" width={16} height={16} />
    </ZVSingleBtn>
  )
})

const LandscapeButtons = observer(function LandscapeButtons({ callBack }: MarkingNavBarProps) {
  const buttons = useMarking().uiNotify.navButtons.filter(({ show }) => show)
  return buttons.map(({ title }) => <NavButton key={title} title={title} callBack={callBack} />)
})

/**
 * No observer is needed, since nothing observable is read here: NavButton watches its own state.
 * The settings button is not looked up in navButtons, so it stays tappable whatever they say.
 */
function PortraitButtons({ callBack }: MarkingNavBarProps) {
  return (
    <>
      <NavButton title="打分板" callBack={callBack} />
      <MoreButton callBack={callBack} />
      <ZVSingleBtn
        callBack={() => callBack('设置')}
        label="设置"
        className="marking-nav-bar__button"
      >
        <img src="images/icon_appeal_setting_pad.svg" alt="" width={18} height={18} />
      </ZVSingleBtn>
    </>
  )
}

const NavButton = observer(function NavButton(
  props: MarkingNavBarProps & { title: MNButtonTitle },
) {
  const { title, callBack } = props
  const { uiNotify, questionManager } = useMarking()
  // Looked up by title at each drawing, so a title that navButtons lacks counts as not enabled.
  // Without a callBack the button is disabled.
  const isEnabled = uiNotify.navButtons.some((button) => button.title === title && button.enabled)
  return (
    <ZVSingleBtn
      callBack={isEnabled ? () => callBack(title) : undefined}
      className="marking-nav-bar__button marking-nav-bar__button--text"
    >
      {navButtonLabel(title, questionManager.paperType)}
    </ZVSingleBtn>
  )
})

/**
 * The order here is the order in the menu, whatever the order of navButtons. Each paperType needs
 * its own list, as it is used as the key.
 */
const menuTitles = {
  exam: ['重阅', '问题卷', '进度', '记录', '继续批阅'],
  arbitration: ['重阅', '记录', '问题卷', '继续批阅'],
  exception: ['重阅', '记录', '原卷', '继续批阅'],
} as const

function MoreButton({ callBack }: MarkingNavBarProps) {
  const { uiNotify, questionManager } = useMarking()
  const button = useRef<HTMLDivElement>(null)
  const open = () => {
    if (!button.current) return
    const { paperType } = questionManager
    // The lower edge of the button becomes the top of the menu. For a button from 200 to 260 the
    // middle is 230, so the menu starts at 130 and its tip points at that middle.
    const { left, right, bottom: top } = button.current.getBoundingClientRect()
    // Titles without an entry in navButtons drop out here. The list is put together at the tap, so
    // this component need not observe it.
    const buttons = menuTitles[paperType].flatMap((title) =>
      uiNotify.navButtons.filter((one) => one.title === title),
    )
    // It refers to menu, which is assigned only below, so it must not run before showMenu has
    // returned; a tap on an entry comes later than that. The menu is closed before the title is
    // passed on.
    const choose = (title: MNButtonTitle) => {
      menu.close()
      callBack(title)
    }
    const menu = ZVPopup.showMenu(
      () => (
        // the tip of the menu lies 100 from its left edge
        <div className="marking-nav-bar__menu" style={{ top, left: (left + right) / 2 - 100 }}>
          <MarkingBarMenu buttons={buttons} paperType={paperType} onSelect={choose} />
        </div>
      ),
      { duration: 150, insets: { top } },
    )
  }
  return (
    <div ref={button} className="marking-nav-bar__more">
      <ZVSingleBtn callBack={open} className="marking-nav-bar__button">
        更多
        <img src="images/icon_marking_downArrow.svg" alt="" width={16} height={16} />
      </ZVSingleBtn>
    </div>
  )
}
