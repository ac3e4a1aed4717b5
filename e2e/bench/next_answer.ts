import type { Page } from '@playwright/test'
import { appFrame } from '../rig'

/** While the teacher reads an answer, the next one is fetched. */
const readingTime = 1500

interface Work {
  /** All that comes before the tap that is timed. */
  mark: () => Promise<unknown>
  submit: () => Promise<unknown>
}

/** For each answer, the time from the tap that submits to the frame with another picture on the board. */
export async function timesToNextAnswer(page: Page, answers: number, { mark, submit }: Work) {
  const times: number[] = []
  while (times.length < answers) {
    await mark()
    await page.waitForTimeout(readingTime)
    const watch = await appFrame(page).evaluateHandle(watchBoard)
    await submit()
    times.push(await watch.evaluate(({ time }) => time))
  }
  return times
}

/** Runs in the page. */
function watchBoard() {
  const picture = '.zv-white-board__view img'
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
