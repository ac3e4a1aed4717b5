import { randomUUID } from 'node:crypto'
import type { QorId, QorJsonMap, QorJsonValue } from '../../src/json/qor_json'
import type { Endpoint } from './endpoint'
import { WrongRequest } from './refusal'
import type { Spoiling } from './spoil'
import type { Storm } from './storm'

/** What happens to a request that a test has chosen. */
export type Fate =
  | { kind: 'delay'; ms: number }
  /** The connection breaks before the school has heard of the request. */
  | { kind: 'drop' }
  /** The school has done what it was asked, but the connection breaks before the reply. */
  | { kind: 'dropReply' }
  /** In a storm: the reply leaves after that of a later request. */
  | { kind: 'overtaken' }
  | { kind: 'refuse'; reply: QorJsonMap }
  /** A gateway answers, and the school has not heard of the request. */
  | { kind: 'gateway'; status: number }
  | { kind: 'spoil'; how: Spoiling }
  /** The reply waits until the test releases it. */
  | { kind: 'hold'; hold: string }

/** One request as the log keeps it. */
export interface RequestRecord {
  verb: string
  path: string
  /** Passwords, codes and unknown members are masked. */
  params: QorJsonValue
  /** Whose token it carried; empty without one. */
  username: string
  /** The code of the reply; empty while there is none. */
  code: string
  /** The school has done it, and `loseWrites` has kept that from the app. */
  isLost?: boolean
  /** It was never heard of: `loseWrites` has let something else change the same data instead. */
  isMissed?: boolean
}

/** Which requests to a path a fate meets. */
export interface Aim {
  /** Every one from now on, not only the next. */
  every?: boolean
  /** Those alone that name this: an answer's id, or the address of a file. */
  of?: QorId | string
}

interface Plan extends Aim {
  path: string
  fate: Fate
}

type Known = Pick<Endpoint, 'verb' | 'path'>

class Gate {
  open: () => void = () => {}
  readonly opened = new Promise<void>((resolve) => {
    this.open = resolve
  })
}

const logLength = 2000

/** Keeps the log of requests and lets a test play the network. */
export class Traffic {
  /** Decides about the requests for which nothing is planned. */
  storm: Storm | undefined
  /** While it is on, each write is missed once, and once loses its reply. */
  losesWrites = false
  private readonly log: RequestRecord[] = []
  private readonly plans: Plan[] = []
  private readonly holds = new Map<string, { reached: Gate; released: Gate }>()
  private readonly endpoints: Known[]

  constructor(endpoints: Known[]) {
    this.endpoints = endpoints
  }

  plan(path: string, fate: Fate, aim: Aim = {}): void {
    this.refuseUnknown(path)
    this.plans.push({ path, fate, ...aim })
  }

  forgetPlans(): void {
    this.plans.length = 0
  }

  hold(path: string): string {
    const hold = randomUUID()
    this.holds.set(hold, { reached: new Gate(), released: new Gate() })
    this.plan(path, { kind: 'hold', hold })
    return hold
  }

  /** Completes when a request has come and its reply waits. */
  async reached(hold: string): Promise<void> {
    await this.holds.get(hold)?.reached.opened
  }

  /** Lets the reply go. A hold that no request has reached ends without one. */
  release(hold: string): void {
    this.holds.get(hold)?.released.open()
    const at = this.plans.findIndex(({ fate }) => fate.kind === 'hold' && fate.hold === hold)
    if (at >= 0) this.plans.splice(at, 1)
  }

  /** `text`: all that the request says. `file`: which one is asked for, of the object storage. */
  fateOf(verb: string, path: string, text: string, file?: string): Fate | undefined {
    const at = this.plans.findIndex(
      (plan) => isAt(plan.path, verb, path) && (plan.of === undefined || names(text, plan.of)),
    )
    const plan = this.plans[at]
    if (plan && !plan.every) this.plans.splice(at, 1)
    return plan?.fate ?? this.storm?.nextFate(file)
  }

  /** Completes when the reply may leave. */
  async wait(fate: Fate | undefined): Promise<void> {
    if (!fate) this.storm?.overtake()
    if (fate?.kind === 'overtaken') await this.storm?.untilOvertaken()
    if (fate?.kind === 'delay') await new Promise((resolve) => setTimeout(resolve, fate.ms))
    if (fate?.kind !== 'hold') return
    const gates = this.holds.get(fate.hold)
    gates?.reached.open()
    await gates?.released.opened
  }

  record(entry: RequestRecord): void {
    this.log.push(entry)
    if (this.log.length > logLength) this.log.shift()
  }

  losesReply(record: RequestRecord, reply: QorJsonMap): boolean {
    return this.losesWrites && isWriteDone(reply) && !this.hasBeen('isLost', record)
  }

  /** `part`: how the school has answered a colleague who did a part of the same. */
  misses(record: RequestRecord, part: () => QorJsonMap | undefined): boolean {
    if (!this.losesWrites || this.hasBeen('isMissed', record)) return false
    return this.hasBeen('isLost', record) || isWriteDone(part() ?? {})
  }

  private hasBeen(what: 'isLost' | 'isMissed', { verb, path }: RequestRecord): boolean {
    return this.log.some((one) => one[what] && one.verb === verb && one.path === path)
  }

  requests(path: string): RequestRecord[] {
    this.refuseUnknown(path)
    return this.log.filter((entry) => isAt(path, entry.verb, entry.path))
  }

  /** A misspelt path would let a test pass that tests nothing. */
  private refuseUnknown(path: string): void {
    if (this.endpoints.some((endpoint) => isAt(path, endpoint.verb, endpoint.path))) return
    throw new WrongRequest(`没有接口 ${path}`)
  }
}

/** Only a write has nothing to answer. */
export function isWriteDone({ code, data = null }: QorJsonMap): boolean {
  return code === 'SUCCESS' && data === null
}

/** A path may be named by its last members, and with its verb: "POST loginuserinfo/suggestion". */
function isAt(name: string, verb: string, path: string): boolean {
  const [first = '', second] = name.split(' ')
  const end = second ?? first
  return (second === undefined || first === verb) && (end === '' || `/${path}`.endsWith(`/${end}`))
}

/** An id is no part of a longer number. */
function names(text: string, wanted: QorId | string): boolean {
  if (typeof wanted === 'string') return text.includes(wanted)
  return new RegExp(`(?<!\\d)${wanted}(?!\\d)`).test(text)
}
