import { QorJson, type QorJsonMap, type QorJsonValue } from '../src/json/qor_json'
import type { StoredHomework } from './homework/homework_commands'
import type { ControlCommands } from './server/control_commands'
import type { Spoiling } from './server/spoil'
import type { Aim, RequestRecord } from './server/traffic'

type Input<N extends keyof ControlCommands> = Parameters<ControlCommands[N]>[0]

type Besides<N extends keyof ControlCommands> = Omit<Input<N>, 'name'>

/**
 * Plays the server's part in a test. A path may be named by its last members, and with its verb:
 * "loginuserinfo/myinfo", "POST loginuserinfo/suggestion". Unless its `aim` says otherwise, a fate
 * meets the next request to the path only.
 */
export class SandboxControl {
  private readonly url: string

  /** `url`: the sandbox's `controlUrl`. */
  constructor(url: string) {
    this.url = url
  }

  async delay(path: string, ms: number, aim: Aim = {}): Promise<void> {
    await this.ask('delay', { path, ms, ...aim })
  }

  /** The connection breaks; the server has not heard of the request. */
  async drop(path: string, aim: Aim = {}): Promise<void> {
    await this.ask('drop', { path, done: false, ...aim })
  }

  /** The server does what it is asked, but the connection breaks before the reply. */
  async dropReply(path: string, aim: Aim = {}): Promise<void> {
    await this.ask('drop', { path, done: true, ...aim })
  }

  /**
   * From now on each request that only changes something loses its reply once, and once the server
   * never hears of it: where it names several, a colleague does the same for the first of them.
   */
  async loseWrites(): Promise<void> {
    await this.ask('loseWrites', undefined)
  }

  async refuse(
    path: string,
    reply: { code: string; msg: string; subCode?: string; data?: QorJsonValue },
    aim: Aim = {},
  ): Promise<void> {
    await this.ask('refuse', { path, reply, ...aim })
  }

  /** A gateway before the server answers for it, with a status and without CORS headers. */
  async gateway(path: string, status: number, aim: Aim = {}): Promise<void> {
    await this.ask('gateway', { path, status, ...aim })
  }

  /** The server succeeds, but its data lack keys or hold wrong types. */
  async spoil(path: string, how: Spoiling, aim: Aim = {}): Promise<void> {
    await this.ask('spoil', { path, how, ...aim })
  }

  /** A picture or another file is gone for good. `address`: as the app asks for it. */
  async loseFile(address: string): Promise<void> {
    await this.ask('loseFile', { address })
  }

  /** Whatever was planned for requests to come is forgotten. */
  async recover(): Promise<void> {
    await this.ask('recover', undefined)
  }

  /** From now on this share of all replies and pictures is dropped, delayed or overtaken. */
  async storm(share: number, seed = ''): Promise<void> {
    await this.ask('storm', { seed, share })
  }

  /**
   * Holds the reply to the next request until it is released. Two holds released in the other
   * order reorder two replies.
   */
  async hold(path: string): Promise<HeldReply> {
    const hold = (await this.ask('hold', { path })) as string
    return {
      reached: async () => {
        await this.ask('reached', { hold })
      },
      release: async () => {
        await this.ask('release', { hold })
      },
    }
  }

  /** The requests that came in, oldest first; passwords, codes and tokens are masked. */
  async requests(path = ''): Promise<RequestRecord[]> {
    return (await this.ask('requests', { path })) as unknown as RequestRecord[]
  }

  /** The user's token lapses; the app has to refresh it. */
  async expire(username: string): Promise<void> {
    await this.ask('expire', { username })
  }

  /** Logs the user in on another device, which ends the app's login. Answers the new token. */
  async login(username: string): Promise<string> {
    return (await this.ask('login', { username })) as string
  }

  /** Acts as a user, without a login that would end the app's. Answers the reply's data. */
  async call(
    username: string,
    verb: string,
    path: string,
    params: QorJsonValue = {},
  ): Promise<QorJsonValue> {
    const reply = (await this.ask('call', { username, verb, path, params })) as QorJsonMap
    if (reply['code'] !== 'SUCCESS') throw new Error(QorJson.stringify(reply))
    return reply['data'] ?? null
  }

  /**
   * A colleague takes over and marks what the user has open or loaded ahead, or the first `count` of
   * it: in exams, under a homework's quota, among problem papers and in classwork.
   */
  async overtake(username: string, work: { by: string; count?: number }): Promise<void> {
    await this.ask('overtake', { username, ...work })
  }

  /** An exam's leader gives a colleague what the user has open or loaded ahead, or the first of it. */
  async reassign(username: string, share: { to: string; count?: number }): Promise<void> {
    await this.ask('reassign', { username, ...share })
  }

  /** The machine looks at so many more of a hundred answers in each job that runs. */
  async advanceMachine(percent = 100): Promise<void> {
    await this.ask('advanceMachine', { percent })
  }

  /** A homework's id, and every student's state and answers. `type`: a module of a holiday topic. */
  async storedHomework(name: string, of: Besides<'storedHomework'> = {}): Promise<StoredHomework> {
    return (await this.ask('storedHomework', { name, ...of })) as StoredHomework
  }

  /** A colleague marks `count` answers or all, beginning with those that somebody has open. */
  async markHomework(name: string, work: Besides<'markHomework'>): Promise<void> {
    await this.ask('markHomework', { name, ...work })
  }

  /** A colleague is given `count` answers or all that nobody has open, and keeps them. */
  async leaseHomework(name: string, work: Besides<'leaseHomework'>): Promise<void> {
    await this.ask('leaseHomework', { name, ...work })
  }

  /** The named student hands in, or else the first who has yet to. Answers the name. */
  async handIn(name: string, who: Besides<'handIn'> = {}): Promise<string> {
    return (await this.ask('handIn', { name, ...who })) as string
  }

  /** `topic`: the name of a group, or the beginning of a question. */
  async postAsStudent(topic: string, text: string): Promise<void> {
    await this.ask('postAsStudent', { topic, text })
  }

  /** `circuit`: the API refuses everything. `flag`: the flag file confirms the maintenance. */
  async maintenance(parts: { circuit?: boolean; flag?: boolean }): Promise<void> {
    await this.ask('maintenance', parts)
  }

  /** Whether a login from a device that is new to the account is refused. */
  async refuseNewDevices(refuse: boolean): Promise<void> {
    await this.ask('newDevices', { refuse })
  }

  async newestVersion(version: Input<'newestVersion'>): Promise<void> {
    await this.ask('newestVersion', version)
  }

  /** The code in the newest short message to this number. */
  async smsCode(phoneNumber: string): Promise<string> {
    return (await this.ask('smsCode', { phoneNumber })) as string
  }

  private async ask<N extends keyof ControlCommands>(
    command: N,
    parameters: Input<N>,
  ): Promise<QorJsonValue> {
    const response = await fetch(`${this.url}/${command}`, {
      method: 'POST',
      headers: { 'Content-Type': 'application/json' },
      body: QorJson.stringify(parameters ?? {}),
    })
    const text = await response.text()
    if (!response.ok) throw new Error(`${command}: ${text}`)
    return QorJson.parse(text)
  }
}

export interface HeldReply {
  /** Completes when a request has come and its reply waits. */
  reached: () => Promise<void>
  release: () => Promise<void>
}
