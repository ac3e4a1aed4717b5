import type { ZVLayer } from '../kit/zv_navigator'
import { ZVPopup } from '../kit/zv_popup'
import { QorTextRows, type QorTextRowsProps } from './qor_text_rows'
import './common_text_menu_popup.css'

interface CommonTextMenuPopupOptions extends QorTextRowsProps {
  /** Told when the menu opens and when it closes: it turns the arrow beside the title. */
  isShowingCallback?: (isShowing: boolean) => void
}

/** A menu that hangs from the top bar over the dimmed page. */
export class CommonTextMenuPopup {
  static show({ isShowingCallback, ...rows }: CommonTextMenuPopupOptions): ZVLayer {
    const menu = ZVPopup.showMenu(
      () => (
        <div className="common-text-menu-popup">
          <QorTextRows {...rows} />
        </div>
      ),
      { insets: { top: 'calc(var(--safe-area-top) + 56px)' } },
    )
    isShowingCallback?.(true)
    void menu.result.then(() => isShowingCallback?.(false))
    return menu
  }
}
