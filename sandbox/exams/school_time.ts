const zone = 8 * 3600_000
const day = 24 * 3600_000

/** "2026-03-02 08:30", as the school's clocks show it. */
export function schoolTime(time: number): string {
  return new Date(time + zone).toISOString().slice(0, 16).replace('T', ' ')
}

/** From 1. */
export function schoolMonth(time: number): number {
  return new Date(time + zone).getUTCMonth() + 1
}

/** Half past eight on the same day. */
export function schoolMorning(time: number): number {
  return Math.floor((time + zone) / day) * day - zone + 8.5 * 3600_000
}
