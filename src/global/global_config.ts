import { kind, qorModel, type QorRead } from '../json/qor_model'
import { host } from '../host/current_host'
import { ZVLoading, type ZVWait } from '../kit/feedback/zv_loading'
import { ZVToast } from '../kit/feedback/zv_toast'
import { ask, valueOf } from '../net/ask'
import { QorBasicdataNet } from '../net/qor_basicdata_net'
import { InstallGuide } from './install_guide'

const Release = qorModel({
  version: kind.text,
  isrelease: kind.text,
  /** The address of the installation package. */
  url: kind.text,
  /** The app can't be used without the update. */
  forceUpdate: kind.named('forceupdate', kind.flag),
  /** What has changed. */
  comment: kind.named('comm', kind.text),
})

export interface NewestVersion extends Omit<QorRead<typeof Release>, 'isrelease'> {
  /** Whether it is newer than the running app. */
  newer: boolean
}

const versionText = /^\d+(\.\d+)*$/

/** The app's update: looks for a newer version, downloads it and hands it to the installer. */
export class GlobalConfig {
  /** Undefined when the check failed. */
  static async checkNewestVersion(): Promise<NewestVersion | undefined> {
    const app = await host()
      .appInfo()
      .catch(() => undefined)
    if (!app) return undefined
    const sender = QorBasicdataNet.get_basicdata_common_appclient_nnauth_latest('ANDROID_TEACHER')
    // there may be no record where none is published
    const read = kind.into(kind.map, (sent) => {
      const { isrelease, ...release } = Release(sent)
      return { ...release, newer: isrelease === 'YES' && isNewer(release.version, app.version) }
    })
    return valueOf(await ask(sender, read))
  }

  /** Completes when the package is with the system installer, or the attempt is over. */
  static async androidDownloadApk(url: string, version: string): Promise<void> {
    const path = await ZVLoading.during((wait) => download(url, version, wait), {
      text: '下载中...',
    })
    if (path === undefined) return
    if (await InstallGuide.mayInstall()) await install(path)
    else await remove(path)
  }
}

function isNewer(version: string, installed: string): boolean {
  if (!versionText.test(version)) return false
  const [left, right] = [components(version), components(installed)]
  const length = Math.max(left.length, right.length)
  for (let index = 0; index < length; index++) {
    const difference = (left[index] ?? 0) - (right[index] ?? 0)
    if (difference !== 0) return difference > 0
  }
  return false
}

function components(version: string): number[] {
  return version.split('.').map(Number)
}

async function download(url: string, version: string, wait: ZVWait): Promise<string | undefined> {
  try {
    // the version becomes a file name
    if (!versionText.test(version)) throw new Error(`"${version}" is no version.`)
    return await host().packages.download(url, `v${version}.apk`, (received, total) =>
      wait.tell(wait.text, total === undefined ? undefined : received / total),
    )
  } catch {
    ZVToast.show('下载失败，请检查网络后重试')
    return undefined
  }
}

/** The host refuses a package that is not this app's. */
async function install(path: string): Promise<void> {
  try {
    await host().packages.install(path)
  } catch {
    ZVToast.show('安装包校验失败，请稍后重试')
    await remove(path)
  }
}

async function remove(path: string): Promise<void> {
  await host()
    .packages.remove(path)
    .catch(() => {})
}
