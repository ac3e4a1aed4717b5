import type { ReactNode } from 'react'
import { QorCommonDefine } from '../../../common/qor_common_define'
import { ZVCommonSheet } from '../../../kit/sheets/zv_common_sheet'
import type { ZVLayer } from '../../../kit/navigation/zv_navigator'
import { ZVSheet } from '../../../kit/sheets/zv_sheet'
import './marking_common_picker.css'

interface MarkingCommonPickerProps {
  title: string
  /** Beside the title. */
  headerRow?: ReactNode
  /** Fills the sheet below the title, and scrolls by itself. */
  children: ReactNode
}

interface ShowPickerOptions {
  /** A tap beside the sheet, or a drag, closes it. */
  clickMaskDismiss?: boolean
  /** Of a sheet on an upright screen: a length of a style sheet. */
  customHeight?: string | undefined
  /** Of a sheet on a screen that lies on its side: a length of a style sheet. */
  customWidth?: string | undefined
}

/** The frame of the marking screens' sheets: question, settings, records, progress and so on. */
export function MarkingCommonPicker({ title, headerRow, children }: MarkingCommonPickerProps) {
  return (
    <ZVCommonSheet title={title} headerRow={headerRow} height="100%">
      {children}
    </ZVCommonSheet>
  )
}

/** Shows such a sheet: at the foot of an upright screen, else at the right, as high as the screen. */
MarkingCommonPicker.showPicker = (
  build: () => ReactNode,
  { clickMaskDismiss = true, customHeight, customWidth }: ShowPickerOptions = {},
): ZVLayer => {
  const isLandscape = QorCommonDefine.isLandscape()
  const size = isLandscape ? { width: customWidth } : { height: customHeight }
  return ZVSheet.sheet(
    () => (
      <div className="marking-common-picker" style={size}>
        {build()}
      </div>
    ),
    {
      side: isLandscape ? 'right' : 'bottom',
      isDismissible: clickMaskDismiss,
      enableDrag: clickMaskDismiss,
    },
  )
}

/** One that a touch beside it does not close: that would lose what was entered. */
export function showSheet(
  build: () => ReactNode,
  size: Omit<ShowPickerOptions, 'clickMaskDismiss'> = {},
): void {
  MarkingCommonPicker.showPicker(build, { clickMaskDismiss: false, ...size })
}
