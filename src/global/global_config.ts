import { qorNoNullMap, qorNoNullValue } from '../json/qor_no_null_value'
import type { QorJsonValue } from '../json/qor_json'
import { host } from '../host/current_host'
import { ZVLoading } from '../kit/feedback/zv_loading'
import { ZVToast } from '../kit/feedback/zv_toast'
import { QorBasicdataNet } from '../net/qor_basicdata_net'
import { ZVNetRequest } from '../net/zv_net_request'
import { InstallGuide } from './install_guide'

export interface NewestVersion {
  /** Whether it is newer than the running app. */
  newer: boolean
  version: string
  /** The address of the installation package. */
  url: string
  /** The app can't be used without the update. */
  forceUpdate: boolean
  /** What has changed. */
  comment: string
}

const versionText = /^\d+(\.\d+)*$/

/** The app's update: looks for a newer version, downloads it and hands it to the installer. */
export class GlobalConfig {
  /** Undefined when the check failed; the user has been told. */
  static async checkNewestVersion(): Promise<NewestVersion | undefined> {
    let newest: NewestVersion | undefined
    const sender = QorBasicdataNet.get_basicdata_common_appclient_nnauth_latest('ANDROID_TEACHER')
    await ZVNetRequest.sendAndRead(sender, async (data) => {
      newest = await readVersion(data)
    })
    return newest
  }

  /** Completes when the package is with the system installer, or the attempt is over. */
  static async androidDownloadApk(url: string, version: string): Promise<void> {
    const path = await download(url, version)
    if (path === undefined) return
    if (await InstallGuide.mayInstall()) await install(path)
    else await remove(path)
  }
}

async function readVersion(data: QorJsonValue | undefined): Promise<NewestVersion> {
  const record = qorNoNullMap(data)
  const version = qorNoNullValue(record.version, 'text')
  const isReleased = qorNoNullValue(record.isrelease, 'text') === 'YES'
  return {
    newer: isReleased && isNewer(version, (await host().appInfo()).version),
    version,
    url: qorNoNullValue(record.url, 'text'),
    forceUpdate: qorNoNullValue(record.forceupdate, 'flag'),
    comment: qorNoNullValue(record.comm, 'text'),
  }
}

function isNewer(version: string, installed: string): boolean {
  const [left, right] = [components(version), components(installed)]
  const length = Math.max(left.length, right.length)
  for (let index = 0; index < length; index++) {
    const difference = (left[index] ?? 0) - (right[index] ?? 0)
    if (difference !== 0) return difference > 0
  }
  return false
}

function components(version: string): number[] {
  if (!versionText.test(version)) throw new Error(`"${version}" is no version.`)
  return version.split('.').map(Number)
}

async function download(url: string, version: string): Promise<string | undefined> {
  ZVLoading.show('下载中...')
  try {
    // the version becomes a file name
    if (!versionText.test(version)) throw new Error(`"${version}" is no version.`)
    return await host().packages.download(url, `v${version}.apk`, showProgress)
  } catch {
    ZVToast.show('下载失败，请检查网络后重试')
    return undefined
  } finally {
    ZVLoading.hide()
  }
}

function showProgress(received: number, total: number | undefined): void {
  ZVLoading.show('下载中...', total === undefined ? undefined : received / total)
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
