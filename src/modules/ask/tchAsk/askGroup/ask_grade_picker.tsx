/*
 * Shows the classes as a grid of cells in a sheet and marks the current one. A tap reports the
 * class through `selectCallback` if it is another than the current one, and closes the sheet
 * either way.
 */
import { observer } from 'mobx-react-lite'
import { QorCommonUiSetting } from '../../../../common/page/qor_common_ui_setting'
import { ZVInkWell } from '../../../../kit/buttons/zv_ink_well'
import { useLayer } from '../../../../kit/navigation/zv_navigator_view'
import { ZVCommonSheet } from '../../../../kit/sheets/zv_common_sheet'
import { ZVPopupList } from '../../../../kit/sheets/zv_popup_list'
import type { ClassOrgModel } from '../../../../model/class_org_model'
import { classLabel } from './tch_group_member_page_state'
import './ask_grade_picker.css'

interface AskGradePickerProps {
  dataSource: readonly ClassOrgModel[]
  current: ClassOrgModel | undefined
  /** Hears of another class than the current one. */
  selectCallback: (classorg: ClassOrgModel) => void
}

/** The sheet with the teacher's classes. */
export const AskGradePicker = observer(function AskGradePicker(props: AskGradePickerProps) {
  const { dataSource, current, selectCallback } = props
  const layer = useLayer()
  const choose = (classorg: ClassOrgModel) => {
    // Compared by object, so `current` must be one of the objects in `dataSource`; a copy with the
    // same id would be reported as another class.
    if (classorg !== current) selectCallback(classorg)
    layer.close()
  }
  // The minimum of 0 lets a column get narrower than its content, so a long class name can't make
  // the columns unequal. A `rowCount` of 3 gives three equal columns.
  const gridTemplateColumns = `repeat(${QorCommonUiSetting.instance.rowCount}, minmax(0, 1fr))`
  return (
    <ZVCommonSheet title="选择班级" height={330}>
      <ZVPopupList choice={current} className="ask-grade-picker" style={{ gridTemplateColumns }}>
        {dataSource.map((classorg) => (
          <ZVInkWell
            key={String(classorg.classorgId)}
            callBack={() => choose(classorg)}
            pressed={classorg === current}
            className="ask-grade-picker__cell"
          >
            {classLabel(classorg)}
          </ZVInkWell>
        ))}
      </ZVPopupList>
    </ZVCommonSheet>
  )
})
