/*
 * Measures script time, delay to the frame, frame gaps and memory of two drawing boards in a real
 * browser. Each row of `bench` opens its page through `onBoard`, hands a new `BoardBench` to one
 * measurement and returns the figures collected there. The measurements drive the page with
 * touches over the devtools connection and repeat through `median`, which drops the first round.
 * Pen mode and the open answer are state of the page, so each measurement sets what it needs
 * before it sends touches.
 */
import { readFileSync } from 'node:fs'
import type { NoteWindow } from '../../sandbox/board/note_page'
import type { BenchWindow } from '../../sandbox/board/trial_page'
import { BoardScreen } from '../ask/board_screen'
import { type Bench, type Figure, ms, quantile } from '../bench/bench'
import { gapsWhile } from '../bench/frame_gaps'
import { type Place, sendTouch, type TouchType } from '../pages/touch'
import type { Rig } from '../rig'

declare const window: Window & BenchWindow & NoteWindow

/**
 * Five of the six count, since `median` drops the first.
 */
const rounds = 6
/** Chance alone, the time to the next frame, makes a stroke up to 17 ms slower. */
const firstStrokes = 31
/**
 * The growths are ratios, the other two are milliseconds.
 */
const limits = { scriptGrowth: 1.2, frame: 20, memoryGrowth: 1.1, firstStroke: 25 }

const pages = { 'answer board': 'index.html', 'note board': 'note.html' }

/** How both boards keep up with the pen and the hand. */
export const bench: Bench = {
  ...rowsOf('answer board'),
  ...rowsOf('note board'),
  'note board, eraser': onBoard('note board', (board) => board.eraser()),
  'note board, while the screen is recorded': async (rig) => {
    // Counts the time that the thread really works, so that waiting between touches does not enter
    // `ScriptDuration`.
    await rig.devtools.send('Performance.enable', { timeDomain: 'threadTicks' })
    const screen = await BoardScreen.start(rig.app, '录制试题讲解')
    const board = new BoardBench(rig)
    // Has to be taken before the recording starts, as it is the base of the growth below.
    const before = await board.pen('before')
    await screen.startRecording()
    // without a graphics chip the browser's compositor films, and it sets the pace of the frames
    const recording = await board.pen('recording', Infinity)
    // With 50 ms before and 58 ms while recording the growth is 1.16, which is within 1.2.
    board.reportGrowth(recording / before, limits.scriptGrowth)
    return board.figures
  },
}

function rowsOf(name: keyof typeof pages): Bench {
  return {
    [`${name}, script time of the pen`]: onBoard(name, (board) => board.scriptTimes()),
    [`${name}, first stroke`]: onBoard(name, (board) => board.firstStroke()),
    [`${name}, frames`]: onBoard(name, (board) => board.frameTimes()),
    [`${name}, pen up, undo and load`]: onBoard(name, (board) => board.commands()),
    [`${name}, memory`]: onBoard(name, (board) => board.memory()),
  }
}

/**
 * Nothing runs until the returned function gets its rig. Each row loads the page anew and has
 * figures of its own, so no row inherits strokes or results from another.
 */
function onBoard(
  name: keyof typeof pages,
  measure: (board: BoardBench) => Promise<void>,
): Bench[string] {
  return async (rig) => {
    await rig.devtools.send('Performance.enable', { timeDomain: 'threadTicks' })
    await rig.page.goto(`${rig.address}/board/${pages[name]}`)
    const board = new BoardBench(rig)
    await measure(board)
    return board.figures
  }
}

/**
 * Collects its figures in the order in which they are reported. A measurement may add several, and
 * one over its limit does not stop those after it.
 */
class BoardBench {
  readonly figures: Figure[] = []
  private readonly rig: Rig

  constructor(rig: Rig) {
    this.rig = rig
  }

  async scriptTimes(): Promise<void> {
    const times: number[] = []
    for (const answer of ['two pages', '1000 strokes', '5000 strokes']) {
      await this.open(answer)
      await this.setPen(true)
      times.push(await median(() => this.scriptTimeOf(() => this.draw(1000))))
      this.report(`1,000 pen samples, ${answer}: ${ms(times.at(-1) ?? NaN)} of script`)
    }
    // The shortest answer is the base for the others: 40, 44 and 52 ms give growths of 1.10 and
    // 1.30, and the second is over the limit of 1.2.
    const [none = 1, ...more] = times
    for (const time of more) this.reportGrowth(time / none, limits.scriptGrowth)
  }

  /** From the first movement of the pen on a fresh page to the end of the frame that shows it. */
  async firstStroke(): Promise<void> {
    const later: number[] = []
    const first = await median(async () => {
      // Only a reloaded page can have a first stroke again. `bench` appears when the page's script
      // has run, so nothing may be called on it earlier.
      await this.rig.page.reload()
      await this.rig.page.waitForFunction(() => 'bench' in window)
      await this.open('two pages')
      await this.setPen(true)
      await this.rig.page.waitForTimeout(1000)
      // Two strokes give one first and one later delay a round. `median` drops the first round
      // from the first strokes, while `later` keeps its value from every round.
      const [one = NaN, ...others] = await this.strokeDelays(2)
      later.push(...others)
      return one
    }, firstStrokes)
    this.report(
      `first stroke: ${ms(first)} (limit ${limits.firstStroke}), later ones ${ms(quantile(later))}`,
      !(first <= limits.firstStroke),
    )
  }

  async frameTimes(): Promise<void> {
    await this.open('1000 strokes')
    await this.setPen(true)
    await this.frames('drawing', () => this.draw(400))
    // With the pen off the same kind of touches move and zoom the page instead of drawing.
    await this.setPen(false)
    await this.frames('panning', () => this.pan())
    await this.frames('zooming', () => this.zoom())
  }

  /**
   * Returns the script time alone, for the caller to compare. Without a `frameLimit` the default
   * of `frames` applies.
   */
  async pen(when: string, frameLimit?: number): Promise<number> {
    const time = await median(() => this.scriptTimeOf(() => this.draw(1000)))
    this.report(`${when}, 1,000 pen samples: ${ms(time)} of script`)
    await this.frames(`${when}, drawing`, () => this.draw(400), frameLimit)
    return time
  }

  async commands(): Promise<void> {
    for (const answer of ['1000 strokes', '5000 strokes']) {
      // The last round leaves the answer open for the pen and undo measurements below.
      const load = await median(() => this.open(answer))
      await this.setPen(true)
      const penUp = await median(async () => {
        // The listener has to be in place before `draw(20)`, which lifts the pen itself after its
        // twentieth sample.
        const lifted = await this.timeToFrameAfter('pointerup')
        await this.draw(20)
        return lifted()
      })
      // The six rounds above have drawn six strokes, one for each undo here.
      const undo = await median(() =>
        this.rig.page.evaluate(async () => {
          const start = performance.now()
          window.bench.undo()
          // The callback of a frame runs before the frame is painted, and the timeout set in it
          // runs afterwards. The time therefore includes the painting.
          await new Promise((shown) => requestAnimationFrame(() => setTimeout(shown)))
          return performance.now() - start
        }),
      )
      this.report(`${answer}: pen up ${ms(penUp)}, undo ${ms(undo)}, load ${ms(load)}`)
    }
  }

  /** To and fro over all of the view, until the frame without the strokes that it has met. */
  async eraser(): Promise<void> {
    const { page } = this.rig
    const count = () => page.evaluate(() => window.note.getTracesData().length)
    const time = await median(async () => {
      // Opened again in each round, because the sweep before has removed strokes.
      await this.open('1000 strokes')
      await page.getByRole('button', { name: 'eraser' }).click()
      await this.touch('touchStart', { x: 640, y: 60 })
      for (let step = 0; step < 400; step++) {
        // Swings between x 40 and x 1240 while y goes down from 60 to about 778. The moves are not
        // awaited, so that four of them go out before each pause.
        void this.touch('touchMove', { x: 640 + 600 * Math.sin(step / 8), y: 60 + 1.8 * step })
        if (step % 4 === 3) await page.waitForTimeout(14)
      }
      const lifted = await this.timeToFrameAfter('pointerup')
      await this.touch('touchEnd')
      return lifted()
    })
    // The count is that of the last round, the time that of all rounds but the first.
    this.report(`a sweep that takes ${1000 - (await count())} of 1,000 strokes: ${ms(time)}`)
  }

  async memory(): Promise<void> {
    await this.setPen(false)
    // the canvas of the strokes takes its memory with the first of them
    await this.open('earlier strokes')
    const before = await this.memoryOfFivePages()
    for (let change = 0; change < 50; change++) {
      // Fifty changes alternate between two answers. Both readings then open the same five pages,
      // so a difference comes from what the changes left behind.
      await this.open(change % 2 === 0 ? 'two pages' : 'earlier strokes')
    }
    const after = await this.memoryOfFivePages()
    this.report(`memory with five pages: ${before} MB, after 50 changes ${after} MB`)
    this.reportGrowth(after / before, limits.memoryGrowth)
  }

  /** All pages have been looked at, and the first is on the screen. */
  private async memoryOfFivePages(): Promise<number> {
    await this.open('five pages')
    for (let step = 0; step < 30; step++) {
      // Thirty steps of 300 make 9000, which the single call after the loop takes back.
      await this.rig.page.evaluate(() => window.bench.viewer().panBy(0, -300))
      await this.rig.page.waitForTimeout(30)
    }
    await this.rig.page.evaluate(() => window.bench.viewer().panBy(0, 9000))
    await this.rig.page.waitForTimeout(1000)
    return this.residentMemory()
  }

  /** Shows an answer of the trial page and returns how long that took. */
  private open(answer: string): Promise<number> {
    // The function runs in the page and can't see the variables of this process, so the name
    // travels as an argument.
    return this.rig.page.evaluate(async (name) => {
      const start = performance.now()
      await window.bench.show(name)
      await new Promise((shown) => requestAnimationFrame(() => setTimeout(shown)))
      return performance.now() - start
    }, answer)
  }

  private setPen(isDrawing: boolean): Promise<void> {
    return this.rig.page.evaluate((on) => window.bench.setPen(on), isDrawing)
  }

  /** Loops across the page in strokes of 100 samples, four samples to a frame as a stylus sends them. */
  private async draw(samples: number): Promise<void> {
    // `draw(1000)` makes ten strokes and `draw(20)` one short one. Start and end are awaited, the
    // moves between are not: waiting for each would spread the four samples of a frame.
    for (let sample = 0; sample < samples; sample++) {
      const turn = sample / 9
      const point = {
        x: 200 + (sample % 100) * 8 + 30 * Math.cos(turn),
        y: 400 + 120 * Math.sin(turn),
      }
      if (sample % 100 === 0) await this.touch('touchStart', point)
      else void this.touch('touchMove', point)
      if (sample % 4 === 3) await this.rig.page.waitForTimeout(14)
      // The second condition lifts the pen when the count is no multiple of 100, so no touch is
      // left down for the next measurement.
      if (sample % 100 === 99 || sample === samples - 1) await this.touch('touchEnd')
    }
  }

  private async pan(): Promise<void> {
    await this.touch('touchStart', { x: 600, y: 600 })
    for (let step = 0; step < 120; step++) {
      // Starts at y 600, where the finger was put down, and is near 200 at step 47, when the
      // cosine is close to -1.
      void this.touch('touchMove', { x: 600, y: 400 + 200 * Math.cos(step / 15) })
      await this.rig.page.waitForTimeout(14)
    }
    await this.touch('touchEnd')
  }

  private async zoom(): Promise<void> {
    await this.touch('touchStart', { x: 500, y: 400 }, { x: 700, y: 400 })
    for (let step = 0; step < 120; step++) {
      // The spread begins at 100, which matches the fingers at 500 and 700, and grows to 300
      // before it shrinks again.
      const spread = 100 + 100 * (1 - Math.cos(step / 15))
      void this.touch('touchMove', { x: 600 - spread, y: 400 }, { x: 600 + spread, y: 400 })
      await this.rig.page.waitForTimeout(14)
    }
    await this.touch('touchEnd')
  }

  private touch(type: TouchType, ...places: Place[]) {
    return sendTouch(this.rig.devtools, type, ...places)
  }

  /**
   * `ScriptDuration` is a running total in seconds, so the difference counts: from 1.250 to 1.295
   * is 45 ms. Other script that runs during the action is included.
   */
  private async scriptTimeOf(action: () => Promise<unknown>): Promise<number> {
    const before = await this.metric('ScriptDuration')
    await action()
    return ((await this.metric('ScriptDuration')) - before) * 1000
  }

  private async metric(name: string): Promise<number> {
    const { metrics } = await this.rig.devtools.send('Performance.getMetrics')
    return metrics.find((one) => one.name === name)?.value ?? 0
  }

  private async frames(
    name: string,
    action: () => Promise<unknown>,
    limit = limits.frame,
  ): Promise<void> {
    // Each round yields two values: `median` gets the 95th percentile, and the middle gap is kept
    // here. The first of these is dropped below, to match the rounds that `median` counts.
    const middles: number[] = []
    const slow = await median(async () => {
      const gaps = await gapsWhile(this.rig.page, action)
      middles.push(quantile(gaps))
      return quantile(gaps, 0.95)
    })
    this.report(
      `${name}: a frame in ${ms(quantile(middles.slice(1)))}, 95 of 100 within ${ms(slow)}`,
      !(slow <= limit),
    )
  }

  private async strokeDelays(strokes: number): Promise<number[]> {
    const delays: number[] = []
    for (let stroke = 0; stroke < strokes; stroke++) {
      // Asked for anew before each stroke, as the listener hears one event only. It answers for
      // the first movement of the stroke.
      const shown = await this.timeToFrameAfter('pointermove')
      await this.draw(20)
      delays.push(await shown())
      await this.rig.page.waitForTimeout(200)
    }
    return delays
  }

  /** Listens once it has returned, and answers then when it is asked. */
  private async timeToFrameAfter(event: string): Promise<() => Promise<number>> {
    // The promise is wrapped in an object, because `evaluateHandle` waits for a bare promise. It
    // would then return only after the event, and the caller could never go on to cause it.
    const heard = await this.rig.page.evaluateHandle((type) => {
      const time = new Promise<number>((resolve) => {
        const note = ({ timeStamp }: Event) => {
          // `timeStamp` and `performance.now()` share one clock, so the delay also holds the time
          // that the event waited for its handler.
          requestAnimationFrame(() => setTimeout(() => resolve(performance.now() - timeStamp)))
        }
        addEventListener(type, note, { capture: true, once: true })
      })
      return { time }
    }, event)
    return () => heard.evaluate(({ time }) => time)
  }

  /** In megabytes, of the process that has worked most: the page's. */
  private async residentMemory(): Promise<number> {
    // the browser keeps decoded pictures that nobody shows until its memory runs short
    await this.rig.devtools.send('HeapProfiler.collectGarbage')
    await this.rig.devtools.send('Memory.simulatePressureNotification', { level: 'critical' })
    await this.rig.page.waitForTimeout(2000)
    // Process information comes from the browser as a whole, not from the session of a page.
    const browser = await this.rig.page.context().browser()?.newBrowserCDPSession()
    const { processInfo = [] } = (await browser?.send('SystemInfo.getProcessInfo')) ?? {}
    const [process] = processInfo
      .filter(({ type }) => type === 'renderer')
      .toSorted((a, b) => b.cpuTime - a.cpuTime)
    // Read from `/proc`, so this measurement needs Linux and a browser on the same machine.
    const status = readFileSync(`/proc/${process?.id}/status`, 'utf8')
    // `VmRSS` is in kilobytes: 204800 becomes 200. Without that entry the result is NaN, which
    // `reportGrowth` counts as over the limit.
    return Math.round(Number(/VmRSS:\s*(\d+)/.exec(status)?.[1]) / 1024)
  }

  /**
   * The comparison is negated instead of turned round, so that NaN from a failed measurement is
   * over the limit too.
   */
  reportGrowth(times: number, limit: number): void {
    this.report(`grown ${times.toFixed(2)} times (limit ${limit})`, !(times <= limit))
  }

  private report(text: string, isOverLimit = false): void {
    this.figures.push({ text, isOverLimit })
  }
}

/** Of one run, with the first round dropped. */
async function median(measure: () => Promise<number>, times = rounds): Promise<number> {
  const values: number[] = []
  // One round after the other, since they share the page and would disturb each other's times.
  for (let round = 0; round < times; round++) values.push(await measure())
  return quantile(values.slice(1))
}
