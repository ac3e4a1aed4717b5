import { useState } from 'react'
import { ZVInkWell } from '../../kit/buttons/zv_ink_well'
import { MenuArrow } from '../icons/arrows'
import { CommonTextMenuPopup } from './common_text_menu_popup'
import type { QorTextRowsProps } from './qor_text_rows'
import './common_text_menu_btn.css'

/** At the end of the top bar: names the chosen class, and opens the menu of all. */
export function CommonTextMenuBtn(props: QorTextRowsProps & { label?: string }) {
  const { dataSource, selectedIndex, label = dataSource[selectedIndex] } = props
  const [isOpen, setIsOpen] = useState(false)
  if (!label) return null
  const show = () => CommonTextMenuPopup.show({ ...props, isShowingCallback: setIsOpen })
  return (
    <ZVInkWell
      callBack={dataSource.length > 0 ? show : undefined}
      clickGap={0}
      className={`common-text-menu-btn ${isOpen ? 'common-text-menu-btn--open' : ''}`}
    >
      <span>{label}</span>
      <MenuArrow isOpen={isOpen} />
    </ZVInkWell>
  )
}
