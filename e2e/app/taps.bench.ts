/*
 * Times taps on tabs and list rows with the processor slowed, from the finger's release to the end
 * of the first frame that shows something new. Each bench starts at full speed and slows down only
 * then; each tap is timed by a watcher put into the page before it. The times of several rounds
 * become one figure, judged by their `quantile`, with the first time told beside it.
 */
import type { Locator } from '@playwright/test'
import { type Bench, type Figure, ms, quantile } from '../bench/bench'
import type { App } from '../pages/app'
import { jointExam, openMonitor as openExamMonitor } from '../pages/exam_monitor'
import { appFrame, type Rig } from '../rig'
import { openMonitor } from '../tch_holiday/monitor_pages'

const limit = 200
const rounds = 5

/** In milliseconds: the screen arrives and loads, and a button takes a tap again. */
const rest = 1000

export const bench: Bench = {
  'tabs with the processor slowed four times': async (rig) => {
    await startSlowed(rig)
    return timeTabs(rig, '.qor-tab-bar--foot')
  },

  'tabs of the analyses with the processor slowed four times': innerTabs((app) =>
    app.startAt('学情分析'),
  ),

  'tabs of the exam monitor with the processor slowed four times': innerTabs((app) =>
    openExamMonitor(app, jointExam),
  ),

  'tabs of the homework monitor with the processor slowed four times': innerTabs(async (app) => {
    await app.startAt('练习批改')
    await openMonitor(app, '周末巩固练习')
  }),

  'list rows with the processor slowed four times': async (rig) => {
    await startSlowed(rig)
    const figures: Figure[] = []
    for (const [tab, entry] of entries) {
      await rig.app.tab(tab).click()
      const row = rig.app.screen.getByRole('button', { name: entry }).first()
      const times: number[] = []
      while (times.length < rounds) {
        times.push(await timeToFrame(rig, row))
        // Back to the tabs, so that the next round opens the screen anew.
        await (await rig.app.inside()).evaluate(({ QorRouter }) => QorRouter.popToPage('/TabPage'))
      }
      figures.push(figure(`${tab} ${entry.source.replace(/[$^]/g, '')}`, times))
    }
    return figures
  },
}

/**
 * '批阅' may have more text after it, while the names ending in `$` must match whole.
 */
const entries = [
  ['考试阅卷', /^批阅/],
  ['考试阅卷', /^班级列表$/],
  ['练习批改', /^批改$/],
  ['作业批改', /^班级列表$/],
  ['个人中心', /^设置$/],
] as const

function innerTabs(way: (app: App) => Promise<void>): Bench[string] {
  return async (rig) => {
    await startSlowed(rig, way)
    return timeTabs(rig, '.zv-layer:not([inert]) [role=tablist]')
  }
}

async function timeTabs(rig: Rig, bar: string): Promise<Figure[]> {
  await rig.page.waitForTimeout(2 * rest)
  // `all()` doesn't wait for tabs to come, which is why the pause above is needed.
  const tabs = await rig.app.frame.locator(bar).first().getByRole('tab').all()
  // The map keeps the order of the bar, though the rounds tap it backwards.
  const times = new Map<Locator, number[]>(tabs.map((tab) => [tab, []]))
  for (let round = 0; round < rounds; round++) {
    // the first one is open at the start
    for (const tab of tabs.toReversed()) times.get(tab)?.push(await timeToFrame(rig, tab))
  }
  if (tabs.length === 0) throw new Error('The screen has no tabs.')
  return Promise.all([...times].map(async ([tab, own]) => figure(await tab.innerText(), own)))
}

async function startSlowed({ app, devtools }: Rig, way = (one: App) => one.start()): Promise<void> {
  await way(app)
  await devtools.send('Emulation.setCPUThrottlingRate', { rate: 4 })
}

async function timeToFrame({ page }: Rig, target: Locator): Promise<number> {
  await target.waitFor()
  await page.waitForTimeout(rest)
  const watch = await appFrame(page).evaluateHandle(watchScreens)
  await target.tap()
  const time = await watch.evaluate(({ time }) => time)
  await page.waitForTimeout(rest / 2)
  return time
}

/** Runs in the page: from the end of the tap to the end of the first frame with a new screen or tab. */
function watchScreens() {
  const selector = '.zv-layer--page, .tab-page__screen, [role=tab][aria-selected=true]'
  const screens = () => [...document.querySelectorAll(selector)]
  // Compared by element, so a tab counts as new as soon as it is selected in place of another.
  const before = new Set(screens())
  const time = new Promise<number>((resolve, reject) => {
    const look = (tapped: number) => {
      const waited = () => performance.now() - tapped
      // A timeout set in an animation frame runs after that frame's work, so the drawing counts in
      // the time.
      if (screens().some((one) => !before.has(one))) setTimeout(() => resolve(waited()))
      else if (waited() > 10_000) reject(new Error('The tap has opened no screen.'))
      else requestAnimationFrame(() => look(tapped))
    }
    // `timeStamp` and `performance.now()` share a clock, so the handlers of the tap are counted
    // too.
    const begin = ({ timeStamp }: Event) => requestAnimationFrame(() => look(timeStamp))
    addEventListener('pointerup', begin, { capture: true, once: true })
  })
  // Wrapped in an object: a bare promise would be awaited by `evaluateHandle`, and the tap it
  // waits for would never come.
  return { time }
}

/**
 * A time of just 200 passes; NaN counts as over the limit, since it fails the comparison.
 */
function figure(what: string, times: readonly number[]): Figure {
  const usual = quantile(times)
  return {
    text: `${what}: ${ms(usual)} (limit ${limit}), the first time ${ms(times[0] ?? NaN)}`,
    isOverLimit: !(usual <= limit),
  }
}
