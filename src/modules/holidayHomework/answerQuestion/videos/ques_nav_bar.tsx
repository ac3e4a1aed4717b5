/*
 * Draws one chip for each entry of `navItems`, in a scrolling row and, when opened, in a picker
 * that shows them together. A tap first selects the chip in the page state, which also closes the
 * picker, and then tells the page where to scroll. The row follows the selection by itself through
 * an effect.
 */
import { observer } from 'mobx-react-lite'
import { useEffect, useRef } from 'react'
import { MenuArrow } from '../../../../common/icons/arrows'
import { BackKey } from '../../../../common/page/qor_safe_stack'
import { ZVInkWell } from '../../../../kit/buttons/zv_ink_well'
import { ZVPopupList } from '../../../../kit/sheets/zv_popup_list'
import type {
  AnswerQuesVideoWithSectionPageState,
  QuesNavItem,
} from './answer_ques_video_with_section_page_state'
import './ques_nav_bar.css'

interface QuesNavBarProps {
  state: AnswerQuesVideoWithSectionPageState
  onChosen: (item: QuesNavItem) => void
}

/** A chip for each question: in a row, and all at once in the picker. */
export const QuesNavBar = observer(function QuesNavBar({ state, onChosen }: QuesNavBarProps) {
  const { navItems, selectedNavIndex, showPicker } = state
  const row = useRef<HTMLElement>(null)
  // Hooks must run on every render, so this stands before the early return. While there are no
  // chips the ref is null and `showChip` does nothing.
  useEffect(() => showChip(row.current, selectedNavIndex), [selectedNavIndex])
  if (navItems.length === 0) return null
  // The same elements serve the row and the picker, so both mark the same selection.
  const chips = navItems.map((item, at) => (
    <ZVInkWell
      key={at}
      className="ques-nav-bar__chip"
      clickGap={0}
      pressed={at === selectedNavIndex}
      callBack={() => {
        state.select(at)
        onChosen(item)
      }}
    >
      <span>{item.label}</span>
    </ZVInkWell>
  ))
  const close = () => state.setShowPicker(false)
  return (
    <>
      <div className="ques-nav-bar" inert={showPicker}>
        <nav ref={row}>{chips}</nav>
        <ZVInkWell callBack={() => state.setShowPicker(true)} clickGap={0} label="全部题目">
          <MenuArrow />
        </ZVInkWell>
      </div>
      {showPicker && (
        <div role="dialog" aria-label="选择题目" className="ques-nav-bar__picker">
          <BackKey onPress={close} />
          <nav>
            <ZVPopupList choice={selectedNavIndex}>{chips}</ZVPopupList>
          </nav>
          <div onClick={close} />
        </div>
      )}
    </>
  )
})

function showChip(row: HTMLElement | null, at: number): void {
  const chip = row?.children[at]
  if (!row || !(chip instanceof HTMLElement)) return
  // Centres the chip: at 300 with a width of 60 in a row 200 wide, it scrolls to 300 - 70 = 230. A
  // negative result for the first chips is clamped to 0 by the browser.
  const left = chip.offsetLeft - (row.clientWidth - chip.offsetWidth) / 2
  row.scrollTo({ left, behavior: 'smooth' })
}
