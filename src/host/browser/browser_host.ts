import { version } from '../../../package.json'
import type {
  CommonCalls,
  CommonIncomingCalls,
  Host,
  HostAppInfo,
  HostDeviceInfo,
  HostPreferences,
  RouteCalls,
} from '../host'
import { HostChannel } from '../host_channel'
import type { HostAlbum } from '../services/host_album'
import type { HostFiles } from '../services/host_files'
import type { HostPlayback } from '../services/host_playback'
import type {
  AudioRecordCalls,
  AudioRecordIncomingCalls,
  ScreenRecordCalls,
  ScreenRecordIncomingCalls,
} from '../services/host_recorders'
import { lazyService, quietly } from '../services/lazy_service'
import { BrowserBackKey } from './browser_back_key'
import { BrowserDatabase } from './browser_database'
import { BrowserDisplay } from './browser_display'
import { BrowserHostApp } from './browser_host_app'
import { BrowserPackages } from './browser_packages'
import { BrowserPermissions } from './browser_permissions'
import { BrowserPreferences } from './browser_preferences'
import { refuses } from './browser_refusals'
import { BrowserSecureStorage } from './browser_secure_storage'
import { closeApp } from './close_app'
import { handToUser } from './hand_to_user'
import type { BrowserRecorders } from './recorders/browser_recorders'

type VideoUpload = CommonCalls['ossUploadVideo']['argument']

/** What only a native app can do. The other calls are notices that nobody here waits for. */
const nativeOnly = ['jumpToNativeLive']

/** The app in a browser. index.html plays the device and holds the app in a frame. */
export class BrowserHost implements Host {
  readonly kind = 'browser'
  readonly preferences = new BrowserPreferences(localStorage)
  readonly drafts: HostPreferences = new BrowserDatabase('drafts')
  readonly secureStorage = new BrowserSecureStorage()
  readonly permissions = new BrowserPermissions()
  readonly packages = new BrowserPackages()
  readonly files = lazyService<HostFiles>(
    async () => new (await import('./browser_files')).BrowserFiles(),
  )
  readonly album = lazyService<HostAlbum>(
    async () => new (await import('./browser_album')).BrowserAlbum(this.files),
  )
  readonly playback: HostPlayback
  readonly display: BrowserDisplay
  readonly audioRecord: HostChannel<AudioRecordCalls, AudioRecordIncomingCalls>
  readonly screenRecord: HostChannel<ScreenRecordCalls, ScreenRecordIncomingCalls>
  private readonly recorders = lazyService<BrowserRecorders>(
    async () => new (await import('./recorders/browser_recorders')).BrowserRecorders(this.files),
  )
  readonly commonChannel = new HostChannel<CommonCalls, CommonIncomingCalls>(this.answer.bind(this))
  readonly routeChannel = new HostChannel<RouteCalls, Record<never, never>>(this.answer.bind(this))
  private readonly hostApp = new BrowserHostApp((...call) => this.commonChannel.receive(...call))
  private readonly backKey = new BrowserBackKey(parent)
  /** The app leaves because its login is over: it starts again, at the login screen. */
  private wantsLogin = false

  constructor(frame: Element) {
    this.display = new BrowserDisplay(frame)
    this.playback = lazyService(async () => {
      const { BrowserPlayback } = await import('./browser_playback').catch(quietly)
      return new BrowserPlayback(frame as HTMLElement)
    })
    this.audioRecord = new HostChannel((...call) =>
      this.recorders.answerAudio(...call, () => this.audioRecord.receive('onAudioError')),
    )
    const tellEnd = (reason: unknown) => this.screenRecord.receive('onRecordEnd', reason)
    this.screenRecord = new HostChannel((...call) => this.recorders.answerScreen(...call, tellEnd))
  }

  async appInfo(): Promise<HostAppInfo> {
    return { version }
  }

  async deviceInfo(): Promise<HostDeviceInfo> {
    const facts = await navigator.userAgentData?.getHighEntropyValues([
      'architecture',
      'bitness',
      'model',
      'platformVersion',
    ])
    return {
      // only phones and tablets have a model
      model: facts?.model || facts?.platform || 'Web',
      release: facts?.platformVersion ?? '',
      supported64BitAbis: facts?.bitness === '64' ? [`${facts.architecture}-64`] : [],
    }
  }

  /** A desktop has no other finger than the mouse's main button. */
  pointerKind({ pointerType, button }: PointerEvent): string {
    return pointerType === 'mouse' && button === 0 ? 'touch' : pointerType
  }

  films(...film: Parameters<Host['films']>): void {
    void this.recorders.films(...film)
  }

  /** The browser names the page's own address. */
  setReferer(): void {}

  /** No page can put a script into another site's pages: here they have to load it themselves. */
  async setPageScript(): Promise<void> {}

  /** It becomes a download. */
  async savePicture(picture: Blob): Promise<void> {
    if (refuses('gallery')) throw new Error('The gallery takes no picture.')
    handToUser(picture, `picture-${Date.now()}`)
  }

  onBackKey(listener: () => void): void {
    this.backKey.onPress = listener
  }

  leaveApp(): void {
    if (this.wantsLogin) parent.location.reload()
    else closeApp()
  }

  private async answer(method: string, argument: unknown): Promise<unknown> {
    this.hostApp.tell(method, argument)
    if (nativeOnly.includes(method)) throw new Error(`A browser has no ${method}.`)
    if (method === 'kickedOut') this.wantsLogin = true
    if (method === 'showActivity') await this.showFile(argument as { filePath: string })
    if (method === 'ossUploadVideo') await this.uploadVideo(argument as VideoUpload)
    return method === 'deviceID' ? this.deviceID() : undefined
  }

  /** It becomes a download, which the user opens with an app of their choice. */
  private async showFile({ filePath }: { filePath: string }): Promise<void> {
    handToUser(await this.files.read(filePath), filePath.slice(filePath.lastIndexOf('/') + 1))
  }

  private async uploadVideo({ uploadAddress, uploadAuth, filePath }: VideoUpload): Promise<void> {
    const body = await this.files.read(filePath)
    const headers = { Authorization: `Bearer ${uploadAuth}` }
    const { ok, status } = await fetch(uploadAddress, { method: 'PUT', headers, body })
    if (!ok) throw new Error(`The video was refused with ${status}.`)
  }

  /** One for each profile of the browser. */
  private async deviceID(): Promise<string> {
    const known = await this.preferences.get('deviceID')
    if (typeof known === 'string') return known
    const made = crypto.randomUUID()
    await this.preferences.set('deviceID', made)
    return made
  }
}

// not in the standard types: only Chromium has it
declare global {
  interface Navigator {
    readonly userAgentData?: {
      getHighEntropyValues(
        names: string[],
      ): Promise<
        Partial<
          Record<'architecture' | 'bitness' | 'model' | 'platform' | 'platformVersion', string>
        >
      >
    }
  }
}
