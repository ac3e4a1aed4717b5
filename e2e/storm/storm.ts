import type { Rig } from '../rig'
import type { StoredAnswer } from './ledger'
import type { Ink, Task, Teacher } from './teacher'
import type { TroublesOf } from './troubles'

/** How one screen is worked in one way. The school must have 50 answers and a few more for it. */
export interface StormDriver extends Task {
  /** Where there can be ink. */
  ink?: Ink
  /** From the home view to an answer that waits. `isFirst`: nothing has been set on this device. */
  enter: (isFirst: boolean) => Promise<void>
  /** Takes up what the screen offers at an end, with `takeOffer`. */
  goOn?: () => Promise<void>
  /** Scores what the teacher sees, as long as a score is missing or wrong. */
  score: (teacher: Teacher) => Promise<void>
  /** Submits what stands there, as long as it does. */
  handIn: (teacher: Teacher) => Promise<void>
  /** The answers of this work, in the order in which they come. */
  stored: () => Promise<StoredAnswer[]>
  /** For a screen that has ways past them. */
  troubles?: TroublesOf
}

/** What a feature's `e2e/<feature>/<topic>.storm.ts` exports as `storm`: its rows by name. */
export type Storm = Record<string, (rig: Rig) => StormDriver>
