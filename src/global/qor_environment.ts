import { makeAutoObservable } from 'mobx'
import settings from '../../settings.json'
import { host } from '../host/current_host'
import { ZVNetConfig } from '../net/zv_net_config'

/** The order is the index that is stored and handed to the host. */
export const environmentTypes = ['production', 'test1', 'test2'] as const
export type QorEnvironmentType = (typeof environmentTypes)[number]

/** The kinds of app that share the login screen. This one is always `teacher`. */
export type QorAppType = 'student' | 'student_pad' | 'teacher'

/** Which of the three server environments the app talks to, and the addresses that it names. */
export class QorEnvironment {
  static readonly instance = new QorEnvironment()

  private chosen: QorEnvironmentType = 'production'

  constructor() {
    makeAutoObservable(this, {}, { autoBind: true })
  }

  /** Every start chooses production, whatever was chosen in an earlier run. */
  init(): void {
    host().setReferer(absolute(settings.siteUrl))
    this.currentEnv = 'production'
  }

  get currentEnv(): QorEnvironmentType {
    return this.chosen
  }

  set currentEnv(value: QorEnvironmentType) {
    this.chosen = value
    ZVNetConfig.instance.hostList = [this.mainUrl]
    void host().preferences.set('QorEnvironmentKey', environmentTypes.indexOf(value))
  }

  /** The API's base address. */
  get mainUrl(): string {
    return absolute(settings.environments[this.chosen].mainUrl)
  }

  /** The platform's web pages, without a trailing "/". */
  get h5Url(): string {
    // an address without a path ends with one all the same
    return absolute(settings.environments[this.chosen].h5Url).replace(/\/+$/, '')
  }

  /** The video-on-demand service. */
  get vodUrl(): string {
    return absolute(settings.environments[this.chosen].vodUrl)
  }

  /** Of all environments: a stored address may come from any. */
  get fileServers(): string[] {
    return environmentTypes.map((type) => absolute(settings.environments[type].picUrl))
  }

  /** The flag file that says whether the server is under maintenance. */
  get systemJsonUrl(): string {
    return absolute(settings.environments[this.chosen].systemJsonUrl)
  }

  /** Passes the eye-protection setting to the host. */
  set eyeProtect(value: boolean) {
    void host().commonChannel.invoke('eyeProtect', value)
    void host().preferences.set('QorEyeKey', value)
  }
}

/** The settings may name addresses relative to the app's own, and its port as "{port}". */
function absolute(address: string): string {
  const own = new URL(location.href)
  return new URL(address.replace('{port}', own.port), own).href
}
