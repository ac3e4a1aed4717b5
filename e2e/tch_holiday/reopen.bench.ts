/*
 * Measures the longest frame while a table of 300 students is sorted and then scrolled. The
 * students are made up here and put in place of the server's answer before the page is opened, so
 * the table is large from its first load. Sorting is measured before scrolling, and both results
 * are returned together.
 */
import type { Bench } from '../bench/bench'
import { longestFrame } from '../bench/longest_frame'
import { startAtHomeworkReopening } from '../pages/reopen'

/**
 * 113, 71 and 37 share no factor with 300, so each column holds 300 different values in a mixed
 * order: the student numbers begin with an ending of 000, then 113, 226 and 039. Every sort
 * therefore has rows to move.
 */
const stuScores = Array.from({ length: 300 }, (_, at) => ({
  stuUserId: at + 1,
  name: `学生${at + 1}`,
  stuNo: String(20240000 + ((at * 113) % 300)),
  joined: true,
  status: at % 9 === 0 ? 'UN_SUBMIT' : 'SUBMITED',
  submitDatetime: 1_780_000_000_000 + ((at * 71) % 300) * 600_000,
  answerSeconds: 600 + ((at * 37) % 300),
  canRevert: true,
}))

export const bench: Bench = {
  'a class of 300 students': async (rig) => {
    const { app, school, page } = rig
    const data = { allowFillDo: true, stuScores }
    // `refuse` serves here to give a chosen answer, and this one carries the code of success.
    await school.refuse('classstuscore', { code: 'SUCCESS', msg: '', data })
    await startAtHomeworkReopening(app, '每日三题')
    await app.text('刷新中...').last().waitFor({ state: 'hidden' })
    // found beforehand, since the search among so many rows takes a frame itself
    const titles = await Promise.all(
      ['学号', '答题用时', '提交时间'].map((title) => app.text(title).boundingBox()),
    )
    const sorting = await longestFrame(rig, 'sorting', 12, (at) => {
      // Halving `at` clicks each title twice in a row: 0 to 5 give the titles 0, 0, 1, 1, 2, 2.
      const { x = 0, y = 0 } = titles[(at >> 1) % 3] ?? {}
      return page.mouse.click(x + 20, y + 10)
    })
    // The wheel scrolls what lies under the pointer, so the pointer has to leave the titles for
    // the rows.
    await page.mouse.move(600, 500)
    return [sorting, await longestFrame(rig, 'scrolling', 50, () => page.mouse.wheel(0, 300))]
  },
}
