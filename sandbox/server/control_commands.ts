import type { QorJsonMap } from '../../src/json/qor_json'
import { EarlierWork } from '../exams/earlier_work'
import { MachineMarking } from '../exams/machine/machine_marking'
import { AiChecks } from '../homework/ai_checks'
import {
  HomeworkCommands,
  type ColleaguesWork,
  type Named,
  type StoredHomework,
} from '../homework/homework_commands'
import { Topics } from '../questions/topics'
import type { SandboxState } from '../school/sandbox_state'
import type { ActedRequest, Api } from './api'
import type { Spoiling } from './spoil'
import { Storm } from './storm'
import type { RequestRecord, Traffic } from './traffic'

/** What a test can do beside the app. Each command takes one object and answers a JSON value. */
export class ControlCommands {
  private readonly state: SandboxState
  private readonly api: Api
  private readonly traffic: Traffic
  private readonly origin: string
  private readonly homework: HomeworkCommands

  /** `origin`: the platform's own address. */
  constructor(state: SandboxState, api: Api, traffic: Traffic, origin: string) {
    this.state = state
    this.api = api
    this.traffic = traffic
    this.origin = origin
    this.homework = new HomeworkCommands(state, origin)
  }

  delay({ path, ms, every }: { path: string; ms: number; every: boolean }): void {
    this.traffic.plan(path, { kind: 'delay', ms }, every)
  }

  drop({ path, done, every }: { path: string; done: boolean; every: boolean }): void {
    this.traffic.plan(path, { kind: done ? 'dropReply' : 'drop' }, every)
  }

  refuse({ path, reply, every }: { path: string; reply: QorJsonMap; every: boolean }): void {
    this.traffic.plan(path, { kind: 'refuse', reply }, every)
  }

  spoil({ path, how, every }: { path: string; how: Spoiling; every: boolean }): void {
    this.traffic.plan(path, { kind: 'spoil', how }, every)
  }

  recover(): void {
    this.traffic.forgetPlans()
  }

  storm({ seed, share }: { seed: string; share: number }): void {
    this.traffic.storm = new Storm(seed, share)
  }

  hold({ path }: { path: string }): string {
    return this.traffic.hold(path)
  }

  async reached({ hold }: { hold: string }): Promise<void> {
    await this.traffic.reached(hold)
  }

  release({ hold }: { hold: string }): void {
    this.traffic.release(hold)
  }

  requests({ path }: { path: string }): RequestRecord[] {
    return this.traffic.requests(path)
  }

  expire({ username }: { username: string }): void {
    this.state.sessions.expire(this.state.account(username))
  }

  /** Logs the user in on a device of the test's own, which ends the app's session. */
  login({ username }: { username: string }): string {
    return this.state.sessions.open(this.state.account(username), 'TCH_APP', 'another device').token
  }

  call(request: Omit<ActedRequest, 'origin'> & { username: string }): QorJsonMap {
    const user = this.state.account(request.username)
    return this.api.answerAs(user, { ...request, origin: this.origin })
  }

  overtake({ username, by }: { username: string; by: string }): void {
    const { exams, sheets } = this.state
    const work = new EarlierWork(sheets, Date.now())
    for (const mission of exams.openMissions(this.state.account(username))) {
      work.mark(mission, this.state.account(by))
    }
  }

  advanceMachine({ percent }: { percent: number }): void {
    this.state.part(MachineMarking).advance(percent)
    this.state.part(AiChecks).advance(percent)
  }

  storedHomework(named: Named): StoredHomework {
    return this.homework.stored(named)
  }

  markHomework(work: ColleaguesWork): void {
    this.homework.mark(work)
  }

  leaseHomework(work: ColleaguesWork): void {
    this.homework.lease(work)
  }

  handIn(named: Named & { student?: string }): string {
    return this.homework.handIn(named)
  }

  postAsStudent({ topic, text }: { topic: string; text: string }): void {
    const topics = this.state.part(Topics)
    topics.postAsPupil(topics.named(topic), { text })
  }

  maintenance({ circuit, flag }: { circuit?: boolean; flag?: boolean }): void {
    if (circuit !== undefined) this.state.circuitBroken = circuit
    if (flag !== undefined) this.state.maintenanceFlag = flag
  }

  newDevices({ refuse }: { refuse: boolean }): void {
    this.state.refuseNewDevices = refuse
  }

  newestVersion(version: Partial<SandboxState['newestVersion']>): void {
    Object.assign(this.state.newestVersion, version)
  }

  smsCode({ phoneNumber }: { phoneNumber: string }): string {
    return this.state.smsCodes.newest(phoneNumber)
  }
}
