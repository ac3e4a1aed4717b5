import type { ReactNode } from 'react'
import { ZVInkWell } from '../../kit/buttons/zv_ink_well'
import { ZVAppBar } from '../../kit/frame/zv_app_bar'
import { ZVBackButton } from '../../kit/frame/zv_nav_bar'
import { OwnPicture } from '../../kit/frame/own_picture'
import './ah_app_bar.css'

interface AHAppBarProps {
  title: string
  /** Absent: the back button closes the screen. */
  navBackClick?: (() => void) | undefined
  /** Right after the title. */
  beside?: ReactNode
  /** At the right end. */
  children?: ReactNode
  /** There, too; it gets a line of its own beside a long title. */
  menu?: ReactNode
}

/** The top bar of the reading and punch-in pages, with its title at the left. */
export function AHAppBar({ title, navBackClick, beside, children, menu }: AHAppBarProps) {
  return (
    <ZVAppBar menu={menu}>
      <div className="ah-app-bar">
        <ZVBackButton navBackClick={navBackClick} />
        <h1 className="ah-app-bar__title">{title}</h1>
        {beside}
        <div className="ah-app-bar__actions">{children}</div>
      </div>
    </ZVAppBar>
  )
}

/** A picture above its small label. */
export function AHIconBtn(props: { icon: string; title: string; callBack: () => void }) {
  return (
    <ZVInkWell callBack={props.callBack} className="ah-app-bar__icon">
      <OwnPicture src={`images/${props.icon}.svg`} alt="" width={16} height={16} />
      {props.title}
    </ZVInkWell>
  )
}
