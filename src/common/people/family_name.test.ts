/*
 * Checks that a portrait shows a compound family name whole, skips notes and signs, and
 * capitalises a Latin letter.
 */
import { expect, test } from 'vitest'
import { familyNameOf } from './family_name'

test.each([
  ['王一诺', '王'],
  ['欧阳明', '欧阳'],
  [' 司马 ', '司马'],
  ['欧明', '欧'],
  ['𠮷田', '𠮷'],
  ['（转学）李想', '李'],
  ['（李）', '李'],
  ['阿依古丽·买买提', '阿'],
  ['anna Smith', 'A'],
  [' - ', ''],
  ['', ''],
])('a portrait of "%s" shows "%s"', (name, shown) => {
  expect(familyNameOf(name)).toBe(shown)
})
