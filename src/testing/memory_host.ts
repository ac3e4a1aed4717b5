/*
 * Plays the whole device for code that expects a `Host`. Calls through the two channels, and the
 * device actions below, pass through `record`, which notes them in `calls` and looks up a reply in
 * `answers`. Preferences, drafts, files and recordings go to their own memory objects instead, and
 * the album and both recorders share the one `files`. A test prepares a case by changing fields
 * and afterwards reads `calls` or the stores.
 */
import type {
  CommonCalls,
  CommonIncomingCalls,
  Host,
  PreferenceValue,
  RouteCalls,
} from '../host/host'
import { HostChannel } from '../host/host_channel'
import type { HostAudioFormat } from '../host/services/host_recorders'
import { MemoryAlbum } from './memory_album'
import { MemoryFiles } from './memory_files'
import { MemoryPlayback } from './memory_playback'
import { MemoryRecorder } from './memory_recorder'

/** A host that keeps everything in memory, for tests. Change its fields to play a device. */
export class MemoryHost implements Host {
  readonly kind = 'browser'
  readonly calls: { method: string; argument: unknown }[] = []
  /**
   * Replies by method name. An `Error` as the value makes `record` fail, and a method without an
   * entry gets undefined.
   */
  readonly answers = new Map<string, unknown>([['deviceID', 'device-1']])
  readonly preferences = new MemoryStore<PreferenceValue>()
  readonly drafts = new MemoryStore<PreferenceValue>()
  readonly secureStorage = new MemoryStore<string>()
  readonly files = new MemoryFiles()
  readonly album = new MemoryAlbum(this.files)
  readonly playback = new MemoryPlayback()
  readonly audioRecord = new MemoryRecorder<[HostAudioFormat, string]>(this.files)
  readonly screenRecord = new MemoryRecorder<string>(this.files)
  app = { version: '2.3.1' }
  device = { model: 'ABC-100', release: '13', supported64BitAbis: ['arm64-v8a'] }
  permission: 'granted' | 'denied' = 'granted'
  left = false
  backKey: () => void = () => {}

  /**
   * `record` needs its host to reach `calls` and `answers`, so it is bound before the channel gets
   * it. Both channels thus write into one list, in the order of their calls.
   */
  readonly commonChannel = new HostChannel<CommonCalls, CommonIncomingCalls>(this.record.bind(this))
  readonly routeChannel = new HostChannel<RouteCalls, Record<never, never>>(this.record.bind(this))

  readonly permissions = {
    // The field is read at each call, so a test can change `permission` between `status` and
    // `request`.
    status: async () => this.permission,
    request: async () => this.permission,
    openSettings: () => void this.record('openSettings'),
  }
  readonly display = {
    setOrientation: async (orientation: string) => void this.record('setOrientation', orientation),
    setSystemBars: (shown: string) => void this.record('setSystemBars', shown),
    setStatusBarIcons: (colour: string) => void this.record('setStatusBarIcons', colour),
  }
  readonly packages = {
    download: async (url: string, fileName: string) => {
      // The wait lets an `Error` in `answers` under 'download' fail this call. The path is made
      // from the file name alone, and nothing is put into `files`.
      await this.record('download', url)
      return `/tmp/${fileName}`
    },
    install: async (path: string) => void this.record('install', path),
    remove: async (path: string) => void this.record('remove', path),
  }

  appInfo = async () => this.app
  deviceInfo = async () => this.device
  pointerKind = ({ pointerType }: PointerEvent) => pointerType
  films = () => {}
  setReferer = (address: string) => void this.record('setReferer', address)
  setPageScript = async (origin: string) => void this.record('setPageScript', origin)
  savePicture = async (picture: Blob) => {
    await this.record('savePicture', picture)
  }
  /**
   * One listener is kept, and a later one replaces it. A test presses the key by calling
   * `backKey`.
   */
  onBackKey = (listener: () => void) => void (this.backKey = listener)
  leaveApp = () => void (this.left = true)

  /**
   * The call is noted before its reply is looked up, so a failing call stands in `calls` too. As
   * the method is async, the error reaches the caller as a rejection.
   */
  private async record(method: string, argument?: unknown): Promise<unknown> {
    this.calls.push({ method, argument })
    const answer = this.answers.get(method)
    if (answer instanceof Error) throw answer
    return answer
  }
}

/**
 * It may stand below `MemoryHost`, because the stores are made when a host is constructed, after
 * the module has run.
 */
class MemoryStore<T> {
  readonly values = new Map<string, T>()
  get = async (key: string) => this.values.get(key)
  set = async (key: string, value: T) => void this.values.set(key, value)
  remove = async (key: string) => void this.values.delete(key)
}
