/** The value within its limits. Where they cross, as for a box wider than its room, `least` wins. */
export function clamp(value: number, least: number, most: number): number {
  return Math.max(least, Math.min(value, most))
}
