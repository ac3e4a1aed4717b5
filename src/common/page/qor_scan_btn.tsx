import { QorRouter } from '../../kit/navigation/qor_router'
import { ZVSingleBtn } from '../../kit/buttons/zv_single_btn'
import { OwnPicture } from '../../kit/frame/own_picture'
import { QorPermissionCheck } from '../device/qor_permission_check'
import './qor_scan_btn.css'

/** In the top bar of the tabs: lets the user log in elsewhere by scanning a code. */
export function QorScanBtn() {
  return (
    <ZVSingleBtn callBack={scan} label="扫一扫" className="qor-scan-btn">
      <OwnPicture src="images/icon_navigation_scan.svg" alt="" width={30} height={30} />
    </ZVSingleBtn>
  )
}

function scan(): void {
  void QorPermissionCheck.cameraPermissionRequest(() => {
    void QorRouter.jumpToPageWithNavigator('/QorScanPage', {
      arguments: { sacnType: 'login', nextPageCallBack: () => QorRouter.popToPage('/TabPage') },
    })
  })
}
