import { host } from '../host/current_host'
import { ZVConfirm } from '../kit/alerts/zv_confirm'

/** Asks the user to let this app install packages, which only the system's settings allow. */
export class InstallGuide {
  /** Whether the app may install packages, after asking when it may not yet. */
  static async mayInstall(): Promise<boolean> {
    const { permissions } = host()
    if ((await permissions.status('installPackages')) === 'granted') return true
    if (!(await InstallGuide.isAccepted())) return false
    return (await permissions.request('installPackages')) === 'granted'
  }

  private static isAccepted(): Promise<boolean> {
    return ZVConfirm.ask({
      title: '需要授权安装应用',
      message:
        '即将打开系统设置页，请找到「Lumora网教师版」并打开"允许来自此来源的应用"开关，完成后请返回本App。',
      align: 'start',
      right: '去开启',
    })
  }
}
