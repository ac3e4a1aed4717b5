/*
 * Tests both sides of the luminance limit, about 0.337: the blue has 0.31, the pink 0.35.
 */
import { expect, test } from 'vitest'
import { isDarkColor } from './is_dark_color'

test.each([
  ['rgb(255, 255, 255)', false],
  ['rgb(246, 246, 246)', false],
  ['rgb(255, 113, 137)', false],
  ['rgb(81, 151, 255)', true],
  ['rgb(0, 0, 0)', true],
])('%s is dark: %s', (color, dark) => {
  expect(isDarkColor(color)).toBe(dark)
})
