import { observable, runInAction } from 'mobx'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { MarkingGate } from './marking_gate'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

/** Taps at moments counted from the one at which results went out; the next answer shows at `shownAt`. */
function counted(shownAt: number, taps: readonly (readonly [number, 'score' | '提交'])[]) {
  const isShown = observable.box(true)
  const show = (value: boolean) => runInAction(() => isShown.set(value))
  const gate = new MarkingGate(() => isShown.get())
  gate.tapSubmit('提交', () => gate.submitted())
  // between the reply and the request for the next answer
  show(false)
  show(true)
  show(false)
  const moments: number[] = []
  setTimeout(() => show(true), shownAt)
  for (const [at, control] of taps) {
    const act = () => moments.push(at)
    setTimeout(() => (control === '提交' ? gate.tapSubmit(control, act) : gate.tap(act)), at)
  }
  vi.runAllTimers()
  return moments
}

test.each([
  ['a score before the answer has been looked at', 50, [[449, 'score']], []],
  ['a score after that', 50, [[451, 'score']], [451]],
  ['a burst, never its tail', 50, [350, 600, 950].map((at) => [at, 'score']), []],
  ['scores after a burst', 50, [300, 701].map((at) => [at, 'score']), [701]],
  ['a tap before the answer was there', 900, [800, 1299, 1700].map((at) => [at, 'score']), [1700]],
  ['the second half of a double tap', 50, [[999, '提交']], []],
  ['a tap on the same button a second later', 50, [[1001, '提交']], [1001]],
  [
    'the same button, after a score',
    50,
    [500, 600].map((at, i) => [at, i ? '提交' : 'score']),
    [500, 600],
  ],
  ['the same button, after a slow answer', 2000, [2399, 2800].map((at) => [at, '提交']), []],
] as const)('%s', (_, shownAt, taps, expected) => {
  expect(counted(shownAt, taps as Parameters<typeof counted>[1])).toEqual(expected)
})

test('a tap that a busy device handles late is judged by when it came', () => {
  const gate = new MarkingGate(() => true)
  gate.submitted()
  vi.advanceTimersByTime(390)
  const event = { timeStamp: performance.now() }
  vi.advanceTimersByTime(20)
  vi.stubGlobal('event', event)
  expect(gate.takesScore()).toBe(false)
  vi.unstubAllGlobals()
  vi.advanceTimersByTime(400)
  expect(gate.takesScore()).toBe(true)
})

test('a finger that came too early, seen late and lifted later, does not count', () => {
  const gate = new MarkingGate(() => true)
  gate.submitted()
  vi.advanceTimersByTime(390)
  const event = { timeStamp: performance.now() }
  vi.advanceTimersByTime(20)
  vi.stubGlobal('event', event)
  gate.touch()
  vi.unstubAllGlobals()
  expect(gate.takesScore()).toBe(false)
})

test('a touch on a button that submits, before there is a score, leaves the keys alone', () => {
  const gate = new MarkingGate(() => true)
  gate.refuse('提交')
  expect([gate.accepts('提交'), gate.takesScore(), gate.accepts('提交')]).toEqual([
    false,
    true,
    true,
  ])
})

test('an answer that comes after a question to the teacher has a moment of its own', () => {
  const isShown = observable.box(true)
  const gate = new MarkingGate(() => isShown.get())
  const nextAnswer = () => {
    for (const one of [false, true]) runInAction(() => isShown.set(one))
    return gate.takesScore()
  }
  gate.submitted()
  vi.advanceTimersByTime(3000)
  expect([gate.isOpen, nextAnswer()]).toEqual([true, false])
  vi.advanceTimersByTime(400)
  // the next item of an answer that is being scored has none
  expect([gate.takesScore(), nextAnswer()]).toEqual([true, true])
})

test('a button that submits rests for its second, whatever else is touched', () => {
  const gate = new MarkingGate(() => true)
  const submitted: string[] = []
  const tap = (control: string) => gate.tapSubmit(control, () => submitted.push(control))
  tap('全对提交')
  vi.advanceTimersByTime(500)
  gate.refuse('提交')
  tap('全对提交')
  gate.takesScore()
  tap('全对提交')
  vi.advanceTimersByTime(600)
  tap('全对提交')
  expect(submitted).toEqual(['全对提交', '全对提交'])
})

test('in a list an answer whose picture never comes does not shut the others out', () => {
  const current = observable.box(1)
  const gate = new MarkingGate(() => gate.hasPicture(current.get()))
  const touchSecond = () => gate.refuseFor(2, () => runInAction(() => current.set(2)))
  gate.submitted()
  gate.setPicture(2, true)
  vi.advanceTimersByTime(300)
  touchSecond()
  expect(current.get()).toBe(1)
  vi.advanceTimersByTime(300)
  touchSecond()
  expect([current.get(), gate.isOpen]).toEqual([2, false])
  vi.advanceTimersByTime(400)
  expect(gate.takesScore()).toBe(true)
})
