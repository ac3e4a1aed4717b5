import type { Page } from '@playwright/test'
import type { App } from '../pages/app'
import type { MarkingScreen } from '../pages/marking_screen'
import { appFrame, type Rig } from '../rig'
import { type Bench, timesFigure } from './bench'

/** While the teacher reads an answer, the next one is fetched. */
const readingTime = 1500

const answersOfRow = 30

/** How long a teacher waits for the next answer, with pictures that take their time. */
export function nextAnswerRows(enter: (app: App) => Promise<MarkingScreen>): Bench {
  const open = async ({ app, school }: Rig) => {
    await school.delay('GET storage', 200, { every: true })
    return enter(app)
  }
  return {
    'next answer': async (rig) => [await measure(rig, await open(rig), 100)],

    'next answer with a stroke and 100 ms to the server': async (rig) => {
      const screen = await open(rig)
      await rig.school.delay('', 100, { every: true })
      return [await measure(rig, screen, 300, () => screen.draw())]
    },

    'next answer with the processor slowed four times': async (rig) => {
      const screen = await open(rig)
      await rig.devtools.send('Emulation.setCPUThrottlingRate', { rate: 4 })
      return [await measure(rig, screen, 200)]
    },
  }
}

async function measure(
  { page }: Rig,
  screen: MarkingScreen,
  limit: number,
  before = async () => {},
) {
  const times = await timesToNextAnswer(page, answersOfRow, {
    mark: async () => {
      await before()
      await screen.give('全对')
    },
    submit: () => screen.submit(),
  })
  return timesFigure('after "提交"', times, limit)
}

interface Work {
  /** All that comes before the tap that is timed. */
  mark: () => Promise<unknown>
  submit: () => Promise<unknown>
  /** Selects the picture on the board. */
  picture?: string
}

/** For each answer, the time from the tap that submits to the frame with another picture on the board. */
export async function timesToNextAnswer(page: Page, answers: number, work: Work) {
  const { mark, submit, picture = '.zv-white-board__view img' } = work
  const times: number[] = []
  while (times.length < answers) {
    await mark()
    await page.waitForTimeout(readingTime)
    const watch = await appFrame(page).evaluateHandle(watchBoard, picture)
    await submit()
    times.push(await watch.evaluate(({ time }) => time))
  }
  return times
}

/** Runs in the page. */
function watchBoard(picture: string) {
  const before = document.querySelector(picture)
  let tapped = 0
  const note = ({ timeStamp }: Event) => (tapped = timeStamp)
  addEventListener('pointerup', note, { capture: true, once: true })
  const time = new Promise<number>((resolve) => {
    const look = () => {
      const shown = document.querySelector(picture) ?? before
      if (tapped === 0 || shown === before) requestAnimationFrame(look)
      else requestAnimationFrame(() => setTimeout(() => resolve(performance.now() - tapped)))
    }
    look()
  })
  return { time }
}
