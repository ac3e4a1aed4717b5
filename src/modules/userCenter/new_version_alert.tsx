import { GlobalConfig, type NewestVersion } from '../../global/global_config'
import { ZVAlert } from '../../kit/alerts/zv_alert'
import { ZVDialog } from '../../kit/alerts/zv_dialog'

interface Offer {
  onLater?: () => void
  /** The alert goes away with the download, also for a forced update. */
  alwaysCloses?: boolean
}

/** Offers a newer version of the app. One that is forced can't be put off. */
export function showNewVersionAlert(newest: NewestVersion, offer: Offer): void {
  const { onLater, alwaysCloses = false } = offer
  const { version, url, forceUpdate, comment } = newest
  ZVDialog.show(() => (
    <ZVAlert
      title="发现新版本"
      message={comment}
      messageStyle={{ fontSize: 14, color: 'var(--dark-light-text-color)' }}
      maxWidth
      leftBtnTitle={forceUpdate ? undefined : '稍后更新'}
      leftCallback={onLater}
      rightBtnTitle="前往更新"
      // the download may fail, and is then started from here again
      rightBtnPop={alwaysCloses || !forceUpdate}
      rightCallback={() => void GlobalConfig.androidDownloadApk(url, version)}
    />
  ))
}
