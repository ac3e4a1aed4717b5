/*
 * Pushes a sheet with one menu row per action. A tapped row goes to `choose`, which closes the
 * sheet's layer and then runs that row's action; closing the sheet in another way runs none.
 */
import { ZVInkWell } from '../buttons/zv_ink_well'
import { ZVCommonSheet } from './zv_common_sheet'
import { ZVSheet } from './zv_sheet'
import { OwnPicture } from '../frame/own_picture'
import './zv_action_sheet.css'

interface ZVAction {
  /**
   * Also the row's React key, so it must be unique within one sheet.
   */
  title: string
  act: () => void
}

/** A sheet with a few things to do. A tap on one closes the sheet first. */
export function showActionSheet(title: string, actions: readonly ZVAction[]): void {
  const choose = ({ act }: ZVAction) => {
    // `sheet` is assigned below, before a row can be tapped.
    sheet.close()
    act()
  }
  const sheet = ZVSheet.sheet(() => (
    <ZVCommonSheet title={title}>
      <div role="menu" className="zv-action-sheet">
        {actions.map((action) => (
          <ZVInkWell key={action.title} role="menuitem" callBack={() => choose(action)}>
            {action.title}
            <OwnPicture src="images/shchedule_item_arrow_right.svg" alt="" width={6} height={11} />
          </ZVInkWell>
        ))}
      </div>
    </ZVCommonSheet>
  ))
}
