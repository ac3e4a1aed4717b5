/*
 * Checks how a handbook's record gets its file type from the address, and its moment and name from
 * the clock and the choice.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { handbookFileInfo } from './handbook_file_info'

const recordOf = (url: string) =>
  handbookFileInfo({ classworkName: '分式', subjectName: '数学' }, { userType: 'teacher' }, url, '')

afterEach(() => vi.useRealTimers())

// Only the path's last segment counts: dots in the host, query, fragment or a folder give no type.
test.each([
  ['https://files.test/a/b.DOCX?name=c.pdf#d.zip', 'docx'],
  ['https://files.test/v1.2/handbook', 'word'],
  ['https://files.test/handbook.', 'word'],
  ['https://files.test', 'word'],
  ['no address.pdf', 'word'],
])('the type of %s is %s', (url, type) => {
  expect(recordOf(url).fileType).toBe(type)
})

test.each([
  [1_700_000_000_000, '1700000000.0'],
  [1_700_000_000_120, '1700000000.12'],
])('the moment %i is written %s', (now, timesnap) => {
  vi.useFakeTimers({ now })
  expect(recordOf('')).toMatchObject({ timesnap, fileName: '分式-典例精练教师版' })
})
