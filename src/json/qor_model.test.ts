/*
 * Tests how models read what servers and other clients send: first what is forgiven, then what a
 * list leaves out, and last what is refused and with which message.
 */
import { expect, test, vi } from 'vitest'
import { kind, qorModel } from './qor_model'

const Student = qorModel({
  id: kind.named(['stuId', 'id'], kind.id),
  name: kind.named(['stuName', 'name'], kind.text),
  score: kind.optional(kind.real),
  items: kind.list(qorModel({ seq: kind.required(kind.int), full: kind.lenient.real })),
  classId: kind.optional(kind.id),
  state: kind.optional(kind.text),
})

test('absent members read as empty, other names and numbers in texts are understood', () => {
  // `toEqual` passes over undefined members, so `score`, `classId` and `state` needn't be listed.
  const bare = { id: 1, name: '', items: [] }
  expect(Student({ id: 1, score: null })).toEqual(bare)
  // An empty `stuId` is no id and gives way to `id`, but an empty `stuName` is a proper text and
  // counts before `name`.
  const blank = {
    stuId: '',
    id: 1,
    stuName: '',
    name: '周',
    score: '',
    items: '',
    classId: '',
    state: '',
  }
  expect(Student(blank)).toEqual(bare)
  const items = [{ seq: 0, full: '4.5' }]
  // Null counts as absent, so here `name` is read although `stuName` comes first.
  const sent = { id: 2n ** 60n, stuName: null, name: '周', score: 0, items }
  expect(Student({ ...sent, classId: '9007199254740993' })).toEqual({
    id: 2n ** 60n,
    name: '周',
    score: 0,
    items: [{ seq: 0, full: 4.5 }],
    classId: 9007199254740993n,
  })
})

test('what other clients have stored is read as far as it can be', () => {
  const { text, ids, optionalId } = kind.lenient
  expect([['A', null, 3], { a: ['C'] }, null, true, 2n ** 60n].map(text)).toEqual([
    'A,3',
    'C',
    '',
    'true',
    '1152921504606846976',
  ])
  expect(ids(['9007199254740993', 5, '', null, 1.5])).toEqual([9007199254740993n, 5])
  expect([ids('5'), optionalId('')]).toEqual([[], undefined])
})

test('one odd value takes neither its row nor the other rows away', () => {
  // `kind.list` reports each entry it leaves out; the stub lets the test count them.
  vi.stubGlobal('reportError', vi.fn())
  const Video = qorModel({ id: kind.id, title: kind.text, seconds: kind.int, isOpen: kind.flag })
  const sent = [
    { id: 1, title: 12, seconds: 12.5, isOpen: 1 },
    { id: '2', title: 'b', seconds: '30', isOpen: 'false' },
    { title: 'without an id' },
    { id: 4, seconds: 'soon' },
    { id: 5, isOpen: 'perhaps' },
    { id: 6, title: ['a'] },
    null,
  ]
  expect(kind.list(Video)(sent)).toEqual([
    { id: 1, title: '12', seconds: 12, isOpen: true },
    { id: 2, title: 'b', seconds: 30, isOpen: false },
  ])
  // Seven entries, two of them readable: one report for each of the other five.
  expect(reportError).toHaveBeenCalledTimes(5)
  // From the third entry on nothing can be read, so the list throws its first error, that of the
  // missing id.
  expect(() => kind.list(Video)(sent.slice(2))).toThrow('id: expected an id')
  // `whole` stops at the first bad entry, even after two good ones.
  expect(() => kind.whole(Video)(sent)).toThrow('id: expected an id')
  vi.unstubAllGlobals()
})

test.each([
  [{}, 'id: expected an id, got nothing'],
  [{ id: '1a' }, 'id: expected an id, got string'],
  [{ id: 1, items: [{}] }, 'items: seq: expected a value'],
  [{ id: 1, items: [null] }, 'items: expected a value'],
  [{ id: 1, items: [{ seq: '' }] }, 'items: seq: expected a value'],
  [{ id: 1, classId: ' ' }, 'classId: expected an id'],
  [[], 'expected a record'],
])('%j is refused, and the error names the member', (sent, message) => {
  // `toThrow` with a text asks only that the message contains it, so some rows leave out the
  // ending ", got …".
  expect(() => Student(sent)).toThrow(message)
})
