/*
 * Drives the static router against the app's shared navigator and reads the names of the live
 * layers after each step. Because closed layers leave `live` at once, the stack can be compared
 * without letting the fake timers run.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { zvNavigator } from './zv_navigator'
import { QorRouter } from './qor_router'

const stack = () => zvNavigator.live.map((layer) => layer.options.name)

vi.useFakeTimers()

beforeEach(() => {
  // Closing a layer directly bypasses the check that spares the lowest, so the shared stack is
  // emptied before a fresh home page goes in.
  for (const layer of zvNavigator.live) layer.close()
  void QorRouter.jumpToPageWithNavigator('/MyHomePage')
})

test('a replacement takes the place of the top screen, but never of the lowest', () => {
  // With one live layer `live.at(-2)` is undefined, so this call pushes; the next finds the home
  // page there and replaces what lies above it.
  void QorRouter.jumpToPageWithNavigator('/TabPage', { replacement: true })
  expect(stack()).toEqual(['/MyHomePage', '/TabPage'])
  void QorRouter.jumpToPageWithNavigator('/MyAnswerPage', { replacement: true })
  expect(stack()).toEqual(['/MyHomePage', '/MyAnswerPage'])
})

test('going back to a screen closes all above it, and stops at the home page', async () => {
  void QorRouter.jumpToPageWithNavigator('/TabPage')
  const answered = QorRouter.jumpToPageWithNavigator('/MyAnswerPage')
  void QorRouter.fadeJump(() => null)
  QorRouter.popToPage('/TabPage')
  expect(stack()).toEqual(['/MyHomePage', '/TabPage'])
  await expect(answered).resolves.toBeUndefined()
  // No live layer has this name, so the home page becomes the target; `pop` then finds a single
  // layer and does nothing.
  QorRouter.popToPage('/SamplePage')
  QorRouter.pop()
  expect(stack()).toEqual(['/MyHomePage'])
})

test('a screen is opened only with the arguments that it declares', () => {
  const build = vi.spyOn(QorRouter, 'buildPage')
  void QorRouter.jumpToPageWithNavigator('/VideoexplainListPage', { arguments: '视频' })
  void zvNavigator.top?.options.build()
  expect(build).toHaveBeenCalledWith('/VideoexplainListPage', '视频')
  // @ts-expect-error no such screen
  void QorRouter.jumpToPageWithNavigator('/Nowhere')
  // @ts-expect-error missing
  void QorRouter.jumpToPageWithNavigator('/VideoexplainListPage')
  // @ts-expect-error of another kind
  void QorRouter.jumpToPageWithNavigator('/VideoexplainListPage', { arguments: 42 })
  // @ts-expect-error it takes none
  void QorRouter.jumpToPageWithNavigator('/TabPage', { arguments: 42 })
})
