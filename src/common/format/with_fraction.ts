/** A whole number keeps its ".0", as the server and stroke files write real numbers. */
export function withFraction(value: number): string {
  return Number.isInteger(value) ? value.toFixed(1) : String(value)
}
