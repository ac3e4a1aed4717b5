import { observable, runInAction } from 'mobx'
import { afterEach, expect, test, vi } from 'vitest'
import { MarkingGate } from './marking_gate'

afterEach(() => void vi.useRealTimers())

/** "提交" was tapped, and the next answer shows after so many milliseconds. */
function submit(nextAnswerAfter: number) {
  vi.useFakeTimers()
  const isShown = observable.box(true)
  const show = (value: boolean) => runInAction(() => isShown.set(value))
  const gate = new MarkingGate(
    () => isShown.get(),
    () => false,
  )
  const counts = (control: string) => {
    const act = vi.fn()
    gate.tap(control, act)
    return act.mock.calls.length > 0
  }
  gate.tap('提交', () => {
    gate.submitted()
    show(false)
  })
  // between the reply and the request for the next answer
  show(true)
  show(false)
  vi.advanceTimersByTime(nextAnswerAfter)
  expect([counts('提交'), counts('3')]).toEqual([false, false])
  show(true)
  return counts
}

test.each([
  [70, 1000],
  [2000, 2300],
])('with the next answer after %i ms, the control rests until %i ms', (shown, end) => {
  const counts = submit(shown)
  vi.advanceTimersByTime(end - shown - 1)
  expect(counts('提交')).toBe(false)
  vi.advanceTimersByTime(1)
  expect(counts('提交')).toBe(true)
})

test('another control counts at once, and ends the rest', () => {
  const counts = submit(70)
  expect([counts('3'), counts('提交')]).toEqual([true, true])
})

test.each([
  ['submit', false, 1],
  ['column 3', true, 1],
  ['column 3', false, 2],
])('%s (automatic: %s) was tapped before the picture came', (control, isAutomatic, counted) => {
  vi.useFakeTimers()
  const isShown = observable.box(false)
  const gate = new MarkingGate(
    () => isShown.get(),
    () => isAutomatic,
  )
  const act = vi.fn()
  gate.tap(control, act)
  runInAction(() => isShown.set(true))
  vi.advanceTimersByTime(500)
  gate.tap(control, act)
  vi.advanceTimersByTime(500)
  gate.tap(control, act)
  expect(act).toHaveBeenCalledTimes(counted)
})
