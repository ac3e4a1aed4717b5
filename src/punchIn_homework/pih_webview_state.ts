import { makeAutoObservable } from 'mobx'
import { requiredText } from '../audio_homework/correction_record'
import { JsBridge } from '../common/web/js_bridge'
import { platformAddress } from '../common/web/platform_address'
import { takePageToken } from '../common/web/take_page_token'
import { host } from '../host/current_host'
import { type QorId, QorJson } from '../json/qor_json'
import { kind, qorModel } from '../json/qor_model'
import { answerInTime } from '../kit/life/answer_in_time'
import { QorRouter } from '../kit/navigation/qor_router'
import { QorUser } from '../model/qor_user'

const Video = qorModel({
  source: qorModel({
    videoUrl: requiredText,
    videoId: kind.lenient.text,
    navTitle: kind.text,
    enterNeedPortraitUp: kind.flag,
    backNeedPortraitUp: kind.orElse(kind.flag, true),
  }),
})
/** A page sends it as a record, or as a text that holds one. */
const SentVideo = kind.into(kind.any, (sent) =>
  Video(typeof sent === 'string' ? QorJson.parse(sent) : sent),
)

/** The web page with one student's personal questions, and what it may ask of the app. */
export class PIHWebviewState {
  isReady = false
  readonly bridge = new JsBridge()
  /** Made once: a renewed token must not load the page again. */
  readonly urlPath: string

  constructor(homeworkId: QorId, stuUserId: QorId) {
    this.urlPath = platformAddress('tch-view-question', { homeworkId, stuUserId })
    makeAutoObservable(this, { bridge: false, urlPath: false }, { autoBind: true })
  }

  open(signal: AbortSignal): void {
    this.initBridgeFunction()
    void this.bridge.open(signal).then(() => this.showPage())
  }

  private showPage(): void {
    this.isReady = true
  }

  private initBridgeFunction(): void {
    const { bridge } = this
    takePageToken(bridge)
    bridge.registerHandler('nativeTokenINVALID', kind.nothing, kickedOut)
    bridge.registerHandler('nativeANOTHERNEW', kind.nothing, kickedOut)
    bridge.registerHandler('nativeVideoPlay', SentVideo, ({ source }) =>
      QorRouter.jumpToPageWithNavigator('/QorViedoPage', { arguments: source }),
    )
  }
}

/** The host takes over, once the screens have slid away. */
function kickedOut(): void {
  QorRouter.popToPage('/TabPage')
  setTimeout(() => void leaveToHost(), 500)
}

async function leaveToHost(): Promise<void> {
  await answerInTime(QorUser.instance.clearCacheUser())
  await answerInTime(host().routeChannel.invoke('kickedOut'))
  host().leaveApp()
}
