/*
 * Answers the app's calls on its host by sending messages over the one port of a native host. The
 * constructor makes a single link, from which the app's channels and the lazily loaded services
 * are built; the smaller services share the `device` channel, each call under its own method name.
 * Answers come back as promises, while the back key and the progress of downloads arrive as events
 * on `device`.
 */
import type {
  CommonCalls,
  CommonIncomingCalls,
  Host,
  HostAppInfo,
  HostDeviceInfo,
  HostDisplay,
  HostPackages,
  HostPermission,
  HostPermissions,
  HostPreferences,
  HostSecureStorage,
  PreferenceValue,
  RouteCalls,
} from '../host'
import type { HostChannel } from '../host_channel'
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
import { dataAddress } from './data_address'
import { NativeLink, type NativePort } from './native_link'

/** The services that the host has besides the app's own two channels. */
type DeviceCalls = {
  appInfo: { argument: undefined; answer: HostAppInfo }
  deviceInfo: { argument: undefined; answer: HostDeviceInfo }
  setReferer: { argument: { address: string }; answer: void }
  setPageScript: { argument: { origin: string; script: string }; answer: void }
  /**
   * Messages travel as JSON text, so the picture goes as a text too, not as a `Blob`.
   */
  savePicture: { argument: { picture: string }; answer: void }
  leaveApp: { argument: undefined; answer: void }
  'preferences.get': { argument: { key: string }; answer: PreferenceValue | undefined }
  'preferences.set': { argument: { key: string; value: PreferenceValue }; answer: void }
  'preferences.remove': { argument: { key: string }; answer: void }
  'secureStorage.get': { argument: { key: string }; answer: string | undefined }
  'secureStorage.set': { argument: { key: string; value: string }; answer: void }
  'secureStorage.remove': { argument: { key: string }; answer: void }
  'permissions.status': { argument: { permission: HostPermission }; answer: 'granted' | 'denied' }
  'permissions.request': { argument: { permission: HostPermission }; answer: 'granted' | 'denied' }
  'permissions.openSettings': { argument: undefined; answer: void }
  'display.setOrientation': {
    argument: { orientation: 'any' | 'portrait' | 'landscape' }
    answer: void
  }
  'display.setSystemBars': { argument: { visible: boolean; navigation: boolean }; answer: void }
  'display.setStatusBarIcons': { argument: { colour: 'dark' | 'light' }; answer: void }
  'packages.download': { argument: { url: string; fileName: string }; answer: string }
  'packages.install': { argument: { path: string }; answer: void }
  'packages.remove': { argument: { path: string }; answer: void }
}

type DeviceIncomingCalls = {
  backKey: undefined
  /**
   * `total` may come as null from a native host; `download` hands it on as undefined.
   */
  downloadProgress: { fileName: string; received: number; total?: number | null }
}

/** The app inside a native host's web view. */
export class NativeHost implements Host {
  readonly kind = 'native'
  readonly commonChannel: HostChannel<CommonCalls, CommonIncomingCalls>
  readonly routeChannel: HostChannel<RouteCalls, Record<never, never>>
  readonly audioRecord: HostChannel<AudioRecordCalls, AudioRecordIncomingCalls>
  readonly screenRecord: HostChannel<ScreenRecordCalls, ScreenRecordIncomingCalls>
  readonly files: HostFiles
  readonly album: HostAlbum
  readonly playback: HostPlayback
  private readonly device: HostChannel<DeviceCalls, DeviceIncomingCalls>
  private backKey = () => {}

  constructor(port: NativePort) {
    // The link sets the port's `onmessage`, so a second link on the same port would take the
    // answers that this one waits for.
    const link = new NativeLink(port)
    this.commonChannel = link.channel('QorCommonMethodChannel')
    this.routeChannel = link.channel('androidRouteChannel')
    this.audioRecord = link.channel('qor_audio_record')
    this.screenRecord = link.channel('qor_screen_record')
    this.files = lazyService(async () => new (await import('./native_files')).NativeFiles(link))
    this.album = lazyService(async () => new (await import('./native_album')).NativeAlbum(link))
    // `quietly` marks a failed import and throws it again, so the call that needed the code still
    // rejects. The next call then runs this loader anew.
    this.playback = lazyService(
      async () => new (await import('./native_playback').catch(quietly)).NativePlayback(link),
    )
    this.device = link.channel('device')
    // The arrow looks up `this.backKey` at each press; handing over the field itself would bind
    // the empty function for good. Nobody keeps the controller, so the listener lasts as long as
    // the channel.
    this.device.on('backKey', () => this.backKey(), new AbortController().signal)
  }

  /**
   * Field initialisers run before the constructor's body, when `this.device` isn't set yet. These
   * services work because their arrows read it only when called.
   */
  readonly preferences: HostPreferences = {
    get: (key) => this.device.invoke('preferences.get', { key }),
    set: (key, value) => this.device.invoke('preferences.set', { key, value }),
    remove: (key) => this.device.invoke('preferences.remove', { key }),
  }
  /**
   * The same object as `preferences`, so a key used through both names one value. It has to stand
   * below that field, as initialisers run in order.
   */
  readonly drafts = this.preferences

  readonly secureStorage: HostSecureStorage = {
    get: (key) => this.device.invoke('secureStorage.get', { key }),
    set: (key, value) => this.device.invoke('secureStorage.set', { key, value }),
    remove: (key) => this.device.invoke('secureStorage.remove', { key }),
  }

  readonly permissions: HostPermissions = {
    status: (permission) => this.device.invoke('permissions.status', { permission }),
    request: (permission) => this.device.invoke('permissions.request', { permission }),
    openSettings: () => void this.device.invoke('permissions.openSettings'),
  }

  readonly display: HostDisplay = {
    setOrientation: (orientation) => this.device.invoke('display.setOrientation', { orientation }),
    setSystemBars: (shown) => {
      // 'all' gives both true and 'none' both false; any other value hides the bars but keeps the
      // navigation.
      const bars = { visible: shown === 'all', navigation: shown !== 'none' }
      void this.device.invoke('display.setSystemBars', bars)
    },
    setStatusBarIcons: (colour) => void this.device.invoke('display.setStatusBarIcons', { colour }),
  }

  readonly packages: HostPackages = {
    download: async (url, fileName, onProgress) => {
      const download = new AbortController()
      const tell = (progress: DeviceIncomingCalls['downloadProgress']) => {
        // The event names a file and no call, so this keeps the progress of other files from the
        // callback.
        if (progress.fileName === fileName)
          onProgress(progress.received, progress.total ?? undefined)
      }
      // Listens before the call is sent, so that the first progress isn't missed.
      this.device.on('downloadProgress', tell, download.signal)
      try {
        // Without `await` the `finally` would run at once and end the listening before any
        // progress came.
        return await this.device.invoke('packages.download', { url, fileName })
      } finally {
        // Ends only the listening, whether the download has succeeded or failed; the host isn't
        // told.
        download.abort()
      }
    },
    install: (path) => this.device.invoke('packages.install', { path }),
    remove: (path) => this.device.invoke('packages.remove', { path }),
  }

  appInfo(): Promise<HostAppInfo> {
    return this.device.invoke('appInfo')
  }

  deviceInfo(): Promise<HostDeviceInfo> {
    return this.device.invoke('deviceInfo')
  }

  pointerKind({ pointerType }: PointerEvent): string {
    return pointerType
  }

  /** It films its screen. */
  films(): void {}

  setReferer(address: string): void {
    void this.device.invoke('setReferer', { address })
  }

  setPageScript(origin: string, script: string): Promise<void> {
    return this.device.invoke('setPageScript', { origin, script })
  }

  async savePicture(picture: Blob): Promise<void> {
    // The picture is converted first; when that fails, nothing is sent.
    await this.device.invoke('savePicture', { picture: await dataAddress(picture) })
  }

  onBackKey(listener: () => void): void {
    // There is one place for a listener: a new one replaces the last.
    this.backKey = listener
  }

  leaveApp(): void {
    void this.device.invoke('leaveApp')
  }
}
