/*
 * Checks the ruled lines that `paperPath` puts after the frame, whose closing `Z` is the only one
 * in the text.
 */
import { expect, test } from 'vitest'
import { paperPath } from './qor_snb_paper_painter'

test.each([
  ['longPaddingLine', 130, 'M0 65H100'],
  ['longPaddingLine', 50, ''],
  ['shortGridLine', 100, 'M0 40H100M0 80H100M40 0V100M80 0V100'],
] as const)('the lines of %s on a board %d high', (type, height, lines) => {
  expect(paperPath(type, { width: 100, height }).split('Z')[1]).toBe(lines)
})
