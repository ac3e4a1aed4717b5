import type { QorJsonMap, QorJsonValue } from '../json/qor_json'
import type { HostAlbum } from './services/host_album'
import type { HostFiles } from './services/host_files'
import type { HostPlayback } from './services/host_playback'
import type {
  AudioRecordCalls,
  AudioRecordIncomingCalls,
  FilmPainter,
  ScreenRecordCalls,
  ScreenRecordIncomingCalls,
} from './services/host_recorders'

/**
 * Everything that a web page can't do by itself. The app asks for it here and does not know
 * whether a native host or a browser is underneath.
 */
export interface Host {
  readonly kind: 'native' | 'browser'
  /** `QorCommonMethodChannel`: services of the host app, and its calls to the app. */
  readonly commonChannel: MethodChannel<CommonCalls, CommonIncomingCalls>
  /** `androidRouteChannel`: notices to the host app that expect no answer. */
  readonly routeChannel: MethodChannel<RouteCalls, NoCalls>
  /** `qor_audio_record`: records the microphone as MP3. */
  readonly audioRecord: MethodChannel<AudioRecordCalls, AudioRecordIncomingCalls>
  /**
   * `qor_screen_record`: films the screen, with the microphone's sound, as MP4. A browser films what
   * `films` has given it.
   */
  readonly screenRecord: MethodChannel<ScreenRecordCalls, ScreenRecordIncomingCalls>
  readonly preferences: HostPreferences
  /** Like the preferences, with room for long texts: ink that is not submitted yet. */
  readonly drafts: HostPreferences
  readonly secureStorage: HostSecureStorage
  readonly permissions: HostPermissions
  readonly display: HostDisplay
  readonly packages: HostPackages
  readonly files: HostFiles
  readonly album: HostAlbum
  readonly playback: HostPlayback

  appInfo(): Promise<HostAppInfo>
  deviceInfo(): Promise<HostDeviceInfo>
  /** What a pointer that goes down counts as on the note board, where no mouse draws. */
  pointerKind(event: PointerEvent): string
  /** While the signal lives, this is what a recording shows where a page can't film its screen. */
  films(paint: FilmPainter, signal: AbortSignal): void
  /** The address that requests to the server name as their origin; a page can't set it itself. */
  setReferer(address: string): void
  /** Has this script run first in every framed page of that origin, where the host can do that. */
  setPageScript(origin: string, script: string): Promise<void>
  /** Puts a picture into the device's gallery. Rejects when that fails. */
  savePicture(picture: Blob): Promise<void>
  /** The one listener for the device's back key. */
  onBackKey(listener: () => void): void
  /** Closes the app. */
  leaveApp(): void
}

export interface HostAppInfo {
  /** The version name, such as 2.3.1. */
  version: string
}

export interface HostDeviceInfo {
  model: string
  /** The operating system's release, such as 13. */
  release: string
  supported64BitAbis: string[]
}

/** Each method with its argument and its answer. */
export type Calls = Record<string, { argument: unknown; answer: unknown }>
export type IncomingCalls = Record<string, unknown>
type NoCalls = Record<never, never>

export interface MethodChannel<Out extends Calls, In extends IncomingCalls> {
  /** Rejects when the host reports an error. A caller that only tells the host need not catch it. */
  invoke<M extends keyof Out & string>(
    method: M,
    ...argument: undefined extends Out[M]['argument'] ? [] : [Out[M]['argument']]
  ): Promise<Out[M]['answer']>
  /**
   * Adds a handler for one incoming method, for as long as the screen's signal lives. Several
   * handlers may listen to one method; the end of one leaves the others.
   */
  on<M extends keyof In & string>(
    method: M,
    handler: (argument: In[M]) => void,
    signal: AbortSignal,
  ): void
  /** The calls of this method from now on also reach its next handler, whenever that comes. */
  keepForNext(method: keyof In & string): void
}

export type CommonCalls = {
  deviceID: { argument: undefined; answer: string | undefined }
  updateUserInfo: { argument: QorJsonMap; answer: void }
  eyeProtect: { argument: boolean; answer: void }
  showActivity: { argument: { filePath: string }; answer: void }
  refresh: { argument: undefined; answer: void }
  refreshPage: { argument: undefined; answer: void }
  backRefresh: { argument: undefined; answer: void }
  ossUploadVideo: { argument: Record<OssVideoKey, string>; answer: void }
  openScreenResult: { argument: { route: string; opened: boolean }; answer: void }
  boardResult: { argument: { route: string; filePath?: string | undefined }; answer: void }
  jumpToNativeLive: { argument: [QorJsonMap]; answer: void }
}

type OssVideoKey = 'uploadAuth' | 'uploadAddress' | 'filePath' | 'videoId' | 'requestId'

export type CommonIncomingCalls = {
  nativeKickedOut: undefined
  openScreen: { route?: string; arguments?: QorJsonValue } | undefined
  homeworkInfo: QorJsonMap
}

export type RouteCalls = {
  androidPermission: { argument: 'camera' | 'microphone' | 'storage' | 'photos'; answer: void }
  androidPermissionResult: { argument: undefined; answer: void }
  refreshToken: { argument: { newToken: string }; answer: void }
  kickedOut: { argument: undefined; answer: void }
}

export type PreferenceValue = string | number | boolean

/** Small values that outlive the run, in the clear. */
export interface HostPreferences {
  get(key: string): Promise<PreferenceValue | undefined>
  set(key: string, value: PreferenceValue): Promise<void>
  remove(key: string): Promise<void>
}

/** Secrets that outlive the run, encrypted by the device. A value that can't be read is absent. */
export interface HostSecureStorage {
  get(key: string): Promise<string | undefined>
  set(key: string, value: string): Promise<void>
  remove(key: string): Promise<void>
}

export type HostPermission = 'camera' | 'microphone' | 'storage' | 'photos' | 'installPackages'

export interface HostPermissions {
  status(permission: HostPermission): Promise<'granted' | 'denied'>
  request(permission: HostPermission): Promise<'granted' | 'denied'>
  /** Opens this app's page in the system settings. */
  openSettings(): void
}

/** `navigation`: only the status bar is hidden. */
export type SystemBars = 'all' | 'navigation' | 'none'

export interface HostDisplay {
  /**
   * `any` follows the device. Completes when the screen has its new shape. `isChosen`: the user asked
   * for it, so a wide window, which otherwise passes for upright, shows an upright frame.
   */
  setOrientation(orientation: 'any' | 'portrait' | 'landscape', isChosen?: boolean): Promise<void>
  setSystemBars(shown: SystemBars): void
  /** The colour of the status bar's icons. */
  setStatusBarIcons(colour: 'dark' | 'light'): void
}

/** Installation packages of the app itself. */
export interface HostPackages {
  /** Completes with the local path; on an error nothing of the file is left. */
  download(
    url: string,
    fileName: string,
    onProgress: (received: number, total: number | undefined) => void,
  ): Promise<string>
  /**
   * Hands the package to the system installer, after checking its name and signature against the
   * running app.
   */
  install(path: string): Promise<void>
  remove(path: string): Promise<void>
}
