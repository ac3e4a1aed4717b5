import { host } from '../host/current_host'
import { ZVAlert } from '../kit/zv_alert'
import { ZVDialog } from '../kit/zv_dialog'

/** Asks for what the device lets an app use only with its user's consent. */
export class QorPermissionCheck {
  static async cameraPermissionRequest(onGranted: () => void): Promise<void> {
    const { permissions, routeChannel } = host()
    // the host app explains the request while the system asks
    void routeChannel.invoke('androidPermission', 'camera')
    const answer = await permissions.request('camera')
    void routeChannel.invoke('androidPermissionResult')
    if (answer === 'granted') onGranted()
    else showSettingsAlert()
  }
}

function showSettingsAlert(): void {
  ZVDialog.show(() => (
    <ZVAlert
      title="提示"
      message="应用相机权限未开启，请在设置界面启用"
      leftBtnTitle="取消"
      rightBtnTitle="设置"
      rightCallback={() => host().permissions.openSettings()}
    />
  ))
}
