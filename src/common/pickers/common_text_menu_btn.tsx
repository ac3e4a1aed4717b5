import { useId, useState } from 'react'
import { ZVInkWell } from '../../kit/buttons/zv_ink_well'
import { MenuArrow } from '../icons/arrows'
import { CommonTextMenuPopup } from './common_text_menu_popup'
import type { QorTextRowsProps } from './qor_text_rows'
import './common_text_menu_btn.css'

/** At the end of the top bar: names the chosen class, and opens the menu of all. */
export function CommonTextMenuBtn(props: QorTextRowsProps & { label?: string }) {
  const { dataSource, selectedIndex, label = dataSource[selectedIndex] } = props
  const [isOpen, setIsOpen] = useState(false)
  const id = useId()
  if (!label) return null
  const show = () =>
    CommonTextMenuPopup.show({ ...props, top: barHeight(id), isShowingCallback: setIsOpen })
  return (
    <ZVInkWell
      id={id}
      callBack={dataSource.length > 0 ? show : undefined}
      clickGap={0}
      className={`common-text-menu-btn ${isOpen ? 'common-text-menu-btn--open' : ''}`}
    >
      <span>{label}</span>
      <MenuArrow isOpen={isOpen} />
    </ZVInkWell>
  )
}

/** Of the top bar around this button, without the strip under the status bar. */
function barHeight(id: string): number | undefined {
  const bar = document.getElementById(id)?.closest('header')
  return bar ? bar.clientHeight - Number.parseFloat(getComputedStyle(bar).paddingTop) : undefined
}
