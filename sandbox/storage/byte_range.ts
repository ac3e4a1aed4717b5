/** The first and last byte that a "Range" header asks for; a player seeks with it. */
export type ByteRange = [first: number, last: number]

/** Undefined: the whole file. `'outside'`: nothing of the file lies in the range. */
export function byteRange(header: string, size: number): ByteRange | 'outside' | undefined {
  const [match, from = '', to = ''] = /^bytes=(\d*)-(\d*)$/.exec(header) ?? []
  if (match === undefined || (from === '' && to === '')) return undefined
  const first = from === '' ? Math.max(0, size - Number(to)) : Number(from)
  const last = from === '' || to === '' ? size - 1 : Math.min(Number(to), size - 1)
  return first > last ? 'outside' : [first, last]
}
