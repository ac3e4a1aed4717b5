import type { ZVLayer } from '../../kit/navigation/zv_navigator'
import { ZVPopup } from '../../kit/sheets/zv_popup'
import { QorTextRows, type QorTextRowsProps } from './qor_text_rows'
import './common_text_menu_popup.css'

interface CommonTextMenuPopupOptions extends QorTextRowsProps {
  /** The height of the bars that it hangs from, without the strip under the status bar. */
  top?: number | undefined
  className?: string
  /** Told when the menu opens and when it closes: it turns the arrow beside the title. */
  isShowingCallback?: (isShowing: boolean) => void
}

/** A menu that hangs from the top bar over the dimmed page. */
export class CommonTextMenuPopup {
  /** Options that are getters are read again when what they depend on changes. */
  static show(options: CommonTextMenuPopupOptions): ZVLayer {
    const { className = '' } = options
    const top = `calc(var(--safe-area-top) + ${options.top ?? 56}px)`
    const menu = ZVPopup.showMenu(
      () => (
        <div className={`common-text-menu-popup ${className}`} style={{ top }}>
          <div className="common-text-menu-popup__ground">
            <QorTextRows {...options} />
          </div>
        </div>
      ),
      { insets: { top } },
    )
    options.isShowingCallback?.(true)
    void menu.result.then(() => options.isShowingCallback?.(false))
    return menu
  }
}
