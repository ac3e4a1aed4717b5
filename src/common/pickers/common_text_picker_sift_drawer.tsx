import { ZVCommonSheet } from '../../kit/sheets/zv_common_sheet'
import { QorTextRows, type QorTextRowsProps } from './qor_text_rows'
import './common_text_picker_sift_drawer.css'

interface CommonTextPickerSiftDrawerProps extends Omit<QorTextRowsProps, 'disabledIndexes'> {
  title: string
}

/** A list of texts to pick from, in a drawer: `ZVSheet.sheet(() => …, { side: 'right' })`. */
export function CommonTextPickerSiftDrawer({ title, ...rows }: CommonTextPickerSiftDrawerProps) {
  return (
    <div className="common-text-picker-sift-drawer">
      <ZVCommonSheet title={title} height="100%">
        <QorTextRows {...rows} />
      </ZVCommonSheet>
    </div>
  )
}
