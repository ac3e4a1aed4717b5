/*
 * Measures whether marking keeps up with a steady hand. It adds the shared rows about the next
 * answer to one of its own, in which a slowed page gets twenty taps at a fixed pace and the
 * successful saves are counted afterwards.
 */
import type { Bench } from '../bench/bench'
import { nextAnswerRows } from '../bench/next_answer'
import { MarkingScreen } from '../pages/marking_screen'
import type { Rig } from '../rig'

const exam = '期中联考'
const answers = 20
/** In milliseconds, from one score to the next. */
const pace = 700

export const bench: Bench = {
  ...nextAnswerRows((app) => MarkingScreen.open(app, '批阅', exam)),

  'a score every 700 ms with the processor slowed four times': async (rig) => {
    const { app, devtools, school } = rig
    const screen = await MarkingScreen.open(app, '批阅', exam)
    await app.button('设置').click()
    await screen.sheet.getByRole('switch', { name: '自动提交' }).check()
    await screen.confirmSettings()
    // The processor is slowed after the settings are done, so the preparation does not suffer.
    await devtools.send('Emulation.setCPUThrottlingRate', { rate: 4 })
    await tapSteadily(rig, screen)
    const requests = await school.requests('batch_save_marking_exception_info')
    const saved = requests.filter(({ code }) => code === 'SUCCESS').length
    // One lost answer is enough to be over the limit.
    return [{ text: `${saved} of ${answers} answers are saved`, isOverLimit: saved < answers }]
  },
}

/** Never waits for the screen. */
async function tapSteadily({ page }: Rig, screen: MarkingScreen): Promise<void> {
  const box = await screen.columns.getByRole('button', { name: '3', exact: true }).boundingBox()
  if (!box) throw new Error('no column')
  const taps: Promise<void>[] = []
  const start = performance.now()
  while (taps.length < answers) {
    // The time is reckoned from the start and not from the last tap: the third tap is due at 1400
    // ms, and a late one does not push back the rest.
    await page.waitForTimeout(start + taps.length * pace - performance.now())
    // The tap is not awaited here, as a slow page would otherwise set the pace.
    taps.push(page.touchscreen.tap(box.x + box.width / 2, box.y + box.height / 2))
  }
  await Promise.all(taps)
  // Gives the last save one more beat to reach the server before the requests are counted.
  await page.waitForTimeout(pace)
}
