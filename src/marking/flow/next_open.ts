/**
 * Where marking goes on: at the next that waits behind this place, or else at the first before it.
 * -1: none does.
 */
export function nextOpen<T>(
  all: readonly T[],
  place: number,
  waits: (one: T, index: number) => boolean,
): number {
  const later = all.findIndex((one, at) => at > place && waits(one, at))
  return later < 0 ? all.findIndex((one, at) => at < place && waits(one, at)) : later
}
