import { ZVSingleBtn } from '../../../kit/buttons/zv_single_btn'
import { OwnPicture } from '../../../kit/frame/own_picture'
import type { MNButtonModel, MNButtonTitle } from '../marking_ui_notify'
import './marking_bar_menu.css'

/** What a screen calls its buttons, where that is not their title. */
export type MarkingNavLabels = Partial<Record<MNButtonTitle, string>>

interface MarkingBarMenuProps {
  buttons: readonly MNButtonModel[]
  labels?: MarkingNavLabels | undefined
  onSelect: (title: MNButtonTitle) => void
}

/** The menu under a button of the top bar, with a tip that points at the button. */
export function MarkingBarMenu({ buttons, labels, onSelect }: MarkingBarMenuProps) {
  return (
    <div className="marking-bar-menu" role="menu">
      {buttons
        .filter(({ show }) => show)
        .map(({ title, image, enabled }) => (
          <ZVSingleBtn
            key={title}
            callBack={enabled ? () => onSelect(title) : undefined}
            role="menuitem"
            className="marking-bar-menu__row"
          >
            <OwnPicture src={`images/${image}.svg`} alt="" width={16} height={16} />
            {labels?.[title] ?? title}
          </ZVSingleBtn>
        ))}
    </div>
  )
}
