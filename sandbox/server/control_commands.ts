/*
 * Lets a test steer the sandbox from beside the app. Commands that disturb requests set up the
 * traffic object, while the others read or change the state directly or go through the homework
 * commands, which are built on the same state. Accounts are looked up in the state but `call` is
 * answered by the API, so both must stand on one and the same state. A username that does not
 * exist is refused by that lookup.
 */
import type { QorJsonMap } from '../../src/json/qor_json'
import { Classworks } from '../classwork/classworks'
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
import type { Aim, RequestRecord, Traffic } from './traffic'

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

  /**
   * What remains after the command's own members are taken out is the aim, which is handed on as
   * it came. The commands below that plan something do the same.
   */
  delay({ path, ms, ...aim }: Aim & { path: string; ms: number }): void {
    this.traffic.plan(path, { kind: 'delay', ms }, aim)
  }

  /**
   * `done` chooses between two plans: true loses only the reply, false the request itself.
   */
  drop({ path, done, ...aim }: Aim & { path: string; done: boolean }): void {
    this.traffic.plan(path, { kind: done ? 'dropReply' : 'drop' }, aim)
  }

  loseWrites(): void {
    this.traffic.losesWrites = true
  }

  refuse({ path, reply, ...aim }: Aim & { path: string; reply: QorJsonMap }): void {
    this.traffic.plan(path, { kind: 'refuse', reply }, aim)
  }

  gateway({ path, status, ...aim }: Aim & { path: string; status: number }): void {
    this.traffic.plan(path, { kind: 'gateway', status }, aim)
  }

  spoil({ path, how, ...aim }: Aim & { path: string; how: Spoiling }): void {
    this.traffic.plan(path, { kind: 'spoil', how }, aim)
  }

  loseFile({ address }: { address: string }): void {
    this.state.storage.lose(address)
  }

  /**
   * Drops the plans made by the commands above. The circuit breaker and the refusal of new devices
   * are part of the state, so they have to be switched back by their own commands.
   */
  recover(): void {
    this.traffic.forgetPlans()
  }

  storm({ seed, share }: { seed: string; share: number }): void {
    this.traffic.storm = new Storm(seed, share)
  }

  /**
   * Returns the name of the hold, which `reached` and `release` need to find it again.
   */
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

  /**
   * Needs no session, and an open circuit breaker does not stop it, because `answerAs` checks
   * neither. A test can therefore act for a colleague without disturbing anyone's login.
   */
  call(request: Omit<ActedRequest, 'origin'> & { username: string }): QorJsonMap {
    const user = this.state.account(request.username)
    return this.api.answerAs(user, { ...request, origin: this.origin })
  }

  /**
   * A colleague marks work that is still open for the user, as if they had been faster.
   */
  overtake({ username, by, count }: { username: string; by: string; count?: number }): void {
    const { exams, homework, sheets } = this.state
    const [user, colleague] = [this.state.account(username), this.state.account(by)]
    // Exam missions are marked through this helper, while homework and classwork answers mark
    // themselves.
    const work = new EarlierWork(sheets, Date.now())
    // Each step is a function, so nothing is marked until it is called. The order is exams,
    // homework, classwork: with two exam missions, five homework answers and a count of 3, both
    // missions and one answer are marked.
    const steps = [
      ...exams.openMissions(user).map((one) => () => work.mark(one, colleague)),
      ...homework.openAnswers(user).map((one) => () => one.markAsDeserved(colleague, Date.now())),
      ...this.state
        .part(Classworks)
        .openMissions(user)
        .map((one) => () => one.markAsDeserved(colleague)),
    ]
    // Without a count, `slice` runs to the end and everything open is marked.
    for (const step of steps.slice(0, count)) step()
  }

  reassign({ username, to, count }: { username: string; to: string; count?: number }): void {
    // The list is complete before the first mission moves, so moving one does not shift those
    // still to come. Without a count all of them move.
    const open = this.state.exams.openMissions(this.state.account(username))
    for (const mission of open.slice(0, count)) mission.moveTo(this.state.account(to))
  }

  /**
   * Both parts are made here if nothing has asked for them yet, so the order of commands does not
   * matter.
   */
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
    // The topic is looked up first, and the post is added to what was found.
    const topics = this.state.part(Topics)
    topics.postAsPupil(topics.named(topic), { text })
  }

  /**
   * Each switch changes only when it is given, so false turns it off and leaving it out keeps it.
   */
  maintenance({ circuit, flag }: { circuit?: boolean; flag?: boolean }): void {
    if (circuit !== undefined) this.state.circuitBroken = circuit
    if (flag !== undefined) this.state.maintenanceFlag = flag
  }

  newDevices({ refuse }: { refuse: boolean }): void {
    this.state.refuseNewDevices = refuse
  }

  newestVersion(version: Partial<SandboxState['newestVersion']>): void {
    // Copies the given members into the existing object, so those left out keep their values.
    Object.assign(this.state.newestVersion, version)
  }

  smsCode({ phoneNumber }: { phoneNumber: string }): string {
    // Reads the code without using it up, so the app can still enter it. A number without a code
    // is refused.
    return this.state.smsCodes.newest(phoneNumber)
  }
}
