/*
 * Runs a frame loop in the page while an action goes on, then stops it and returns the gaps. The
 * two evaluate calls share the loop through window, so calls must not overlap on one page.
 */
import type { Page } from '@playwright/test'

declare const window: Window & { frame: number; frameTimes: number[] }

/** The time between each frame of the page and the next. */
export async function gapsWhile(page: Page, action: () => Promise<unknown>): Promise<number[]> {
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
    cancelAnimationFrame(window.frame)
    const times = window.frameTimes
    return times.slice(1).map((time, index) => time - (times[index] ?? 0))
  })
}
