/*
 * Drives click marks through a real controller that holds one image, and checks the marks kept,
 * the toasts shown and the scores reported, that of the scoring item first and then the total. The
 * tests run on fake timers, and what is still pending is run out after each one, so that it does
 * not carry over into the next.
 */
import { runInAction } from 'mobx'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { testImage } from '../testing/board_test_image'
import { toasts } from '../testing/toasts'
import type { ZVBoardImageClickType } from './zv_board_click_trace'
import { ZVBoardController } from './zv_board_controller'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.runAllTimers())

function boardWith(clickType: ZVBoardImageClickType, questionScore: string) {
  const board = new ZVBoardController()
  const image = testImage()
  runInAction(() => Object.assign(board, { images: [image], clickType, questionScore }))
  const report = vi.fn()
  board.clickChangeCallback = report
  const place = (text: string, sub = 0) => {
    // These two fields are not observable and need no action, unlike `images` above.
    Object.assign(board, { clickText: text, sub })
    board.clickMarks.place(image, { x: 500, y: 400 })
    // The newest mark on the image: after a refused tap that is an earlier one, or undefined.
    return image.clickTraces.at(-1)
  }
  return { board, image, place, report }
}

test('added marks reach the full score and no more', () => {
  const { place, report, image } = boardWith('addition', '5')
  // The third +2 would make 6 of 5 and is refused; 4 + 0.9 + 0.1 then reaches exactly 5.
  for (const text of ['+2', '+2', '+2', '+0.9', '+0.1']) place(text)
  expect(image.clickTraces.map((trace) => trace.text)).toEqual(['+2', '+2', '+0.9', '+0.1'])
  expect(toasts()).toEqual(['所加分值大于本题分值，请重新选择'])
  expect(report).toHaveBeenLastCalledWith(5, 5)
})

test('deductions count from the full score, each for its own scoring item', () => {
  const { board, place, report } = boardWith('subtraction', '5')
  place('-2', 1)
  const mark = place('-1', 0)
  expect(report).toHaveBeenLastCalledWith(4, 2)
  if (!mark) throw new Error('no mark')
  board.clickMarks.handleClickToolEvent(mark, 1)
  expect(mark.text).toBe('-2')
  expect(report).toHaveBeenLastCalledWith(3, 1)
  // Item 0 already has 2 taken off, and 4 more would exceed 5. The 2 of item 1 do not count
  // towards this limit.
  place('-4', 0)
  expect(toasts()).toEqual(['所减分值大于本题分值，请重新选择'])
  board.clickMarks.remove(mark)
  // Item 0 is back at 5, while the total still lacks the 2 of item 1.
  expect(report).toHaveBeenLastCalledWith(5, 3)
})

test('a tap without a chosen value says so', () => {
  const { place, image } = boardWith('addition', '5')
  place('')
  expect(toasts()).toEqual(['请先选择打分分值'])
  expect(image.clickTraces).toHaveLength(0)
})

test('a mark can be lowered to nothing, a deduction stays one', () => {
  const { board, place } = boardWith('addition', '9')
  const lowered = ['+1', '+0.5', '-1', '-0.5', '-2', '+1.5'].map((text) => place(text)?.canLower)
  expect(lowered).toEqual([true, false, false, false, true, true])
  const [mark] = board.clickMarks.all
  if (mark) board.clickMarks.handleClickToolEvent(mark, -1)
  expect(mark?.text).toBe('+0')
})

test('a mark stays on its image, and a slow drag moves it', () => {
  const { image, place } = boardWith('addition', '5')
  const mark = place('+1')
  expect(mark).toMatchObject({ x: 463, y: 400 })
  mark?.moveTo({ x: -20, y: 799 }, image)
  // The centre stops half a box, 37, above the lower edge at 800; further down, the left edge
  // stops a whole box, 74, before 1000.
  expect(mark).toMatchObject({ x: 0, y: 763 })
  mark?.moveTo({ x: 990.6, y: 0 }, image)
  expect(mark).toMatchObject({ x: 926, y: 37 })
})

test('one mark is selected, until another scoring item is marked', () => {
  const { board, place } = boardWith('addition', '5')
  const marks = [place('+1', 0), place('+1', 1)]
  for (const mark of marks) if (mark) board.clickMarks.select(mark)
  expect(marks.map((mark) => mark?.isSelected)).toEqual([false, true])
  board.setQuestionScoreAndSub('5', 1)
  expect(board.clickMarks.selected).toBe(marks[1])
  board.setQuestionScoreAndSub('5', 0)
  expect(board.clickMarks.selected).toBeUndefined()
})
