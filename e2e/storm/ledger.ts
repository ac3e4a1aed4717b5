import type { QorId } from '../../src/json/qor_json'
import type { Touch } from './witness'

/** What the server has of one answer. */
export interface StoredAnswer {
  id: QorId
  /** The address of its first picture. */
  picture: string
  /** One for each item. None: it waits. */
  scores: readonly number[] | undefined
  /** A colleague has marked it. */
  isOthers?: boolean
  /** The address of its stroke file, or empty. */
  strokeFile: string
  /** How often the server has accepted a result for it. */
  saves: number
}

type Result = StoredAnswer & { strokes: number }

export const faultKinds = [
  'lost',
  'misplaced',
  'doubled',
  'saved unseen',
  'swallowed',
  'stuck',
] as const

export interface Fault {
  kind: (typeof faultKinds)[number]
  /** Which answer, and what happened to it. */
  text: string
}

/** What one answer was given, in the judge's eyes. */
export class Entry {
  handIns = 0
  /** The strokes that must be stored, and those that may be. */
  strokes = { least: 0, most: 0 }
  /** What fell on the answer can't be judged. */
  isBlurred = false
  /** Every touch that met it, in a line of its own, for whoever reads of a fault. */
  touches = ''
  private readonly scores: Set<number>[] = []

  scoresOf(item: number): Set<number> {
    return (this.scores[item] ??= new Set())
  }

  get summary(): string {
    const given = this.scores.map((scores) => `[${[...scores].join()}]`).join()
    const { handIns, strokes } = this
    return `given ${given}, ${strokes.least} to ${strokes.most} strokes, handed in ${handIns} times`
  }
}

/** What was given, by picture, to be held against what the server has stored. */
export class Ledger {
  private readonly entries = new Map<string, Entry>()

  of(picture: string): Entry {
    const entry = this.entries.get(picture) ?? new Entry()
    this.entries.set(picture, entry)
    return entry
  }

  note({ time, control, isStroke, pictures }: Touch): void {
    const name = isStroke ? '画笔' : control
    for (const { address, shownFor } of pictures) {
      const [least, most] = shownFor.map(Math.round)
      this.of(address).touches += `\n    ${Math.round(time)}: ${name} after ${least}-${most} ms`
    }
  }

  /** Nothing has been done to it. */
  isFresh(picture: string): boolean {
    const { handIns, strokes } = this.of(picture)
    return handIns + strokes.most === 0
  }

  /** The answers that were handed in, but for those that are still on the screen. */
  finished(onScreen: readonly string[]): string[] {
    return [...this.entries]
      .filter(([picture, { handIns }]) => handIns > 0 && !onScreen.includes(picture))
      .map(([picture]) => picture)
  }

  /** How many answers can't be judged. */
  get blurred(): number {
    return [...this.entries.values()].filter(({ isBlurred }) => isBlurred).length
  }

  compare(stored: readonly Result[], onScreen: readonly string[]): Fault[] {
    const missing = this.finished(onScreen)
      .filter((picture) => !this.of(picture).isBlurred)
      .filter((picture) => !stored.some((result) => result.picture === picture))
      .map((picture): Fault => ({ kind: 'lost', text: `${picture} has no result` }))
    const wrong = stored.flatMap((result): Fault[] => {
      const entry = this.of(result.picture)
      const kind = faultOf(entry, result)
      const kept = `stored ${result.scores?.join()}, ${result.strokes} strokes, ${result.saves} times`
      const text = `${result.picture}: ${entry.summary}; ${kept}${entry.touches}`
      return kind ? [{ kind, text }] : []
    })
    return [...missing, ...wrong]
  }
}

function faultOf(entry: Entry, result: Result): Fault['kind'] | undefined {
  const { scores = [], strokes, saves, isOthers } = result
  if (isOthers) return undefined
  if (strokes > entry.strokes.most) return 'misplaced'
  if (strokes < entry.strokes.least) return 'lost'
  if (entry.isBlurred) return undefined
  if (entry.handIns === 0) return 'saved unseen'
  if (!scores.every((score, item) => entry.scoresOf(item).has(score))) return 'misplaced'
  return saves > entry.handIns ? 'doubled' : undefined
}
