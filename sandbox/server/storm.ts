import { Chance } from '../sheets/chance'

/** What a storm does to a request. `overtaken`: its reply leaves after that of a later request. */
export type StormFate = { kind: 'drop' | 'dropReply' | 'overtaken' } | { kind: 'delay'; ms: number }

/** In milliseconds: a reply that nothing overtakes leaves after this time. */
const longestWait = 1500

/** A bad network, on which a share of all requests meets with something. */
export class Storm {
  private readonly chance: Chance
  private readonly share: number
  private readonly overtaken: (() => void)[] = []
  private readonly broken = new Set<string>()

  constructor(seed: string, share: number) {
    this.chance = new Chance(seed)
    this.share = share
  }

  /** A file that broke off does so once more, or a client that fetches ahead would hardly notice. */
  nextFate(file?: string): StormFate | undefined {
    if (file === undefined) return this.draw()
    if (this.broken.delete(file)) return { kind: 'drop' }
    const fate = this.draw()
    if (fate?.kind === 'drop' || fate?.kind === 'dropReply') this.broken.add(file)
    return fate
  }

  private draw(): StormFate | undefined {
    const { chance } = this
    if (chance.next() >= this.share) return undefined
    const delay = { kind: 'delay', ms: chance.between(200, longestWait) } as const
    return chance.pick<StormFate>(
      { kind: 'drop' },
      { kind: 'dropReply' },
      { kind: 'overtaken' },
      delay,
    )
  }

  untilOvertaken(): Promise<void> {
    return new Promise((resolve) => {
      this.overtaken.push(resolve)
      setTimeout(resolve, longestWait)
    })
  }

  /** A reply leaves now, and those that waited for one follow it. */
  overtake(): void {
    for (const follow of this.overtaken.splice(0)) setTimeout(follow, 30)
  }
}
