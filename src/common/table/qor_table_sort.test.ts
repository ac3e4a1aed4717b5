/*
 * Checks the order that `QorTableSort` gives to rows after a series of taps. `toggle` stands for a
 * tap and changes the order, and `sorted` then applies it to the rows without changing the array
 * passed in.
 */
import { expect, test, vi } from 'vitest'
import { QorTableSort } from './qor_table_sort'

type Value = number | string | undefined
/**
 * Too long for a number to hold exactly, so these sort right only as BigInt.
 */
const long = (end: string) => `202600000000000000${end}`

// Each case holds the rows, then their order upwards and downwards. '' and 'A7' count as missing
// and keep their places to each other both ways; 0 is a value.
test.for<[Value[], Value[], Value[]]>([
  [
    [50, undefined, 0, 30],
    [0, 30, 50, undefined],
    [50, 30, 0, undefined],
  ],
  [
    [long('03'), '', 'A7', long('01'), '9', long('02')],
    ['9', long('01'), long('02'), long('03'), '', 'A7'],
    [long('03'), long('02'), long('01'), '9', '', 'A7'],
  ],
])('%j sorts up and down, with what is missing last', ([rows, up, down]) => {
  const sort = new QorTableSort({ value: (row: Value) => row })
  for (const expected of [up, down, up]) {
    sort.toggle('value')
    expect(sort.sorted(rows)).toEqual(expected)
  }
})

test('new rows stand as they came, under the old mark, until the next tap', () => {
  const sort = new QorTableSort({ value: (row: number) => row }, { thirdTapResets: true })
  const rows = [2, 3, 1]
  sort.toggle('value')
  sort.suspend()
  expect([sort.sorted(rows), sort.order?.direction]).toEqual([rows, 'asc'])
  // The mark was still 'asc', so this tap turns it to 'desc' and ends the suspension.
  sort.toggle('value')
  expect(sort.sorted(rows)).toEqual([3, 2, 1])
  sort.toggle('value')
  expect([sort.sorted(rows), sort.order]).toEqual([[2, 3, 1], undefined])
})

test('another column starts upwards, and the server is asked for its order', () => {
  const onChange = vi.fn()
  const sort = new QorTableSort({ time: 'server', state: 'server' }, { onChange })
  sort.toggle('time')
  sort.toggle('state')
  expect([sort.order, sort.sorted([2, 1])]).toEqual([{ key: 'state', direction: 'asc' }, [2, 1]])
  expect(onChange).toHaveBeenCalledTimes(2)
})
