/*
 * Answers what a platform web page asks of the app over the bridge, and keeps the page back until
 * it can be shown. `open` comes first: it ties `opening` to the screen's signal, registers the
 * handlers and only then lets `prepare` start the bridge, so that the page's first call finds its
 * handler. Calls that open something share `opening`: a plan or a file begins there, a plain video
 * cancels there, and so the later wish ends the earlier one.
 */
import { makeAutoObservable } from 'mobx'
import { kind, qorModel, type QorRead } from '../../json/qor_model'
import { ZVEventBus } from '../../kit/events/zv_event_bus'
import {
  ZVNAuthTokenUpdateFailedEvent,
  ZVNSystemUnusableEvent,
  ZVNUserDidKickedOutEvent,
} from '../../kit/events/zv_events'
import { ZVLoading } from '../../kit/feedback/zv_loading'
import { ZVToast } from '../../kit/feedback/zv_toast'
import { after } from '../../kit/life/lifetime'
import { Newest } from '../../kit/life/newest'
import type { ScreenState } from '../../kit/life/use_screen_state'
import { wishDisplay } from '../../kit/life/wish_display'
import { QorRouter } from '../../kit/navigation/qor_router'
import type { RouteArguments } from '../../kit/navigation/qor_routes'
import { ask } from '../../net/ask'
import { QorHolidayvideoNet } from '../../net/qor_holidayvideo_net'
import { HDResource } from '../file/hd_resource'
import { previewDownloaded } from '../file/preview_downloaded'
import { JsBridge } from './js_bridge'
import { takePageToken } from './take_page_token'

/**
 * The bridge drops a message that a model refuses, so `playVideo` can count on a `source`, and
 * `playPlan` likewise on a `videoId`.
 */
const Video = qorModel({ source: kind.required(kind.text), videoId: kind.lenient.text })
const QuestionVideo = qorModel({
  homeworkId: kind.id,
  questionId: kind.text,
  seqName: kind.text,
  videoId: kind.required(kind.text),
})
const Attachment = qorModel({ filePath: kind.text, fileName: kind.text })

/** Pages lay themselves out once, for the width that they find. */
const settleAfterTurn = 400

/** One of the platform's web pages, and what it may ask of the app. */
export class CommonWebViewState implements ScreenState {
  /**
   * Turns true once, at the end of `prepare`, and never back.
   */
  webViewReady = false
  /** The file that the page wants to show, while it comes. */
  download: HDResource | undefined
  readonly bridge = new JsBridge()
  /** Of all that the page asks to be opened, only the last opens. */
  private readonly opening = new Newest()
  private readonly args: RouteArguments['/CommonWebView']
  private readonly leave: () => void

  constructor(args: RouteArguments['/CommonWebView'], leave: () => void) {
    this.args = args
    this.leave = leave
    // The type argument names the private fields, which TypeScript would otherwise refuse among
    // the overrides.
    makeAutoObservable<CommonWebViewState, 'opening' | 'args' | 'leave'>(
      this,
      { bridge: false, opening: false, args: false, leave: false },
      { autoBind: true },
    )
  }

  open(signal: AbortSignal): void {
    this.opening.endWith(signal)
    this.initBridgeFunction()
    void this.prepare(signal)
  }

  /**
   * The page hears of it before the screen goes, while its frame can still take the message. If no
   * page has loaded yet, the bridge has nobody to tell and sends nothing.
   */
  back(): void {
    this.bridge.callHandler()
    this.leave()
  }

  private get isLandscape(): boolean {
    return this.args.orientation === 'landscape'
  }

  private async prepare(signal: AbortSignal): Promise<void> {
    const wish = { orientation: 'landscape', systemBars: 'navigation' } as const
    const turned = this.isLandscape ? wishDisplay(wish, signal) : undefined
    // Turning and setting the page script run side by side, and the slower one decides. A portrait
    // page has `turned` undefined, which `Promise.all` lets through.
    await Promise.all([this.bridge.open(signal), turned])
    // Landscape waits 400 ms more after both are done, portrait 0 ms. The signal goes along so
    // that a screen already left shows nothing.
    after(turned ? settleAfterTurn : 0, () => this.showWebView(), signal)
  }

  /**
   * An action of its own, because the timer calls it outside of one.
   */
  private showWebView(): void {
    this.webViewReady = true
  }

  private initBridgeFunction(): void {
    const { bridge } = this
    // The keys are the handler names exactly as the page sends them, odd spelling included; a
    // changed letter would leave the call unanswered.
    const events = {
      nativeSystemUpdateing: ZVNSystemUnusableEvent,
      nativeTokenINVALID: ZVNAuthTokenUpdateFailedEvent,
      nativeANOTHERNEW: ZVNUserDidKickedOutEvent,
    }
    for (const [name, Event] of Object.entries(events)) {
      bridge.registerHandler(name, kind.nothing, () => ZVEventBus.fire(new Event()))
    }
    takePageToken(bridge)
    // Here the page itself asks to be closed, so unlike `back` this sends it no request to stop
    // its media.
    bridge.registerHandler('nativeCloseCurrentWeb', kind.nothing, this.leave)
    bridge.registerHandler('nativeVideoPlay', Video, (video) => this.playVideo(video))
    bridge.registerHandler('nativeVideoIdPlay', QuestionVideo, (video) => this.playPlan(video))
    bridge.registerHandler('nativeOpenFile', Attachment, (file) => this.openFile(file))
  }

  private playVideo({ source, videoId }: QorRead<typeof Video>): void {
    // This video needs no request and opens at once. A plan or a file still on its way would
    // otherwise open on top of it later.
    this.opening.cancel()
    void QorRouter.jumpToPageWithNavigator('/QorViedoPage', {
      arguments: { videoUrl: source, videoId, backNeedPortraitUp: !this.isLandscape },
    })
  }

  private async playPlan(video: QorRead<typeof QuestionVideo>): Promise<void> {
    // An empty `questionId` goes out as "0".
    const sender =
      QorHolidayvideoNet.get_holidayvideo_teacher_studentholidayvideo_video_vodVideoPlanVO(
        video.homeworkId,
        video.questionId || '0',
        this.args.analysis_source ?? false,
      )
    // Ends a plan or file that is still coming. The same signal goes to the request and to the
    // loading display, so both end together.
    const signal = this.opening.begin()
    const asked = ask(sender, kind.list(kind.map), signal)
    const plan = await ZVLoading.whileReading(asked, { signal })
    if (plan.status === 'failed' && plan.code === 'VIDEO_DISABLE') {
      ZVToast.show('视频未发布，无法观看')
    }
    // Only a finished answer carries a `value`, so the player page is not opened without a plan.
    // Of the failures, `VIDEO_DISABLE` alone gets a message here.
    if (plan.status !== 'done') return
    void QorRouter.jumpToPageWithNavigator('/fullScreenVideoPage', {
      arguments: {
        homework_name: video.seqName,
        selectedVideoID: video.videoId,
        resultDic: plan.value,
        routerBackAction: () => {
          // Asked when the action runs, through the bridge, since the app can't reach into a page
          // of another origin to reload it.
          if (this.isLandscape) this.bridge.reload()
        },
      },
    })
  }

  private async openFile({ filePath, fileName }: QorRead<typeof Attachment>): Promise<void> {
    // a second tap must not begin a long download anew
    if (this.download?.path === filePath) return
    const signal = this.opening.begin()
    const resource = HDResource.remote(filePath, fileName)
    this.download = resource
    await resource.fetchCopy(signal)
    // Comes before the look at the signal, so that an overtaken download is cleared away too.
    this.endDownload(resource)
    if (!signal.aborted) previewDownloaded(resource)
  }

  /**
   * Clears only its own entry. When file B is tapped while A is coming, `download` is already B as
   * A ends, and B must stay. MobX keeps class instances as they are, so comparing by identity
   * works.
   */
  private endDownload(resource: HDResource): void {
    if (this.download === resource) this.download = undefined
  }
}
