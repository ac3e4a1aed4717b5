import { ZVToast } from '../../kit/feedback/zv_toast'
import type { HostPermission, HostPermissions } from '../host'
import { refuses } from './browser_refusals'

const devices: { [K in HostPermission]?: MediaStreamConstraints } = {
  camera: { video: true },
  microphone: { audio: true },
}

/** The browser asks for the camera and the microphone. All else a page may do without asking. */
export class BrowserPermissions implements HostPermissions {
  async status(permission: HostPermission): Promise<'granted' | 'denied'> {
    if (refuses(permission)) return 'denied'
    if (!devices[permission]) return 'granted'
    const { state } = await navigator.permissions.query({ name: permission as PermissionName })
    return state === 'granted' ? 'granted' : 'denied'
  }

  async request(permission: HostPermission): Promise<'granted' | 'denied'> {
    if (refuses(permission)) return 'denied'
    const wanted = devices[permission]
    // a camera takes a second to start, and nothing would show that it does
    if (!wanted || (await this.status(permission)) === 'granted') return 'granted'
    try {
      const stream = await navigator.mediaDevices.getUserMedia(wanted)
      for (const track of stream.getTracks()) track.stop()
      return 'granted'
    } catch (error) {
      // whoever finds no such device has words of its own for that
      return error instanceof DOMException && error.name === 'NotFoundError' ? 'granted' : 'denied'
    }
  }

  /** No page can open the browser's settings. */
  openSettings(): void {
    ZVToast.show('请点击浏览器地址栏左侧的图标，在网站设置中允许')
  }
}
