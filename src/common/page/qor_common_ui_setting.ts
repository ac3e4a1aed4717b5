import { QorCommonDefine } from '../qor_common_define'

/** How grids and side drawers fit the screen. Observers follow a change of the window's size. */
export class QorCommonUiSetting {
  static readonly instance = new QorCommonUiSetting()

  /** Columns of ordinary grids. */
  get rowCount(): number {
    return QorCommonDefine.isIpad() ? 5 : 3
  }

  /** Pictures in a row of picture grids. */
  get picRowCount(): number {
    return QorCommonDefine.isIpad() ? 5 : 4
  }

  /** Options in a row of filter grids. */
  get siftRowCount(): number {
    return QorCommonDefine.isIpad() ? 4 : 3
  }

  /** The width of the filter drawers at the side. */
  get siftViewWidth(): number {
    const width = QorCommonDefine.screenWidth()
    return QorCommonDefine.isIpad() ? width * 0.6 : width - 65
  }
}
