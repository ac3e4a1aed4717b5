/*
 * Replays taps against a real `MarkingGate` on a fake clock and checks which of them count. A tap
 * is a stubbed global `event`, whose `timeStamp` says when the finger came, while the fake clock
 * says when it is handled; the two can be set apart. Answers are mobx observables that go through
 * undefined and come back with another value, as when the next one loads. A gate notices this only
 * after `endWith`, and stops when the signal given there is aborted.
 */
import { observable, runInAction } from 'mobx'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { MarkingScoreBoardNotify } from './keypad/marking_score_board_notify'
import { MarkingGate } from './marking_gate'

let life: AbortController

beforeEach(() => {
  vi.useFakeTimers()
  life = new AbortController()
})
afterEach(() => {
  // Before the real timers return, so that the gate's reactions and timers end with the clock they
  // were set on.
  life.abort()
  vi.unstubAllGlobals()
  vi.useRealTimers()
})

let fingers = 1
/** Where each control lies. */
const places = '0123456789.清提✓框'
/** When, and on what. A finger that comes at one time may be heard of later. */
type Tap = readonly [at: number, control: string, heardAt?: number]

interface Sitting {
  /** An answer is in sight from the beginning on, and the next one from this moment. */
  nextAt?: number
  /** How many scores the answer takes, each from a column. Absent: one, typed. */
  columns?: number
}

/** The taps that count, one after the other. */
function counted(taps: readonly Tap[], { nextAt = Infinity, columns }: Sitting = {}): string {
  const aim = observable({ answer: 1, item: 0 })
  const gate = new MarkingGate({
    isReady: () => true,
    answer: () => aim.answer || undefined,
    item: () => aim.item,
    hasSeveral: () => (columns ?? 1) > 1,
  })
  gate.endWith(life.signal)
  // The first answer is long past its 400 ms by then, so a tap at 0 can count.
  vi.advanceTimersByTime(5000)
  const start = performance.now()
  let given = ''
  // A digit in a column moves on to the next item at once, which is what makes a quick second tap
  // on the same spot a double tap.
  const act = (control: string) => () => {
    given += control
    if (columns && /\d/.test(control)) aim.item++
  }
  const tap = ([at, control]: Tap) => {
    const spot = { clientX: 50 * places.indexOf(control), clientY: 0 }
    vi.stubGlobal('event', { pointerId: ++fingers, timeStamp: start + at, ...spot })
    if (control === '提') gate.tapSubmit(act(control))
    else if (control === '框') gate.choose(() => aim.item--)
    else if (control === '✓') gate.tap(act(control), { act: 'whole' })
    else if (control === '清') gate.tap(act(control), { act: 'whole' })
    else gate.tap(act(control), { act: columns ? undefined : 'part' })
  }
  const come = (answer: number) => () => runInAction(() => (aim.answer = answer))
  if (nextAt < Infinity) {
    setTimeout(come(0), 1)
    setTimeout(come(2), nextAt)
  }
  // Handled at `heardAt`, if given, but stamped with `at`: the finger of 440 that is handled at
  // 600 still came before 450 and does not count.
  for (const one of taps) setTimeout(() => tap(one), one[2] ?? one[0])
  vi.advanceTimersByTime(10_000)
  return given
}

// With `nextAt` 50 a score counts from 450 on. Typed, a 4 at 350 is refused and holds back digits
// until 1350, and the 8 at 850 moves that to 1850, so the 0 at 1800 is lost too. In a single
// column nothing is held back, and 451 counts. Of a double tap each further tap extends the 260
// ms: after 0 and 150 the limit is 410, so 300 is refused. "提交" waits until 600 ms after the touch
// that led to the new answer.
test.each<[string, Tap[], Sitting, string]>([
  ['nothing on an answer that has just come', [[449, '3']], { nextAt: 50, columns: 1 }, ''],
  ['a column a moment later', [[451, '3']], { nextAt: 50, columns: 1 }, '3'],
  [
    'of a column too early, the next',
    [
      [350, '3'],
      [451, '4'],
    ],
    { nextAt: 50, columns: 1 },
    '4',
  ],
  ['a finger that came too early and is heard late', [[440, '3', 600]], { nextAt: 50 }, ''],
  [
    'nothing before an answer is there',
    [
      [800, '3'],
      [1299, '4'],
    ],
    { nextAt: 900, columns: 1 },
    '',
  ],

  [
    'a number, however fast or slowly',
    [
      [0, '5'],
      [60, '5'],
      [1500, '.'],
    ],
    {},
    '55.',
  ],
  [
    'no tail of a number',
    [
      [350, '4'],
      [850, '8'],
      [1800, '0'],
    ],
    { nextAt: 50 },
    '',
  ],
  [
    'no tail of a number that begins with the key of the one before, when a whole score lay between',
    [
      [0, '4'],
      [120, '✓'],
      [209, '4'],
      [680, '8'],
    ],
    { nextAt: 50 },
    '4',
  ],
  [
    'a number after a pause',
    [
      [350, '4'],
      [1351, '4'],
      [1400, '8'],
    ],
    { nextAt: 50 },
    '48',
  ],
  [
    'a number after "清空"',
    [
      [350, '4'],
      [600, '清'],
      [700, '4'],
      [760, '8'],
    ],
    { nextAt: 50 },
    '清48',
  ],
  [
    'no "清空" that is too early itself',
    [
      [350, '4'],
      [400, '清'],
      [600, '8'],
    ],
    { nextAt: 50 },
    '',
  ],

  [
    'two items, one after the other',
    [
      [0, '3'],
      [300, '4'],
    ],
    { columns: 2 },
    '34',
  ],
  [
    'one score of a double tap',
    [
      [0, '3'],
      [150, '3'],
      [300, '3'],
    ],
    { columns: 3 },
    '3',
  ],
  [
    'another column after a double tap',
    [
      [0, '3'],
      [150, '3'],
      [250, '4'],
    ],
    { columns: 2 },
    '34',
  ],
  [
    'the same column again',
    [
      [0, '3'],
      [261, '3'],
    ],
    { columns: 2 },
    '33',
  ],
  [
    'one that comes to the same column calmly again and again',
    [
      [440, '3'],
      [1140, '3'],
      [1840, '3'],
      [2200, '3'],
    ],
    { nextAt: 50, columns: 2 },
    '33',
  ],
  [
    'what follows a choice',
    [
      [0, '3'],
      [100, '框'],
      [200, '3'],
    ],
    { columns: 2 },
    '33',
  ],
  [
    'no second item without the first',
    [
      [350, '3'],
      [650, '4'],
    ],
    { nextAt: 50, columns: 2 },
    '',
  ],

  [
    '"提交" once',
    [
      [0, '提'],
      [599, '提'],
    ],
    { nextAt: 50 },
    '提',
  ],
  [
    '"提交" again after a look at the next answer',
    [
      [0, '提'],
      [601, '提'],
    ],
    { nextAt: 50 },
    '提提',
  ],
  [
    '"提交" after a score',
    [
      [0, '提'],
      [500, '4'],
      [700, '提'],
    ],
    { nextAt: 50 },
    '提4提',
  ],
  [
    'no "提交" of what was not typed',
    [
      [350, '4'],
      [700, '提'],
    ],
    { nextAt: 50 },
    '',
  ],
])('%s', (_, taps, sitting, expected) => {
  expect(counted(taps, sitting)).toBe(expected)
})

/** Of twenty scores, one each 700 ms: "1" for each that counts. Each brings the next answer up. */
function steadily(comesAfter: number, act: ReturnType<MarkingScoreBoardNotify['actOf']>): string {
  life.abort()
  life = new AbortController()
  const answer = observable.box<number | undefined>(0)
  const gate = new MarkingGate({ isReady: () => true, answer: () => answer.get() })
  gate.endWith(life.signal)
  const submit = () => {
    // Read before the answer is cleared; afterwards it would be 1 each time.
    const next = (answer.get() ?? 0) + 1
    runInAction(() => answer.set(undefined))
    setTimeout(() => runInAction(() => answer.set(next)), comesAfter)
  }
  const tap = () => {
    vi.advanceTimersByTime(700)
    const before = answer.get()
    vi.stubGlobal('event', { pointerId: ++fingers, timeStamp: performance.now() })
    gate.tap(submit, { act })
    return answer.get() === before ? '0' : '1'
  }
  return Array.from({ length: 20 }, tap).join('')
}

test('a steady hand that comes too early loses that score, and none after it', () => {
  const keypad = new MarkingScoreBoardNotify()
  keypad.updateDataSource({ fullScore: '10', score: '', step: '1' })
  const [column, key] = [undefined, keypad.actOf('7')]
  for (const act of [column, key]) {
    // An answer that comes 300 ms after the tap is open at 700, just as the next tap falls. At 350
    // it opens at 750: that tap is lost, and the one at 1400 counts.
    for (const comesAfter of [50, 300]) expect(steadily(comesAfter, act)).toBe('1'.repeat(20))
    expect(steadily(350, act)).toBe('10'.repeat(10))
  }
  // 1 may go on to 10, so its refusal could hold back what follows; 7 can't go on without passing
  // 10, and is treated like a column.
  expect(keypad.actOf('1')).toBe('part')
})

test('keys are faint only after a touch that did not count, until the next one would', () => {
  const answer = observable.box<number | undefined>(1)
  const gate = new MarkingGate({ isReady: () => true, answer: () => answer.get() })
  gate.endWith(life.signal)
  const looks = () => [gate.isOpen, gate.isRefusing]
  const come = () => {
    const next = (answer.get() ?? 0) + 1
    for (const one of [undefined, next]) runInAction(() => answer.set(one))
  }
  expect(looks()).toEqual([false, false])
  vi.advanceTimersByTime(400)
  expect(looks()).toEqual([true, false])
  come()
  gate.tap(() => {})
  expect(looks()).toEqual([false, true])
  vi.advanceTimersByTime(400)
  expect(looks()).toEqual([true, false])
  come()
  expect(looks()).toEqual([false, false])
  vi.advanceTimersByTime(400)
  // a finger that came too early is heard of when the next one would count
  vi.stubGlobal('event', { pointerId: ++fingers, timeStamp: performance.now() - 10 })
  // It is refused, yet the gate is open already, so nothing turns faint, nor does it when the next
  // answer comes.
  gate.tap(() => {})
  vi.unstubAllGlobals()
  come()
  expect(looks()).toEqual([false, false])
  // Refused as part of a number, it keeps the gate shut for 1000 ms, not just for the 400 of the
  // new answer.
  gate.tap(() => {}, { act: 'part' })
  vi.advanceTimersByTime(999)
  expect(looks()).toEqual([false, true])
  vi.advanceTimersByTime(1)
  expect(looks()).toEqual([true, false])
})

test('in a list each answer has a moment of its own, and none shuts the others out', () => {
  const current = observable.box(1)
  const gate: MarkingGate = new MarkingGate({
    isReady: () => true,
    // Answer 1 never reports a picture, so at first there is no current answer, and only scores
    // that name their answer can count.
    answer: () => (gate.hasPicture(current.get()) ? current.get() : undefined),
  })
  gate.endWith(life.signal)
  const takes = (answerId?: number) => gate.takesScore({ act: 'whole', answerId })
  gate.setPicture(2, true)
  vi.advanceTimersByTime(400)
  gate.setPicture(3, true)
  expect([takes(), takes(2), takes(3)]).toEqual([false, true, false])
  // Selecting an answer whose picture is known does not start its wait anew: 2 was loaded 400 ms
  // ago and counts at once.
  runInAction(() => current.set(2))
  expect([takes(), gate.isOpenFor({ answerId: 3 })]).toEqual([true, false])
  vi.advanceTimersByTime(400)
  runInAction(() => current.set(3))
  expect([takes(), gate.isOpenFor({ answerId: 3 })]).toEqual([true, true])
  // it glides into view
  for (const part of [0.4, 0.6, 1]) {
    // 0.4 is not in view yet. Time runs from the 0.6 on, and the 1 does not renew it, so 400 ms
    // are over after the last step.
    gate.setView(3, part)
    vi.advanceTimersByTime(200)
  }
  expect(takes()).toBe(true)
  // less than half of it is, but the button that scores it
  const button = { act: 'whole', answerId: 2, view: 'button' } as const
  runInAction(() => current.set(2))
  gate.setView(2, 0.4)
  gate.setView('button', 1)
  vi.advanceTimersByTime(400)
  // `isOpen` looks at the view of answer 2, the button at its own, and "提交" at none.
  expect([gate.isOpen, gate.takesScore(button), gate.takesSubmit]).toEqual([false, true, true])
  // seen, and then scrolled away
  runInAction(() => current.set(3))
  gate.setView(3, 0.4)
  expect(takes()).toBe(true)
  gate.setView(3, 0.1)
  expect([takes(), gate.takesSubmit]).toEqual([false, false])
  // The refused score held "提交" back for 1000 ms. That passes, while a score stays shut until the
  // answer is scrolled back.
  vi.advanceTimersByTime(1000)
  expect([gate.isOpen, gate.takesSubmit]).toEqual([false, true])
})

test('in a list that scrolls, a steady hand scores each student, however long the finger rests', () => {
  class Button {
    /**
     * Each touch gets a new one as its target, so the gate sees another button at the same spot.
     */
    closest = () => this
  }
  vi.stubGlobal('Element', Button)
  const student = observable.box(0)
  const gate = new MarkingGate({
    isReady: () => true,
    answer: () => 'list',
    item: () => student.get(),
  })
  gate.endWith(life.signal)
  /** Each finger stays for 160 ms, and then the next student's icon slides under it. */
  const scored = (...times: number[]) => {
    vi.advanceTimersByTime(5000)
    const start = performance.now()
    return times.filter((at) => {
      vi.advanceTimersByTime(start + at + 160 - performance.now())
      const touch = { pointerId: ++fingers, timeStamp: start + at, target: new Button() }
      vi.stubGlobal('event', { ...touch, clientX: 0, clientY: 0 })
      const before = student.get()
      gate.tap(() => runInAction(() => student.set(before + 1)), { act: 'whole' })
      return student.get() > before
    })
  }
  // The 400 ms run from when the finger came, not from its handling 160 ms later: 450 counts, 390
  // does not. A refused tap at 150 leaves this limit where it is, so 500 still counts.
  expect(scored(0, 450, 900, 1350)).toEqual([0, 450, 900, 1350])
  expect(scored(0, 390)).toEqual([0])
  // the finger has trembled
  expect(scored(0, 150, 500, 1000)).toEqual([0, 500, 1000])
})
