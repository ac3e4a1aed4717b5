/*
 * Shows a popup menu built from the caller's entries and placed by the caller's style; a chosen
 * entry closes the popup and then runs its action.
 */
import type { CSSProperties } from 'react'
import { ZVInkWell } from '../../../kit/buttons/zv_ink_well'
import { ZVPopup } from '../../../kit/sheets/zv_popup'
import { OwnPicture } from '../../../kit/frame/own_picture'
import './ask_menu.css'

export interface AskMenuEntry {
  /**
   * Serves as the React key as well, so the entries of one menu need different titles.
   */
  title: string
  icon: string
  act: () => unknown
}

/** A small card with a few things to do, at this place of the screen, which stays clear. */
export function showAskMenu(entries: readonly AskMenuEntry[], place: CSSProperties): void {
  const choose = ({ act }: AskMenuEntry) => {
    // `menu` is only assigned further down, which works because a tap can't come before `showMenu`
    // has returned.
    menu.close()
    act()
  }
  const menu = ZVPopup.showMenu(
    () => (
      <div role="menu" className="ask-menu" style={place}>
        {entries.map((entry) => (
          <ZVInkWell key={entry.title} role="menuitem" callBack={() => choose(entry)}>
            <OwnPicture src={`images/${entry.icon}.svg`} alt="" width={18} height={18} />
            {entry.title}
          </ZVInkWell>
        ))}
      </div>
    ),
    { duration: 120, insets: { top: '100%' }, closesOnBack: true },
  )
}
