/*
 * Keeps a frame counter running in the app's frame and empties it after each step, so a long frame
 * is charged to the step that caused it.
 */
import { appFrame, type Rig } from '../rig'
import { type Figure, ms, quantile } from './bench'

const limit = 50

/** The longest frame of the app while it is given so many steps, one after the other. */
export async function longestFrame(
  { page }: Rig,
  what: string,
  steps: number,
  step: (at: number) => Promise<void>,
): Promise<Figure> {
  // The handle refers to the live array in the page, which the loop goes on filling.
  const watch = await appFrame(page).evaluateHandle(() => {
    const frames: number[] = []
    let last = performance.now()
    const count = () => {
      frames.push(performance.now() - last)
      last = performance.now()
      requestAnimationFrame(count)
    }
    requestAnimationFrame(count)
    return frames
  })
  const longest: number[] = []
  for (let at = 0; at < steps; at++) {
    await step(at)
    // Gives work that the step has started time to show up in its own frames.
    await page.waitForTimeout(100)
    longest.push(await watch.evaluate((frames) => Math.max(0, ...frames.splice(0))))
  }
  const worst = Math.max(...longest)
  return {
    text: `${what}: longest frame ${ms(worst)} (limit ${limit}), of a usual step ${ms(quantile(longest))}`,
    isOverLimit: worst > limit,
  }
}
