import { ZVInkWell } from '../buttons/zv_ink_well'
import { ZVSheet } from './zv_sheet'
import './zv_action_sheet.css'

interface ZVAction {
  title: string
  act: () => void
}

/** A sheet with a few things to do. A tap on one closes the sheet first. */
export function showActionSheet(actions: readonly ZVAction[]): void {
  const choose = ({ act }: ZVAction) => {
    sheet.close()
    act()
  }
  const sheet = ZVSheet.sheet(() => (
    <div role="menu" className="zv-action-sheet">
      {actions.map((action) => (
        <ZVInkWell key={action.title} role="menuitem" callBack={() => choose(action)}>
          {action.title}
        </ZVInkWell>
      ))}
    </div>
  ))
}
