/** Draws lots that fall the same way at every start. */
export class Chance {
  private state: number

  constructor(seed: string) {
    this.state = 2166136261
    for (const character of seed) {
      this.state = Math.imul(this.state ^ (character.codePointAt(0) ?? 0), 16777619)
    }
  }

  /** From 0 up to 1. */
  next(): number {
    // Each draw moves the state on, so an added draw changes all that follow from the same object.
    this.state = (this.state + 0x6d2b79f5) | 0
    let mixed = Math.imul(this.state ^ (this.state >>> 15), 1 | this.state)
    mixed ^= mixed + Math.imul(mixed ^ (mixed >>> 7), 61 | mixed)
    return ((mixed ^ (mixed >>> 14)) >>> 0) / 4294967296
  }

  between(low: number, high: number): number {
    return low + this.next() * (high - low)
  }

  pick<T>(first: T, ...others: T[]): T {
    // Of four, the index runs from -1 to 2; -1 finds nothing in `others` and so stands for
    // `first`.
    return others[Math.floor(this.next() * (others.length + 1)) - 1] ?? first
  }
}
