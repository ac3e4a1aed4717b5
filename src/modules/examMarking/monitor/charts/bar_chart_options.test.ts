/*
 * Checks where inTwoLines breaks a name when a line has room for five UTF-16 units.
 */
import { expect, test } from 'vitest'
import { inTwoLines } from './bar_chart_options'

test.each([
  ['李娜', '李娜'],
  ['阿卜杜·买买提', '阿卜杜·\n买买提'],
  ['司徒静怡外聘', '司徒静怡外\n聘'],
  ['古丽米热·阿卜杜热合曼', '古丽米热·\n阿卜杜热合曼'],
  ['司徒静怡𬀩', '司徒静怡\n𬀩'],
])('%s has room for five characters a line', (name, lines) => {
  expect(inTwoLines(name, (text) => text.length <= 5)).toBe(lines)
})
