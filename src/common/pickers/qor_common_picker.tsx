import type { ReactNode } from 'react'
import { ZVCommonSheet } from '../../kit/sheets/zv_common_sheet'
import type { ZVLayer } from '../../kit/navigation/zv_navigator'
import { ZVSheet } from '../../kit/sheets/zv_sheet'

/** A panel at the foot of the screen with a title, a close button and whatever there is to pick. */
export class QorCommonPicker {
  static showPicker(title: string, contentBuilder: () => ReactNode): ZVLayer {
    return ZVSheet.sheet(() => (
      <ZVCommonSheet title={title} height={270}>
        {contentBuilder()}
      </ZVCommonSheet>
    ))
  }
}
