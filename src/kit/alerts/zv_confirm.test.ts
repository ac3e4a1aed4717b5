/*
 * Plays the user against `ZVConfirm`: reads the question on top through `shown`, presses a button
 * or aborts the signal, and checks the answer.
 */
import { expect, test } from 'vitest'
import { ZVConfirm } from './zv_confirm'

test.for([
  ['right', true],
  ['left', false],
] as const)('the %s button answers %s and closes the alert', async ([button, agrees]) => {
  // Not awaited yet: the question is shown before the first `await` inside.
  const answer = ZVConfirm.ask({ message: '确定删除?' })
  expect(ZVConfirm.shown).toMatchObject({ message: '确定删除?', left: '取消', right: '确定' })
  ZVConfirm.shown?.press(button)
  expect(await answer).toBe(agrees)
  expect(ZVConfirm.shown).toBeUndefined()
})

test('a question goes away with its screen, and a closed screen asks nothing', async () => {
  const screen = new AbortController()
  const question = { message: '继续?', left: '返回', signal: screen.signal }
  const answer = ZVConfirm.choose(question)
  screen.abort()
  expect(await answer).toBeUndefined()
  // With the signal already aborted, `choose` returns undefined before showing a dialog, which
  // `ask` turns into false.
  const late = ZVConfirm.ask(question)
  expect(ZVConfirm.shown).toBeUndefined()
  expect(await late).toBe(false)
})
