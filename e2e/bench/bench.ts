import type { Rig } from '../rig'

/** What a row has measured. The run fails when a figure is over its limit. */
export interface Figure {
  text: string
  isOverLimit?: boolean
}

/**
 * What a feature's `e2e/<feature>/<topic>.bench.ts` exports as `bench`: for each row its name, and
 * how it measures on a rig of its own.
 */
export type Bench = Record<string, (rig: Rig) => Promise<Figure[]>>

/** The value that this share of all does not exceed. */
export function quantile(values: readonly number[], share = 0.5): number {
  return values.toSorted((a, b) => a - b)[Math.floor(values.length * share)] ?? NaN
}

export function ms(time: number): string {
  return `${time.toFixed(1)} ms`
}

/** Times in milliseconds, and the limit for their median. */
export function timesFigure(what: string, times: readonly number[], limit: number): Figure {
  const median = quantile(times)
  return {
    text: `${what}: ${ms(median)} (limit ${limit}), 95 of 100 within ${ms(quantile(times, 0.95))}`,
    isOverLimit: !(median <= limit),
  }
}
