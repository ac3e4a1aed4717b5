import { host } from '../../host/current_host'
import type { HostPermission } from '../../host/host'
import { ZVConfirm } from '../../kit/alerts/zv_confirm'

interface Asking {
  /** Asked for first, whatever the answer. */
  before?: HostPermission | undefined
  /** After a refusal, 设置 leaves the alert open. */
  alertStays?: boolean
}

/**
 * Asks for what the device lets an app use only with its user's consent. After a refusal an alert
 * offers the way to the system's settings.
 */
export class QorPermissionCheck {
  static async cameraPermissionRequest(onGranted: () => void): Promise<void> {
    if (await QorPermissionCheck.mayUseCamera()) onGranted()
  }

  static mayUseMicrophone(): Promise<boolean> {
    return request('microphone', '麦克风')
  }

  /** To save pictures in the gallery. */
  static async photosPermissionRequest(onGranted: () => void): Promise<void> {
    if (await request(await galleryPermission(), '相册')) onGranted()
  }

  static mayUseCamera(asking?: Pick<Asking, 'alertStays'>): Promise<boolean> {
    return request('camera', '相机', asking)
  }

  static async mayReadAlbum(): Promise<boolean> {
    const permission = await galleryPermission()
    return request(permission, '相册', { before: permission === 'photos' ? 'storage' : undefined })
  }

  /** Asks for both permissions, without the host's explanation, and names the first refused. */
  static async mayRecordScreen(): Promise<boolean> {
    const names = { storage: '存储', photos: '相册', microphone: '麦克风' }
    let refused: string | undefined
    for (const permission of [await galleryPermission(), 'microphone'] as const) {
      const answer = await host().permissions.request(permission)
      if (answer !== 'granted') refused ??= names[permission]
    }
    if (refused) void offerSettings(refused, false)
    return !refused
  }
}

/** Since Android 13 the gallery has a permission of its own. */
async function galleryPermission(): Promise<'storage' | 'photos'> {
  const { release } = await host().deviceInfo()
  return Number.parseInt(release, 10) < 13 ? 'storage' : 'photos'
}

async function request(
  permission: Exclude<HostPermission, 'installPackages'>,
  name: string,
  { before, alertStays = false }: Asking = {},
): Promise<boolean> {
  const { permissions, routeChannel } = host()
  // the host app explains the request while the system asks
  void routeChannel.invoke('androidPermission', permission)
  if (before) await permissions.request(before)
  const answer = await permissions.request(permission)
  void routeChannel.invoke('androidPermissionResult')
  if (answer !== 'granted') void offerSettings(name, alertStays)
  return answer === 'granted'
}

async function offerSettings(name: string, alertStays: boolean): Promise<void> {
  const message = `应用${name}权限未开启，请在设置界面启用`
  const onRight = alertStays ? openSettings : undefined
  if (await ZVConfirm.ask({ title: '提示', message, right: '设置', onRight })) openSettings()
}

function openSettings(): void {
  host().permissions.openSettings()
}
