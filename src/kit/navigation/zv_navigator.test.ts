/*
 * Exercises the layer stack and its judgement of touches on a navigator made anew for each test.
 * Fake time separates the moment a layer is closed from the moment it is gone, and places each
 * touch a known number of milliseconds after the last touch or the opening of a layer.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { ZVLoading } from '../feedback/zv_loading'
import { screenLife } from '../../testing/screen_life'
import { ZVNavigator, type ZVLayerOptions } from './zv_navigator'

const page = (name: string): ZVLayerOptions => ({
  kind: 'page',
  name,
  transition: 'slide',
  duration: 300,
  build: () => null,
})
const alert: ZVLayerOptions = {
  kind: 'overlay',
  transition: 'fade',
  duration: 150,
  build: () => null,
}

let navigator: ZVNavigator
/**
 * Reads `layers` rather than `live`, so a layer on its way out is still listed.
 */
const names = () => navigator.layers.map((layer) => layer.options.name ?? 'alert')

beforeEach(() => {
  vi.useFakeTimers()
  navigator = new ZVNavigator()
  navigator.push(page('home'))
  vi.runAllTimers()
})

test('a covered screen stays on the stack and shows again as soon as the upper one leaves', async () => {
  const list = navigator.push(page('list'))
  vi.runAllTimers()
  const detail = navigator.push(page('detail'))
  expect(navigator.isCovered(list)).toBe(false)
  vi.runAllTimers()
  expect(navigator.isCovered(list)).toBe(true)
  detail.close('saved')
  // The layer is no longer live, so this second value is dropped and the result stays 'saved'.
  detail.close('again')
  expect(navigator.isCovered(list)).toBe(false)
  expect(names()).toEqual(['home', 'list', 'detail'])
  vi.runAllTimers()
  expect(names()).toEqual(['home', 'list'])
  await expect(detail.result).resolves.toBe('saved')
})

test('when the display turns, a screen on its way in has arrived and one on its way out has gone', () => {
  const list = navigator.push(page('list'))
  navigator.push(alert).close()
  navigator.endMoves()
  expect([names(), list.status]).toEqual([['home', 'list'], 'open'])
  // The timers of both pushes and of the close are still pending; they must find nothing left to
  // change.
  vi.runAllTimers()
  expect(names()).toEqual(['home', 'list'])
})

test('the back key asks the topmost layer and never closes the lowest', () => {
  const list = navigator.push(page('list'))
  const open = navigator.push(alert)
  const release = open.onBack(() => {})
  navigator.back()
  vi.runAllTimers()
  expect(names()).toEqual(['home', 'list', 'alert'])
  release()
  const wait = new AbortController()
  // While this work is under way the back key must not reach the alert; after the abort it must,
  // although the reading begun below is still pending.
  void ZVLoading.during(new Promise(() => {}), wait)
  navigator.back()
  expect(open.isLive).toBe(true)
  void ZVLoading.whileReading(new Promise(() => {}), screenLife())
  wait.abort()
  navigator.back()
  expect(open.isLive).toBe(false)
  expect(list.isLive).toBe(true)
  navigator.back()
  expect(list.isLive).toBe(false)
  navigator.back()
  vi.runAllTimers()
  expect(names()).toEqual(['home'])
})

test('a screen that replaces others leaves nothing between it and the one below', async () => {
  const login = navigator.push(page('login'))
  navigator.push(page('change'))
  navigator.push(alert)
  const home = navigator.layers[0]
  if (!home) throw new Error('no home')
  navigator.replaceAbove(home, page('tabs'))
  expect(navigator.live.map((layer) => layer.options.name)).toEqual(['home', 'tabs'])
  // Replaced layers stay in `layers` for the new page's 300 ms, but they are not live, so going
  // back from 'tabs' lands on 'home'.
  expect(names()).toContain('login')
  // the back key in the middle of the change must not uncover what is being replaced
  navigator.back()
  vi.runAllTimers()
  expect(names()).toEqual(['home'])
  await expect(login.result).resolves.toBeUndefined()
})

// `early` and `late` count from the opening of the alert. At x = 100 the tap repeats the opening
// touch and must wait 1000 ms; at x = 300 it lies 200 away, beyond the width of 30, and 350 ms are
// enough.
test.each([
  ['in the place that has opened it', 100, 900, 1000],
  ['elsewhere', 300, 300, 400],
])('a tap on the shade, %s, closes an alert only when it can be meant', (_, x, early, late) => {
  navigator.touch(100, 100)
  const question = navigator.push(alert)
  vi.advanceTimersByTime(early)
  navigator.touch(x, 100)
  question.tapBeside()
  expect(question.isLive).toBe(true)
  vi.advanceTimersByTime(late - early)
  question.tapBeside()
  expect(question.isLive).toBe(false)
})

test('the second half of a double tap presses nothing in a layer that the first has brought up', () => {
  const tap = (x: number, later: number) => {
    vi.advanceTimersByTime(later)
    navigator.touch(x, 100)
    return navigator.hasMissed
  }
  navigator.push(page('list'))
  expect([tap(100, 0), tap(100, 200)]).toEqual([false, false])
  const question = navigator.push(alert)
  // The first two taps come 200 ms after the alert opened and after the previous tap, both under
  // 350. A missed tap keeps the old target and restarts the wait, so the third passes because 400
  // ms have gone by since the second.
  expect([tap(110, 200), tap(110, 200), tap(110, 400)]).toEqual([true, true, false])
  question.close()
  expect(tap(200, 200)).toBe(false)
  navigator.push(alert)
  expect(tap(200, 400)).toBe(false)
})

test('a busy device, which hears of a tap late, takes the calm one that follows', () => {
  navigator.push(page('list'))
  const question = navigator.push(alert)
  vi.advanceTimersByTime(1000)
  // The finger came down at 700 ms and is heard of at 1000. The next tap at 1200 is thus 500 ms
  // later, not 200, and counts for the list.
  navigator.touch(100, 100, performance.now() - 300)
  question.close()
  vi.advanceTimersByTime(200)
  navigator.touch(100, 100)
  expect(navigator.hasMissed).toBe(false)
})

test('what a reply has just brought takes no tap in the place of the last, and then any', () => {
  const taps = [
    [100, 300],
    [100, 400],
    [300, 100],
  ].map(([x = 0, later]) => {
    navigator.touch(100, 100)
    vi.advanceTimersByTime(900)
    const question = navigator.push(alert)
    vi.advanceTimersByTime(later ?? 0)
    navigator.touch(x, 100)
    // Must be read before the alert closes, since the getter compares the last touch with whatever
    // is uppermost at that moment.
    const { hasMissed } = navigator
    question.close()
    vi.advanceTimersByTime(900)
    return hasMissed
  })
  expect(taps).toEqual([true, false, false])
  // a finger that was down already
  navigator.touch(100, 100)
  // No new touch follows: the last one still belongs to the home page, so its release must not
  // press the alert.
  navigator.push(alert)
  expect(navigator.hasMissed).toBe(true)
})
