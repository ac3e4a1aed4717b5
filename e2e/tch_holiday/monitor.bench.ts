/*
 * Measures the longest frame while a class list of 300 made-up students is sorted, then while it
 * is scrolled. Both runs share one page, so scrolling starts from the list that sorting leaves.
 */
import type { Bench } from '../bench/bench'
import { longestFrame } from '../bench/longest_frame'
import { chooseTabs, openMonitor } from './monitor_pages'

/**
 * All times rise with the index, so reversing the list is enough for a descending order. Index 2
 * starts 1,200 s in and submits 1,802 s in, which fits its `answerTime` of 602.
 */
const students = Array.from({ length: 300 }, (_, at) => ({
  stuUserName: `学生${at + 1}`,
  status: 'SUBMITTED',
  startAnswerDatetime: 1_780_000_000_000 + at * 600_000,
  submitDatetime: 1_780_000_600_000 + at * 601_000,
  answerTime: 600 + at,
}))

export const bench: Bench = {
  'a monitored class of 300 students': async (rig) => {
    const { app, page } = rig
    await page.route(/status\/student\/list/, (route) => {
      const data = route.request().url().includes('_DESC') ? students.toReversed() : students
      return route.fulfill({ json: { code: 'SUCCESS', data } })
    })
    await app.startAt('练习批改')
    await openMonitor(app, '每日三题')
    await chooseTabs(app, '答题')
    const { x = 0, y = 0 } = (await app.text('答题用时').boundingBox()) ?? {}
    await page.waitForTimeout(500)
    const sorting = await longestFrame(rig, 'sorting', 12, async () => {
      await page.mouse.click(x + 20, y + 10)
      await page.waitForTimeout(300)
    })
    // The wheel turns what lies under the pointer, which sorting has left at the column head.
    await page.mouse.move(600, 500)
    return [sorting, await longestFrame(rig, 'scrolling', 50, () => page.mouse.wheel(0, 300))]
  },
}
