import type { ReactNode } from 'react'
import { ZVAppBar } from './zv_app_bar'
import { zvNavigator } from '../navigation/zv_navigator'
import { useLayer } from '../navigation/zv_navigator_view'
import { ZVSingleBtn } from '../buttons/zv_single_btn'
import { OwnPicture } from './own_picture'
import './zv_nav_bar.css'

export interface ZVNavBarProps {
  title?: ReactNode
  /** In place of the back button. */
  leading?: ReactNode
  /** What the back button does. Absent, it closes the screen. */
  navBackClick?: (() => void) | undefined
  actions?: ReactNode
  /** In place of actions: names what is shown, and offers the others. */
  menu?: ReactNode
  elevation?: number | undefined
  backgroundColor?: string | undefined
}

/** The standard top bar: a back button, the title in the middle, actions on the right. */
export function ZVNavBar(props: ZVNavBarProps) {
  return (
    <ZVAppBar elevation={props.elevation} backgroundColor={props.backgroundColor} menu={props.menu}>
      <div className="zv-nav-bar__side">
        {props.leading ?? <ZVBackButton navBackClick={props.navBackClick} />}
      </div>
      <h1 className="zv-nav-bar__title">{props.title}</h1>
      <div className="zv-nav-bar__side zv-nav-bar__side--end">{props.actions}</div>
    </ZVAppBar>
  )
}

interface ZVBackButtonProps extends Pick<ZVNavBarProps, 'navBackClick'> {
  /** White, for a dark bar. */
  icon?: 'nav_back_gray' | 'icon_common_whiteback'
}

export function ZVBackButton({ navBackClick, icon = 'nav_back_gray' }: ZVBackButtonProps) {
  const layer = useLayer()
  const close = () => {
    if (!zvNavigator.isLowest(layer)) layer.close()
  }
  return (
    <ZVSingleBtn callBack={navBackClick ?? close} label="返回" className="zv-nav-bar__back">
      <OwnPicture src={`images/${icon}.svg`} alt="" width={9} height={16} />
    </ZVSingleBtn>
  )
}
