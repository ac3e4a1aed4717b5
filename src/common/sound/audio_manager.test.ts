/*
 * Plays sounds through an `AudioManager` on fake timers and fake audio elements, and checks the
 * address and the seconds left that it shows. `play` is not awaited, because it completes only
 * when the sound is over. Each test lets the fake sound arrive, end or fail in between.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { FakeAudio } from '../../testing/fake_audio'
import { screenLife } from '../../testing/screen_life'
import { settle } from '../../testing/settle'
import { toasts } from '../../testing/toasts'
import { AudioManager } from './audio_manager'

const [first, second] = ['https://files.test/1.mp3', 'https://files.test/2.mp3']

let manager: AudioManager
beforeEach(() => {
  vi.useFakeTimers()
  FakeAudio.install()
  manager = new AudioManager()
  manager.open(screenLife().signal)
})

test('the countdown starts with the sound, and stops at 0', async () => {
  void manager.play(first, 3)
  await settle(2500)
  // The given 3 wins over the sound's own 9: a length is learned only when `duration` is below 1.
  FakeAudio.of(first).arrive(9)
  const shown = []
  for (const wait of [0, 1000, 1000, 1000, 1000]) {
    await settle(wait)
    shown.push(manager.remaining)
  }
  expect([shown, manager.currentUrl]).toEqual([[3, 2, 1, 0, 0], first])
})

test('a slow sound that arrives after a newer one is neither heard nor measured', async () => {
  const learned: number[] = []
  void manager.play(first, 0, (seconds) => learned.push(seconds))
  await settle()
  const slow = FakeAudio.of(first)
  void manager.play(second, 0, (seconds) => learned.push(seconds))
  await settle()
  FakeAudio.of(second).arrive(20.6)
  await settle()
  // The second `play` aborted the first one's signal, so 99 is not learned. 20.6 was floored to
  // 20, and one second leaves 19.
  slow.arrive(99)
  await settle(1000)
  expect([slow.paused, FakeAudio.of(second).paused]).toEqual([true, false])
  expect([learned, manager.currentUrl, manager.remaining]).toEqual([[20], second, 19])
})

test('a sound that can not be loaded says so, and can be tried again', async () => {
  // The second round gets past the early return for the same address because the failure cleared
  // `currentUrl`.
  for (const _ of [1, 2]) {
    void manager.play(first, 8)
    await settle()
    FakeAudio.of(first).dispatchEvent(new Event('error'))
    await settle()
    expect([manager.currentUrl, toasts()]).toEqual([undefined, ['音频加载失败']])
  }
})

test.each(['ended', 'error'])('after "%s" nothing shows as playing', async (event) => {
  void manager.play(first, 8)
  await settle()
  FakeAudio.of(first).arrive(8)
  await settle(2000)
  FakeAudio.of(first).dispatchEvent(new Event(event))
  await settle()
  expect([manager.currentUrl, manager.remaining, vi.getTimerCount()]).toEqual([undefined, 0, 0])
})
