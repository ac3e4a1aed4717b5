import { GlobalConfig, type NewestVersion } from '../../global/global_config'
import { ZVConfirm } from '../../kit/alerts/zv_confirm'

interface Offer {
  onLater?: () => void
  /** The alert goes away with the download, also for a forced update. */
  alwaysCloses?: boolean
}

/** Offers a newer version of the app. One that is forced can't be put off. */
export async function showNewVersionAlert(newest: NewestVersion, offer: Offer): Promise<void> {
  const { onLater, alwaysCloses = false } = offer
  const { version, url, forceUpdate, comment } = newest
  const download = () => void GlobalConfig.androidDownloadApk(url, version)
  const answer = await ZVConfirm.choose({
    title: '发现新版本',
    message: comment,
    align: 'start',
    maxWidth: true,
    left: forceUpdate ? undefined : '稍后更新',
    right: '前往更新',
    // the download may fail, and is then started from here again
    onRight: forceUpdate && !alwaysCloses ? download : undefined,
  })
  if (answer === 'left') onLater?.()
  if (answer === 'right') download()
}
