/*
 * Checks the answer sheets of one paper: where the questions stand, which crops make up an answer,
 * what a page shows, and what an earlier marking leaves in the storage. All tests share one
 * `SandboxState`, whose storage gets its address before the first test, since every picture
 * address is built from it. No server runs here: the tests call `sheets` directly and read stored
 * files through `storage.find`.
 */
import { expect, test } from 'vitest'
import { MarkingUtils } from '../../src/common/media/marking_utils'
import { SandboxState } from '../school/sandbox_state'
import { firstPaper } from './first_paper'
import { sheetHeight, sheetWidth } from './paper'

const state = new SandboxState(() => {})
state.storage.openAt('http://127.0.0.1:1234')
const { sheets, storage } = state
const students = state.classorgs.flatMap((classorg) => classorg.students)
const [first, second] = students
if (!first || !second) throw new Error('The school has no students.')
const origin = 'http://192.168.1.2:8080'
const question = (seqName: string) => {
  const found = firstPaper.boxes.flat().find((one) => one.seqName === seqName)
  if (!found) throw new Error(`No question ${seqName}`)
  return found
}

test('an answer is the sheet of its student with the box around it', () => {
  const [picture = '', ...others] = sheets.answerImages(origin, first, firstPaper, [question('12')])
  expect(others).toEqual([])
  expect(picture).toMatch(
    `http://192.168.1.2:1234/sheets/literacy/${first.id}/1.jpg?x-oss-process=image/crop,x_`,
  )
  // Questions 14 and 15 stand on one page, so `boxes` merges their frames into a single crop that
  // must be taller than either alone. Question 19 runs over two pages and gives two pictures.
  const group = sheets.answerImages(origin, first, firstPaper, [question('14'), question('15')])
  expect(group).toHaveLength(1)
  const heights = ['14', '15'].map(
    (name) => sheets.boxes(firstPaper, [question(name)])[0]?.h ?? 0,
  ) as [number, number]
  expect(MarkingUtils.extractDimensions(group[0] ?? '').h).toBeGreaterThan(Math.max(...heights))
  expect(sheets.answerImages(origin, first, firstPaper, [question('19')])).toHaveLength(2)
})

test('every question has a place of its own on the paper', () => {
  const boxes = firstPaper.boxes.flatMap((box) => sheets.boxes(firstPaper, box))
  for (const [at, { page, x, y, w, h }] of boxes.entries()) {
    expect(x + w).toBeLessThan(sheetWidth)
    expect(y + h).toBeLessThan(sheetHeight)
    const next = boxes[at + 1]
    // Compares neighbours on the same page only, so the paper must list its boxes from top to
    // bottom.
    if (next?.page === page) expect(next.y).toBeGreaterThan(y + h)
  }
})

test('a sheet shows who wrote it, and each student writes something else', () => {
  const page = (student: typeof first, number: number) =>
    sheets.page(`sheets/literacy/${student.id}/${number}.jpg`)
  // The number is the end of the class id, 31071, followed by the last two digits of the student
  // number, 01.
  expect(page(first, 1)?.student).toEqual({
    name: first.name,
    number: '3107101',
    classorg: '初一(1)班',
  })
  expect(page(first, 3)).not.toEqual(page(second, 3))
  // Asking twice must give the same page: answers follow from student and question, not from
  // chance.
  expect(page(first, 3)).toEqual(page(first, 3))
  expect(page(first, 5)).toBeUndefined()
  for (const question of firstPaper.boxes.flat()) {
    const answers = students.map((student) => sheets.answer(student, question))
    expect(new Set(answers.map(({ lines }) => lines.join())).size).toBeGreaterThan(3)
    const full = question.itemScores
    expect(answers.every(({ scores }) => scores.length === full.length)).toBe(true)
    expect(answers.every(({ scores }) => scores.every((one, at) => one <= (full[at] ?? 0)))).toBe(
      true,
    )
  }
})

test('an earlier marking left its strokes on the pictures of the answer', () => {
  const composition = [question('19')]
  const { markingDataUrl, clickInfo } = sheets.earlierMarking(
    origin,
    first,
    firstPaper,
    composition,
  )
  // The storage keeps paths without the leading slash and without percent escapes.
  const path = decodeURIComponent(new URL(markingDataUrl).pathname.slice(1))
  const file = JSON.parse(storage.find(path)?.bytes.toString() ?? '') as {
    histories: { imageIndex: number; points: [number, number][] }[]
    imageUrls: string[]
    sizes: { w: number; h: number }[]
  }
  expect(file.imageUrls).toEqual(sheets.answerImages(origin, first, firstPaper, composition))
  expect(clickInfo['sections']).toHaveLength(2)
  expect(new Set(file.histories.map(({ imageIndex }) => imageIndex))).toEqual(new Set([0, 1]))
  for (const { imageIndex, points } of file.histories) {
    const { w = 0, h = 0 } = file.sizes[imageIndex] ?? {}
    // Points count from the corner of their own picture, so x = w already lies outside. A missing
    // size becomes 0 by 0, which no point can satisfy.
    expect(points.every(([x, y]) => x >= 0 && x < w && y >= 0 && y < h)).toBe(true)
  }
})
