/**
 * Starts from 0, so an empty list gives 0.
 */
export function sum(numbers: readonly number[]): number {
  return numbers.reduce((before, number) => before + number, 0)
}
