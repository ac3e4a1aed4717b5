/*
 * Measures how many compressed kilobytes of the app's own files are fetched up to the login and
 * over the five tabs, and whether heavy parts come before they are needed. `watchFiles` hands out
 * a list that goes on growing as requests finish, so it is called before the app opens and its
 * list is read at the end. `dist/assets` has to hold the build that is served, since files are
 * recognised by the texts in it.
 */
import type { Request } from '@playwright/test'
import { readdirSync, readFileSync } from 'node:fs'
import type { Bench, Figure } from '../bench/bench'
import type { Rig } from '../rig'

/** In KB. */
const limit = 150

/** What waits for the screens that need it, each known by a text in its code. */
const heavyParts = {
  charts: '_echarts_instance_',
  player: 'hlsManifestParsed',
  cropper: 'cropper-boundary',
  encoder: 'enc_get_pcm',
  formulas: 'mjx-assistive-mml',
}

export const bench: Bench = {
  'first screen': async (rig) => {
    const fetched = watchFiles(rig)
    // what is fetched ahead in an idle moment is not waited for
    await rig.page.addInitScript('window.requestIdleCallback = () => 0')
    await rig.app.open()
    await rig.app.acceptPolicy()
    await rig.app.button('登录').waitFor()
    await rig.page.waitForLoadState('networkidle')
    const size = await kilobytes(fetched)
    const text = `up to the login: ${size} KB compressed in ${fetched.length} files (limit ${limit})`
    return [{ text, isOverLimit: size > limit }]
  },

  'the five tabs': async (rig) => {
    const fetched = watchFiles(rig)
    await rig.app.start()
    // The start shows one tab already, so four taps make five.
    for (const name of ['考试阅卷', '练习批改', '作业批改', '个人中心'])
      await rig.app.tab(name).click()
    await rig.app.button('退出登录').waitFor()
    return [{ text: `${await kilobytes(fetched)} KB compressed` }, heavyPartsIn(fetched)]
  },
}

/** The app's own files from now on, without the database. */
function watchFiles({ page, address }: Rig): Request[] {
  const fetched: Request[] = []
  const database = filesWith('sqlite3_prepare')
  // `sizes()` needs a finished response, so a request is noted at its end and a failed one not at
  // all.
  page.context().on('requestfinished', (request) => {
    const { origin, pathname } = new URL(request.url())
    const isApp = origin === address && !pathname.startsWith('/api/')
    if (isApp && !database.includes(pathname)) fetched.push(request)
  })
  return fetched
}

async function kilobytes(requests: readonly Request[]): Promise<number> {
  const sizes = await Promise.all(requests.map((request) => request.sizes()))
  // 1000 bytes make a KB, and the rounding comes before the limit: 150,400 bytes give 150 and
  // pass, 150,500 give 151 and don't.
  return Math.round(sizes.reduce((sum, one) => sum + one.responseBodySize, 0) / 1000)
}

function heavyPartsIn(requests: readonly Request[]): Figure {
  const fetched = new Set(requests.map((request) => new URL(request.url()).pathname))
  const early = Object.entries(heavyParts)
    .filter(([, mark]) => filesWith(mark).some((path) => fetched.has(path)))
    .map(([part]) => part)
  return {
    text: `of ${Object.keys(heavyParts).join(', ')} came too early: ${early.join(', ') || 'none'}`,
    isOverLimit: early.length > 0,
  }
}

/** The addresses of the build's files that hold this text. */
function filesWith(mark: string): string[] {
  const paths = readdirSync('dist/assets')
    .map((name) => `/assets/${name}`)
    .filter((path) => readFileSync(`dist${path}`).includes(mark))
  // Without this, a mark that no longer occurs would pass as a part that never came early.
  if (paths.length === 0) throw new Error(`No file of the build holds "${mark}".`)
  return paths
}
