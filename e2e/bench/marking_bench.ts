// `npm run bench`: how long a teacher waits for the next answer after a tap on "提交", with pictures
// that take their time.
import { SandboxControl } from '../../sandbox/control_client'
import { startSandbox } from '../../sandbox/start_sandbox'
import { openBrowser, tablet } from '../fixtures'
import { App } from '../pages/app'
import { MarkingScreen } from '../pages/marking_screen'

const answers = 50
/** While the teacher reads an answer, the next one is fetched. */
const readingTime = 2000

const sandbox = await startSandbox({ port: 0, mode: 'built' })
const { context, close } = await openBrowser(tablet, { deviceScaleFactor: 2 })
const page = context.pages()[0] ?? (await context.newPage())
// the loader of this file names functions with it, also those that run in the page
await page.addInitScript('globalThis.__name = (named) => named')
await new SandboxControl(sandbox.controlUrl).delay('GET storage', 200, { every: true })
const screen = await MarkingScreen.open(new App(page, sandbox.url), '批阅', '期中联考')

const times: number[] = []
while (times.length < answers) {
  await screen.give('全对')
  await page.waitForTimeout(readingTime)
  const shown = timeToNextAnswer()
  await screen.submit()
  times.push(await shown)
}
times.sort((one, other) => one - other)
const part = (share: number) => `${Math.round(times[Math.floor(answers * share)] ?? NaN)} ms`
console.log(`next answer after "提交": ${part(0.5)}, 95 of 100 within ${part(0.95)}`)
await close()
await sandbox.close()

/** From the tap to the frame in which another picture is on the board. */
function timeToNextAnswer(): Promise<number> {
  const frame = page.frames()[1]
  if (!frame) throw new Error('The device has no frame for the app.')
  return frame.evaluate(() => {
    const place = document.querySelector('.zv-white-board img')?.parentElement
    const before = place?.firstChild
    let tapped = 0
    const note = ({ timeStamp }: Event) => (tapped = timeStamp)
    addEventListener('pointerup', note, { capture: true, once: true })
    return new Promise<number>((resolve) => {
      const look = () => {
        if (tapped === 0 || place?.firstChild === before) requestAnimationFrame(look)
        else requestAnimationFrame(() => setTimeout(() => resolve(performance.now() - tapped)))
      }
      look()
    })
  })
}
