/** Which tasks are on the screen, and of how many: "（5/30）" or "（3-6/30）". */
export function markingCountText(
  missions: readonly { index: number }[] | undefined,
  total: number | '-',
): string {
  const [first, last] = [missions?.[0], missions?.at(-1)]
  if (!first || !last) return '（0/0）'
  const range = first === last ? first.index + 1 : `${first.index + 1}-${last.index + 1}`
  return `（${range}/${total}）`
}
