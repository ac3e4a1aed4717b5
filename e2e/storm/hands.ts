import type { Locator } from '@playwright/test'
import type { Teacher } from './teacher'
import type { Box } from './witness'

/** Finds a key or a column by what stands on it. */
type Controls = (name: string) => Locator
/** Where to choose one of the answer's items, if it has several. */
type Items = (at: number) => Locator

/** Types the scores, mostly after what stood there is cleared. */
export async function typeScores(teacher: Teacher, key: Controls, items?: Items): Promise<void> {
  const boxes = await open(teacher, items)
  const isScored = boxes.some(({ score }) => score)
  if (isScored && !teacher.slips(0.2)) await teacher.tap(key('清空'))
  await teacher.give(boxes.flatMap((box) => Array.from(String(teacher.deserved(box)), key)))
}

/** Taps the scores' columns, and now and then thinks better of the last. */
export async function tapColumns(teacher: Teacher, column: Controls, items?: Items): Promise<void> {
  const boxes = await open(teacher, items)
  const taps = boxes.map((box) => teacher.deserved(box))
  if (teacher.slips(0.1)) taps.push(Math.floor(teacher.chance.between(0, 4)))
  await teacher.give(taps.map((score) => column(String(score))))
}

/** All that is to be scored in one go, or else the first that is missing or wrong. */
async function open(teacher: Teacher, items?: Items): Promise<readonly Box[]> {
  const { boxes } = teacher.view
  if (!items || boxes.every(({ score }) => !score)) return boxes
  const at = boxes.findIndex((box) => !teacher.agreesWith(box))
  await teacher.tap(items(at))
  return boxes.slice(at, at + 1)
}
