import { expect } from '@playwright/test'
import { execFileSync } from 'node:child_process'
import type { Bench } from '../bench/bench'
import { openOverview } from '../pages/homework_list'
import { HomeworkScreen } from '../pages/homework_screen'
import type { Rig } from '../rig'

/** Of each class. Two of them make 300. */
const answers = 150
const step = 50

export const bench: Bench = {
  // The browser keeps decoded pictures in a cache of its own, whether the app lets go of them or not,
  // up to a ceiling or until memory runs short. So the limit is on what remains then.
  // Bitmaps on canvases would bypass that cache, but a photo made small loses thin strokes there.
  'pictures of 300 answers': async (rig) => {
    const { app, devtools, page } = rig
    const screen = new HomeworkScreen(app)
    const sizes: number[] = []
    await app.startAt('练习批改')
    for (const className of [undefined, '初二(4)班']) {
      await openOverview(app, '周末巩固练习')
      if (className) {
        await app.button('初二(3)班').click()
        await app.screen.getByRole('menuitemradio', { name: className }).click()
      }
      await app.button('立即批改').click()
      for (let marked = 1; marked <= answers; marked++) {
        await markOne(screen, marked)
        if (marked % step === 0) sizes.push(await megabytes(rig))
      }
      if (className) break
      await (await app.inside()).evaluate(({ QorRouter }) => QorRouter.popToPage('/TabPage'))
    }
    await devtools.send('Memory.simulatePressureNotification', { level: 'critical' })
    await page.waitForTimeout(1500)
    const [limit, left] = [sizes[0] ?? 0, await megabytes(rig)]
    return [
      { text: `the page's process after every ${step}: ${sizes.join(', ')} MB` },
      { text: `when memory runs short: ${left} MB (limit ${limit})`, isOverLimit: left > limit },
    ]
  },
}

/** A score submits itself. Two keys take turns, since the one that has submitted rests. */
async function markOne(screen: HomeworkScreen, number: number): Promise<void> {
  const nextQuestion = screen.sheet.getByRole('button', { name: '下一题' })
  await screen.showsAnswer(/题/)
  const title = await screen.title.textContent()
  await screen.give(number % 2 === 0 ? '全对' : '全错')
  await expect(async () => {
    if (await nextQuestion.isVisible()) await nextQuestion.click({ timeout: 1000 })
    expect(await screen.title.textContent()).not.toBe(title)
  }).toPass({ intervals: [20], timeout: 15_000 })
}

/** What the largest of the browser's page processes has in memory. */
async function megabytes({ page }: Rig): Promise<number> {
  const browser = await page.context().browser()?.newBrowserCDPSession()
  if (!browser) throw new Error('The page has no browser.')
  const { processInfo } = await browser.send('SystemInfo.getProcessInfo')
  await browser.detach()
  const ids = processInfo.filter(({ type }) => type === 'renderer').map(({ id }) => id)
  const sizes = execFileSync('ps', ['-o', 'rss=', '-p', ids.join()], { encoding: 'utf8' })
  return Math.round(Math.max(...sizes.trim().split(/\s+/).map(Number)) / 1024)
}
