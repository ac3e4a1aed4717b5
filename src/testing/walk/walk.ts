import { Chance } from '../../../sandbox/sheets/chance'
import { type WalkDeed, WalkJudge, type WalkScene } from './walk_judge'
import type { WalkSchool, WalkTrouble } from './walk_school'

/** Something that can be done now, by what stands on it. The name alone must lead to the same again. */
export interface WalkStep extends WalkDeed {
  name: string
  /** How often it is done, beside others with 1. */
  weight?: number
  act: () => unknown
}

/** A marking screen in the hands of a calm teacher. */
export interface WalkScreen extends WalkScene {
  readonly school: WalkSchool
  readonly steps: readonly WalkStep[]
  /** The next tap of somebody who only wants to get done. Undefined: nothing waits any more. */
  readonly plainStep: WalkStep | undefined
  close(): void
}

type Open = () => Promise<WalkScreen>

interface Walk {
  /** What was done, and how the teacher then got done. */
  names: string[]
  plainNames: string[]
  fault: string | undefined
}

/** Of the steps at random. */
const length = 40
/** Whoever only marks on is done after so many taps. */
const patience = 150
/** Of a test, in milliseconds: the short way to a fault takes many others. */
export const timeout = process.env['WALKS'] ? 0 : 120_000

/**
 * Walks at random through a marking screen, and tells the short ways to the faults. `npm test` takes the
 * same ways each time; `npm run walk` takes as many others as one likes.
 */
export async function walk(open: Open, walks: number): Promise<string[]> {
  const { WALKS, SEED = '' } = process.env
  const found = new Map<string, number>()
  for (let at = 0; at < Number(WALKS ?? walks); at++) {
    const chance = new Chance(`${SEED} ${at}`)
    const taken = await take(open, (steps) => draw(steps, chance), length)
    if (!taken.fault) continue
    const way = `${taken.fault}: ${wayOf(await shorten(open, taken))}`
    found.set(way, (found.get(way) ?? 0) + 1)
  }
  return [...found].map(([way, count]) => `${count} × ${way}`)
}

async function take(
  open: Open,
  choose: (steps: readonly WalkStep[], at: number) => WalkStep | undefined,
  length: number,
): Promise<Walk> {
  const screen = await open()
  const { school } = screen
  const judge = new WalkJudge(screen)
  school.onRequest = (isDone) => judge.hear(isDone)
  school.onLost = () => judge.doubt()
  const names: string[] = []
  const plainNames: string[] = []
  const go = async (step: WalkStep | undefined, done: string[]) => {
    if (!step) return
    done.push(step.name)
    judge.begin(step)
    school.now += 2000
    step.act()
    await school.settle()
    judge.end()
    if (school.error) throw school.error
  }
  try {
    for (let at = 0; at < length && !judge.fault; at++)
      await go(choose([...screen.steps, ...troubleSteps(school)], at), names)
    while (!judge.fault && screen.plainStep) {
      if (plainNames.length === patience) judge.fault = 'there is no way on'
      await go(screen.plainStep, plainNames)
    }
  } catch (error) {
    judge.fault ??= String(
      error instanceof Error ? error.stack?.split('\n').slice(0, 4).join(' ') : error,
    )
  }
  screen.close()
  await school.settle()
  return { names, plainNames, fault: judge.fault }
}

/** Any request may fail. */
function troubleSteps(school: WalkSchool): WalkStep[] {
  const step = (name: string, weight: number, ...troubles: WalkTrouble[]): WalkStep => ({
    name,
    weight,
    plays: true,
    act: () => (school.troubles = troubles),
  })
  return [
    step('请求被拒', 0.3, 'refused'),
    step('请求未达', 0.2, 'away'),
    step('回复丢失', 0.15, 'lost'),
    step('断网0', 0.1, 'away', 'away'),
    step('断网1', 0.1, 'lost', 'away'),
    step('断网2', 0.1, 'lost', 'away', 'away'),
    step('断网3', 0.1, 'lost', 'away', 'away', 'away'),
  ]
}

function wayOf({ names, plainNames }: Walk): string {
  const rest = plainNames.slice(0, 20)
  return [names.join(' → '), ...rest].join(' ⇒ ')
}

function draw(steps: readonly WalkStep[], chance: Chance): WalkStep | undefined {
  const all = steps.reduce((sum, { weight = 1 }) => sum + weight, 0)
  let rest = chance.next() * all
  return steps.find(({ weight = 1 }) => (rest -= weight) < 0)
}

/** Leaves out what the fault doesn't need, first many steps at once, then one by one. */
async function shorten(open: Open, taken: Walk): Promise<Walk> {
  let shortest = taken
  const { length } = taken.names
  for (let size = Math.ceil(length / 2); size > 0; size = size > 1 ? Math.ceil(size / 2) : 0) {
    for (let at = shortest.names.length - size; at > -size; at -= size) {
      const from = Math.max(at, 0)
      const less = shortest.names.toSpliced(from, at + size - from)
      const choose = (steps: readonly WalkStep[], nth: number) =>
        steps.find(({ name }) => name === less[nth])
      const again = await take(open, choose, less.length)
      if (again.fault === taken.fault) shortest = again
    }
  }
  return shortest
}
