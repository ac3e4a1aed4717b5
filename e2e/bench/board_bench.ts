// `npm run bench`: how the answer board keeps up with the pen and the hand. Each figure is the median
// of one run, with the first round dropped.
import { readFileSync } from 'node:fs'
import type { BoardWindow } from '../../sandbox/board/board_page'
import { startSandbox } from '../../sandbox/start_sandbox'
import { openBrowser, tablet } from '../fixtures'

/**
 * The last two fields carry the frame loop of gapsWhile from one evaluate call to the next.
 */
declare const window: Window & BoardWindow & { frame: number; frameTimes: number[] }

/**
 * The first round is dropped, so five values remain and the median is the third of them.
 */
const rounds = 6
/**
 * Port 0 lets the system choose a free port, so the address has to be read from the sandbox.
 */
const sandbox = await startSandbox({ port: 0, mode: 'built' })
const { context, close } = await openBrowser(tablet, { deviceScaleFactor: 2 })
const page = context.pages()[0] ?? (await context.newPage())
// the loader of this file names functions with it, also those that run in the page
await page.addInitScript('globalThis.__name = (named) => named')
const devtools = await context.newCDPSession(page)
// Counts the time the thread really worked, so waiting between samples does not enter the script
// figures.
await devtools.send('Performance.enable', { timeDomain: 'threadTicks' })
await page.goto(`${sandbox.url}/board/index.html`)

// All of these use the one page, so they must run in turn. The functions are hoisted, but the
// constants they read are not and have to stand above these calls.
await scriptTimes()
await frameTimes()
await commands()
await memory()
await close()
await sandbox.close()

async function scriptTimes(): Promise<void> {
  const times: number[] = []
  for (const answer of ['two pages', '1000 strokes', '5000 strokes']) {
    await open(answer)
    await setPen(true)
    // The rounds draw on top of each other: 1000 samples are 10 strokes, so the answer has gained
    // 60 by the last round.
    times.push(await median(() => scriptTimeOf(() => draw(1000))))
    console.log(`1,000 pen samples, ${answer}: ${ms(times.at(-1))} of script`)
  }
  // The first answer is the base of the comparison: 20, 24 and 30 ms would give 1.20 and 1.50.
  const [none = 1, ...more] = times
  console.log(`  grown ${more.map((time) => (time / none).toFixed(2)).join(' and ')} times`)
}

async function frameTimes(): Promise<void> {
  await open('1000 strokes')
  await setPen(true)
  await frames('drawing', () => draw(400))
  // With the pen off, the same touches move the page instead of drawing on it.
  await setPen(false)
  await frames('panning', pan)
  await frames('zooming', zoom)
}

async function commands(): Promise<void> {
  for (const answer of ['1000 strokes', '5000 strokes']) {
    const load = await median(() => open(answer))
    await setPen(true)
    const penUp = await median(async () => {
      // Must not be awaited before drawing, as it resolves only after the pen is lifted. Its
      // listener is sent to the page ahead of the touches.
      const lifted = timeToFrameAfter('pointerup')
      await draw(20)
      return lifted
    })
    // The rounds above have each added a stroke of 20 samples, so every undo has one of those to
    // take back.
    const undo = await median(() =>
      page.evaluate(async () => {
        const start = performance.now()
        window.board.withdrawLastTrace()
        // The callback runs before its frame is painted; the timeout inside it runs after, so
        // painting is part of the time.
        await new Promise((shown) => requestAnimationFrame(() => setTimeout(shown)))
        return performance.now() - start
      }),
    )
    console.log(`${answer}: pen up ${ms(penUp)}, undo ${ms(undo)}, load ${ms(load)}`)
  }
}

async function memory(): Promise<void> {
  await setPen(false)
  const before = await memoryOfFivePages()
  // Alternates between two answers, 25 times each. A ratio near 1 means that the answers left
  // behind are not kept.
  for (let change = 0; change < 50; change++) {
    await open(change % 2 === 0 ? 'two pages' : 'earlier strokes')
  }
  const after = await memoryOfFivePages()
  const grown = (after / before).toFixed(2)
  console.log(`memory with five pages: ${before} MB, after 50 changes ${after} MB (${grown} times)`)
}

/** All pages have been looked at, and the first is on the screen. */
async function memoryOfFivePages(): Promise<number> {
  await open('five pages')
  // 30 steps of 300 pixels scroll by up to 9000, with pauses for the pages to be drawn on the way.
  for (let step = 0; step < 30; step++) {
    await page.evaluate(() => window.board.viewer.panBy(0, -300))
    await page.waitForTimeout(30)
  }
  await page.evaluate(() => window.board.initScaleAndTranslate())
  await page.waitForTimeout(1000)
  return residentMemory()
}

/** Shows an answer of the trial page and returns how long that took. */
function open(answer: string): Promise<number> {
  return page.evaluate(async (name) => {
    // The clock runs in the page, so the way to the browser and back is not counted.
    const start = performance.now()
    window.showAnswer(name)
    // This relies on showAnswer having set the state to loading before it returns; otherwise the
    // loop ends at once.
    while (window.board.loadState === 'loading') {
      await new Promise((next) => requestAnimationFrame(next))
    }
    await new Promise((shown) => requestAnimationFrame(() => setTimeout(shown)))
    return performance.now() - start
  }, answer)
}

function setPen(isDrawing: boolean): Promise<void> {
  return page.evaluate((on) => window.board.startDrawing(on), isDrawing)
}

/** Loops across the page in strokes of 100 samples, four samples to a frame as a stylus sends them. */
async function draw(samples: number): Promise<void> {
  // x moves 8 pixels a sample, from 200 to 992 within a stroke, and the circle adds up to 30
  // either way. One loop takes about 57 samples (9 × 2π).
  for (let sample = 0; sample < samples; sample++) {
    const turn = sample / 9
    const point = {
      x: 200 + (sample % 100) * 8 + 30 * Math.cos(turn),
      y: 400 + 120 * Math.sin(turn),
    }
    // Moves are not awaited, so a slow page does not slow the hand. The awaited end lets the page
    // catch up before the next stroke.
    if (sample % 100 === 0) await touch('touchStart', point)
    else void touch('touchMove', point)
    // 14 ms and the cost of the calls come near the 16.7 ms of a frame at 60 Hz.
    if (sample % 4 === 3) await page.waitForTimeout(14)
    // The second condition ends a stroke that is cut short, such as draw(20) at sample 19.
    if (sample % 100 === 99 || sample === samples - 1) await touch('touchEnd')
  }
}

async function pan(): Promise<void> {
  await touch('touchStart', { x: 600, y: 600 })
  for (let step = 0; step < 120; step++) {
    // The cosine starts at 1, so the first move is at y = 600 where the finger went down, without
    // a jump. It then swings between 600 and 200.
    void touch('touchMove', { x: 600, y: 400 + 200 * Math.cos(step / 15) })
    await page.waitForTimeout(14)
  }
  await touch('touchEnd')
}

async function zoom(): Promise<void> {
  await touch('touchStart', { x: 500, y: 400 }, { x: 700, y: 400 })
  for (let step = 0; step < 120; step++) {
    // Starts at 100, which matches the fingers at 500 and 700, and grows to 300, which puts them
    // at 300 and 900.
    const spread = 100 + 100 * (1 - Math.cos(step / 15))
    void touch('touchMove', { x: 600 - spread, y: 400 }, { x: 600 + spread, y: 400 })
    await page.waitForTimeout(14)
  }
  await touch('touchEnd')
}

function touch(
  type: 'touchStart' | 'touchMove' | 'touchEnd',
  ...points: { x: number; y: number }[]
) {
  // The index serves as id, so each finger stays the same one from event to event. An end carries
  // no points, which lifts them all.
  const touchPoints = points.map((point, id) => ({ ...point, id }))
  return devtools.send('Input.dispatchTouchEvent', { type, touchPoints })
}

async function scriptTimeOf(action: () => Promise<unknown>): Promise<number> {
  const before = await metric('ScriptDuration')
  await action()
  // The metric is a running total in seconds: from 1.25 to 1.31 is 60 ms.
  return ((await metric('ScriptDuration')) - before) * 1000
}

async function metric(name: string): Promise<number> {
  const { metrics } = await devtools.send('Performance.getMetrics')
  return metrics.find((one) => one.name === name)?.value ?? 0
}

async function frames(name: string, action: () => Promise<unknown>): Promise<void> {
  const middles: number[] = []
  const slow = await median(async () => {
    const gaps = (await gapsWhile(action)).toSorted((a, b) => a - b)
    // The median of each round is noted on the side, while the value returned is the 95 of 100
    // one. That is why the first round has to be dropped from this list by hand below.
    middles.push(gaps[Math.floor(gaps.length / 2)] ?? NaN)
    return gaps[Math.floor(gaps.length * 0.95)] ?? NaN
  })
  console.log(`${name}: a frame in ${ms(middleOf(middles.slice(1)))}, 95 of 100 within ${ms(slow)}`)
}

/** The time between each frame of the page and the next. */
async function gapsWhile(action: () => Promise<unknown>): Promise<number[]> {
  await page.evaluate(() => {
    const times: number[] = []
    const note = (time: number) => {
      times.push(time)
      window.frame = requestAnimationFrame(note)
    }
    window.frame = requestAnimationFrame(note)
    window.frameTimes = times
  })
  await action()
  return page.evaluate(() => {
    // Each callback stores the id of the next request, so this is the pending one; without the
    // cancel, loops of earlier rounds would go on running.
    cancelAnimationFrame(window.frame)
    const times = window.frameTimes
    // slice(1) shifts the list, so index points at the frame before: 0, 16, 50 gives 16 and 34.
    return times.slice(1).map((time, index) => time - (times[index] ?? 0))
  })
}

function timeToFrameAfter(event: string): Promise<number> {
  return page.evaluate(
    (type) =>
      new Promise<number>((resolve) => {
        const note = () => {
          const start = performance.now()
          requestAnimationFrame(() => setTimeout(() => resolve(performance.now() - start)))
        }
        // Capturing on the window comes before the board's own handlers, so their work is
        // included.
        addEventListener(type, note, { capture: true, once: true })
      }),
    event,
  )
}

/** In megabytes, of the process that has worked most: the page's. */
async function residentMemory(): Promise<number> {
  // the browser keeps decoded pictures that nobody shows until its memory runs short
  await devtools.send('HeapProfiler.collectGarbage')
  await devtools.send('Memory.simulatePressureNotification', { level: 'critical' })
  await page.waitForTimeout(2000)
  // Process information is given only to a session of the whole browser, not to that of a page.
  const browser = await context.browser()?.newBrowserCDPSession()
  const { processInfo = [] } = (await browser?.send('SystemInfo.getProcessInfo')) ?? {}
  const [process] = processInfo
    .filter(({ type }) => type === 'renderer')
    .toSorted((a, b) => b.cpuTime - a.cpuTime)
  // /proc exists on Linux only. VmRSS is in kB, so 524288 reads as 512 MB; without a match the
  // result is NaN.
  const status = readFileSync(`/proc/${process?.id}/status`, 'utf8')
  return Math.round(Number(/VmRSS:\s*(\d+)/.exec(status)?.[1]) / 1024)
}

async function median(measure: () => Promise<number>): Promise<number> {
  const values: number[] = []
  for (let round = 0; round < rounds; round++) values.push(await measure())
  return middleOf(values.slice(1))
}

function middleOf(values: readonly number[]): number {
  // An even count takes the upper of the two middle values, and an empty list gives NaN.
  return values.toSorted((a, b) => a - b)[Math.floor(values.length / 2)] ?? NaN
}

function ms(time: number | undefined): string {
  return `${(time ?? NaN).toFixed(1)} ms`
}
