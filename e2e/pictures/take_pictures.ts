// `npm run pictures [-- words]`: the screens on two phones and a tablet, side by side on one page.
// With words, only those are taken anew that have one of them in "feature/name";
// `DEVICE=small` takes them on that device alone.
import { existsSync, mkdirSync, rmSync, writeFileSync } from 'node:fs'
import { startSandbox } from '../../sandbox/start_sandbox'
import { allowCamera, deviceOptions, launchBrowser, mediaFlags, phone, tablet } from '../browser'
import { App } from '../pages/app'
import { chooseRows, findRows, type Row } from '../rows'
import type { Pictures } from './pictures'

type Screen = Row<Pictures[string]>

const devices = { small: { width: 360, height: 720 }, phone, tablet }
type Device = keyof typeof devices

const folder = 'pictures'
const atOnce = 3
const words = process.argv.slice(2)
const screens = await findRows<Pictures[string]>('pictures')
const chosen = chooseRows(screens, words)
const only = process.env['DEVICE']
const chosenDevices = deviceNames().filter((device) => !only || device === only)
const jobs = chosen.flatMap((screen) => chosenDevices.map((device) => ({ screen, device })))

if (words.length === 0 && !only) rmSync(folder, { recursive: true, force: true })
let failures = 0
// a question's frame has a process of its own, which does not hear of the pretended density
const sharpFrames = '--force-device-scale-factor=2'
const browser = await launchBrowser([...Object.values(mediaFlags).flat(), sharpFrames])
await Promise.all(Array.from({ length: atOnce }, work))
await browser.close()
writeFileSync(`${folder}/index.html`, overview())
console.log(`${chosen.length} of ${screens.length} screens taken: ${folder}/index.html`)
process.exit(failures > 0 ? 1 : 0)

function deviceNames(): Device[] {
  return Object.keys(devices) as Device[]
}

async function work(): Promise<void> {
  for (let job = jobs.shift(); job; job = jobs.shift()) await take(job.screen, job.device)
}

async function take(screen: Screen, device: Device): Promise<void> {
  const path = `${folder}/${file(screen, device)}`
  const sandbox = await startSandbox({ port: 0, mode: screen.entry.mode ?? 'built' })
  const context = await browser.newContext({ ...deviceOptions(devices[device]), deviceScaleFactor: 2 })
  await allowCamera(context)
  const page = await context.newPage()
  page.setDefaultTimeout(screen.entry.mode === 'dev' ? 60_000 : 15_000)
  try {
    await screen.entry(new App(page, sandbox.url), sandbox)
    // the ways in take 300 ms; requests that a screen sends on opening are answered by then
    await page.waitForTimeout(900)
  } catch (error) {
    failures++
    console.error(`${path}: ${String(error)}`)
  }
  mkdirSync(`${folder}/${screen.feature}`, { recursive: true })
  await page.screenshot({ path })
  if (words.length > 0) console.log(path)
  await context.close()
  await sandbox.close()
}

function file({ feature, name }: Screen, device: Device): string {
  return `${feature}/${name.replace(/[^\p{L}\p{N}]+/gu, '-')}.${device}.png`
}

/** Shows what earlier runs have taken too. */
function overview(): string {
  const filesOf = (screen: Screen) =>
    deviceNames()
      .map((device) => file(screen, device))
      .filter((path) => existsSync(`${folder}/${path}`))
  const taken = screens.filter((screen) => filesOf(screen).length > 0)
  const features = [...new Set(taken.map(({ feature }) => feature))]
  const row = (screen: Screen) =>
    `<h2>${screen.name}</h2>${filesOf(screen)
      .map((path) => `<img src="${path}" height="600" loading="lazy">`)
      .join(' ')}`
  const section = (feature: string) =>
    `<h1 id="${feature}">${feature}</h1>${taken
      .filter((screen) => screen.feature === feature)
      .map(row)
      .join('')}`
  const links = features.map((feature) => `<a href="#${feature}">${feature}</a>`).join(' · ')
  const style = 'body{font:14px sans-serif;background:#ddd}img{box-shadow:0 1px 6px #0004}'
  return `<!doctype html><meta charset="utf-8"><style>${style}</style>${links}${features.map(section).join('')}`
}
