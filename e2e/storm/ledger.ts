import type { QorId } from '../../src/json/qor_json'

/** What the server has of one answer. */
export interface StoredAnswer {
  id: QorId
  /** The address of its first picture. */
  picture: string
  /** None: it waits. */
  score: number | undefined
  /** A colleague has marked it. */
  isOthers?: boolean
  /** The address of its stroke file, or empty. */
  strokeFile: string
  /** How often the server has accepted a result for it. */
  saves: number
}

export const faultKinds = ['lost', 'misplaced', 'doubled', 'saved unseen', 'stuck'] as const

export interface Fault {
  kind: (typeof faultKinds)[number]
  /** Which answer, and what happened to it. */
  text: string
}

/** What the teacher meant for one answer, that she had looked at when she began. */
export class Entry {
  readonly scores = new Set<number>()
  handIns = 0
  strokes = 0
  /** The app was reloaded before the teacher had seen it leave: its strokes may be gone. */
  isInterrupted = false
  /** For how many milliseconds it had been there at each touch. */
  readonly touches: number[] = []
  /** The machine was too slow for the hand: what fell on the answer can't be judged. */
  isBlurred = false
}

/** The teacher's own notes, by picture, to be held against what the server has stored. */
export class Ledger {
  private readonly entries = new Map<string, Entry>()

  of(picture: string): Entry {
    const entry = this.entries.get(picture) ?? new Entry()
    this.entries.set(picture, entry)
    return entry
  }

  /** Nothing has been done to it. */
  isFresh(picture: string): boolean {
    const { handIns, strokes } = this.of(picture)
    return handIns + strokes === 0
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

  compare(
    stored: readonly (StoredAnswer & { strokes: number })[],
    onScreen: readonly string[],
  ): Fault[] {
    const missing = this.finished(onScreen)
      .filter((picture) => !stored.some((result) => result.picture === picture))
      .map((picture): Fault => ({ kind: 'lost', text: `${picture} has no result` }))
    const wrong = stored.flatMap((result): Fault[] => {
      const entry = this.of(result.picture)
      const kind = faultOf(entry, result)
      const given = `given [${[...entry.scores].join()}], ${entry.strokes} strokes, handed in ${entry.handIns} times`
      const touched = `touched after [${entry.touches.join()}] ms`
      const kept = `stored ${result.score}, ${result.strokes} strokes, ${result.saves} times`
      return kind ? [{ kind, text: `${result.picture}: ${given}, ${touched}; ${kept}` }] : []
    })
    return [...missing, ...wrong]
  }
}

function faultOf(
  entry: Entry,
  { score, strokes, saves, isOthers }: StoredAnswer & { strokes: number },
): Fault['kind'] | undefined {
  if (isOthers) return undefined
  if (strokes > entry.strokes) return 'misplaced'
  if (strokes < entry.strokes && !(entry.isInterrupted && strokes === 0)) return 'lost'
  if (entry.isBlurred) return undefined
  if (entry.handIns === 0) return 'saved unseen'
  if (!entry.scores.has(Number(score))) return 'misplaced'
  return saves > entry.handIns ? 'doubled' : undefined
}
