import type { PaperType } from '../manager/paper_type'
import { ZVSingleBtn } from '../../kit/buttons/zv_single_btn'
import type { MNButtonModel, MNButtonTitle } from '../models/marking_ui_notify'
import './marking_bar_menu.css'

interface MarkingBarMenuProps {
  buttons: readonly MNButtonModel[]
  paperType?: PaperType | undefined
  onSelect: (title: MNButtonTitle) => void
}

/** The menu under a button of the top bar, with a tip that points at the button. */
export function MarkingBarMenu({ buttons, paperType, onSelect }: MarkingBarMenuProps) {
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
            <img src={`images/${image}.svg`} alt="" width={18} height={18} />
            {navButtonLabel(title, paperType)}
          </ZVSingleBtn>
        ))}
    </div>
  )
}

/** The records of the other modes are more than a list of marks. */
export function navButtonLabel(title: MNButtonTitle, paperType?: PaperType): string {
  if (title !== '记录') return title
  if (paperType === 'exception') return '查看记录'
  return paperType === 'arbitration' ? '处理记录' : title
}
