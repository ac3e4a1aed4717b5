/*
 * Shows the name of the chosen class as a button that opens a sheet with the list of classes. It
 * keeps no choice of its own: the selected class comes in from the owner and a new one goes back
 * through onSelected.
 */
import type { ReactNode } from 'react'
import { MenuArrow } from '../../../common/icons/arrows'
import { QorTextRows } from '../../../common/pickers/qor_text_rows'
import { ZVInkWell } from '../../../kit/buttons/zv_ink_well'
import { ZVCommonSheet } from '../../../kit/sheets/zv_common_sheet'
import { ZVSheet } from '../../../kit/sheets/zv_sheet'
import type { ChosenClass } from '../../models/classorg_info_model'
import './homework_monitor.css'

interface ClassChoice {
  classOrgList: readonly ChosenClass[]
  selected: ChosenClass
  /** Told only of another class. */
  onSelected: (chosen: ChosenClass) => void
}

/** Names the class whose students are shown, and lets the user choose another. */
export function ClassBar({ children, ...choice }: ClassChoice & { children?: ReactNode }) {
  // The children stand in the bar beside the button; the other props go to the sheet unchanged.
  return (
    <div className="homework-monitor__bar">
      <ZVInkWell callBack={() => ZVSheet.sheet(() => <ClassPickerBottomSheet {...choice} />)}>
        <span className="homework-monitor__class">{choice.selected.gradeClassName}</span>
        <MenuArrow />
      </ZVInkWell>
      {children}
    </div>
  )
}

/**
 * The height grows by 49 a class up to eight: three classes give 48.5 + 147 = 195.5, eight or more
 * give 440.5. The marked line is found by classorgId, so selected need not be the same object as
 * in the list.
 */
function ClassPickerBottomSheet({ classOrgList, selected, onSelected }: ClassChoice) {
  return (
    <ZVCommonSheet title="选择班级" height={48.5 + 49 * Math.min(classOrgList.length, 8)}>
      <QorTextRows
        dataSource={classOrgList.map((one) => one.gradeClassName)}
        selectedIndex={classOrgList.findIndex((one) => one.classorgId === selected.classorgId)}
        onSelected={(index) => onSelected(classOrgList[index] ?? selected)}
      />
    </ZVCommonSheet>
  )
}
