import { host } from '../../host/current_host'
import type { HostPermission } from '../../host/host'
import { ZVConfirm } from '../../kit/alerts/zv_confirm'

/** Asks for what the device lets an app use only with its user's consent. */
export class QorPermissionCheck {
  static cameraPermissionRequest(onGranted: () => void): Promise<void> {
    return request('camera', '相机', onGranted)
  }

  /** To save pictures in the gallery. */
  static async photosPermissionRequest(onGranted: () => void): Promise<void> {
    const { release } = await host().deviceInfo()
    // since Android 13 the gallery has a permission of its own
    const permission = Number.parseInt(release, 10) < 13 ? 'storage' : 'photos'
    return request(permission, '相册', onGranted)
  }
}

async function request(
  permission: Exclude<HostPermission, 'installPackages'>,
  name: string,
  onGranted: () => void,
): Promise<void> {
  const { permissions, routeChannel } = host()
  // the host app explains the request while the system asks
  void routeChannel.invoke('androidPermission', permission)
  const answer = await permissions.request(permission)
  void routeChannel.invoke('androidPermissionResult')
  if (answer === 'granted') onGranted()
  else void offerSettings(name)
}

async function offerSettings(name: string): Promise<void> {
  const message = `应用${name}权限未开启，请在设置界面启用`
  if (await ZVConfirm.ask({ title: '提示', message, right: '设置' }))
    host().permissions.openSettings()
}
