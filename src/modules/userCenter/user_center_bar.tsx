/*
 * Shows the title bar and lets the user pick another school from a sheet. The choice goes to
 * `state.switchSchool`, which does the request and the refresh; nothing is changed here.
 */
import { CommonTextPickerSheet } from '../../common/pickers/common_text_picker_sheet'
import { QorScanBtn } from '../../common/page/qor_scan_btn'
import { ZVAppBar } from '../../kit/frame/zv_app_bar'
import { ZVSheet } from '../../kit/sheets/zv_sheet'
import { ZVSingleBtn } from '../../kit/buttons/zv_single_btn'
import { OwnPicture } from '../../kit/frame/own_picture'
import { QorUser } from '../../model/qor_user'
import type { UserCenterPageState } from './user_center_page_state'
import './user_center_bar.css'

/** The title bar, with the switch of school and the scanner. */
export function UserCenterBar({ state }: { state: UserCenterPageState }) {
  return (
    <ZVAppBar toolbarHeight={48}>
      <h1 className="user-center-bar__title">个人中心</h1>
      <ZVSingleBtn callBack={() => chooseSchool(state)} className="user-center-bar__school">
        <OwnPicture src="images/switch_school.svg" alt="" width={18} height={18} />
        切换学校
      </ZVSingleBtn>
      <QorScanBtn />
    </ZVAppBar>
  )
}

/**
 * Without any school there is nothing to pick, so no sheet opens.
 */
function chooseSchool(state: UserCenterPageState): void {
  const { schoolList, schoolId } = QorUser.instance
  if (schoolList.length === 0) return
  // `findIndex` gives -1 when the current school is not in the list; `Math.max` below then
  // preselects the first row.
  const current = schoolList.findIndex(({ id }) => id === schoolId)
  ZVSheet.sheet(() => (
    <CommonTextPickerSheet
      title="切换学校"
      dataSource={schoolList.map(({ name }) => name)}
      selectedIndex={Math.max(current, 0)}
      onSelected={(index) => {
        // The index is looked up in the same array that the labels were made from.
        const school = schoolList[index]
        if (school) void state.switchSchool(school)
      }}
    />
  ))
}
