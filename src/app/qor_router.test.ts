/*
 * Checks how opening, replacing and going back change the stack of live layers. Before a test all
 * layers are closed and the home page is opened, so the expected lists start with it; the calls
 * then change one shared navigator, and `stack` reads the names left.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { zvNavigator } from '../kit/navigation/zv_navigator'
import { QorRouter } from './qor_router'
import { routeNames } from './route_names'

const stack = () => zvNavigator.live.map((layer) => layer.options.name)

vi.useFakeTimers()

beforeEach(() => {
  // Registered again before each test, since one of them deletes a name.
  for (const name of routeNames) QorRouter.pageRouters.set(name, () => null)
  for (const layer of zvNavigator.live) layer.close()
  void QorRouter.jumpToPageWithNavigator('/MyHomePage')
})

test('a replacement takes the place of the top screen, but never of the lowest', () => {
  void QorRouter.jumpToPageWithNavigator('/TabPage', { replacement: true })
  expect(stack()).toEqual(['/MyHomePage', '/TabPage'])
  void QorRouter.jumpToPageWithNavigator('/MyAnswerPage', { replacement: true })
  expect(stack()).toEqual(['/MyHomePage', '/MyAnswerPage'])
})

test('going back to a screen closes all above it, and stops at the home page', async () => {
  void QorRouter.jumpToPageWithNavigator('/TabPage')
  // Kept to show that a screen closed from outside still settles its promise, with undefined.
  const answered = QorRouter.jumpToPageWithNavigator('/MyAnswerPage')
  void QorRouter.fadeJump(() => null)
  QorRouter.popToPage('/TabPage')
  expect(stack()).toEqual(['/MyHomePage', '/TabPage'])
  await expect(answered).resolves.toBeUndefined()
  // No open screen has this name.
  QorRouter.popToPage('/SamplePage')
  QorRouter.pop()
  expect(stack()).toEqual(['/MyHomePage'])
})

test('a screen that does not exist opens nothing', () => {
  QorRouter.pageRouters.delete('/SamplePage')
  expect(() => QorRouter.jumpToPageWithNavigator('/SamplePage')).toThrow('/SamplePage')
  expect(stack()).toEqual(['/MyHomePage'])
})
