import { expect, test } from 'vitest'
import { MarkingUINotify } from './marking_ui_notify'

function open(flag: string | undefined) {
  const notify = new MarkingUINotify()
  notify.updateDataSource({ flag })
  return notify
}

test('an answer is excellent or a typical mistake, not both', () => {
  const notify = open('TYPICAL_MISTAKE')
  const flags = () => [notify.isToolSelected('right'), notify.isToolSelected('wrong')]
  expect(flags()).toEqual([false, true])
  expect(notify.tapTool('right')).toBe(true)
  expect(flags()).toEqual([true, false])
  expect(notify.tapTool('right')).toBe(false)
  expect(flags()).toEqual([false, false])
})

test('an answer that takes no flag has no tools for it', () => {
  const tools = open(undefined).boardControllerButtons
  expect(tools.filter(({ show }) => show).map(({ name }) => name)).toEqual(['pen', 'eraser'])
})
