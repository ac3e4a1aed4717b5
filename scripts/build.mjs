// Builds what the end-to-end tests and the tools drive: the app and its trial pages.
import { createHash } from 'node:crypto'
import { existsSync, readdirSync, readFileSync, rmSync, statSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'
import { root } from './prepare.mjs'
import { run } from './steps.mjs'

const built = join(root, 'dist')
// any other build of the app wipes it away with the rest
const mark = join(built, '.sources')
/** What the tests share that serve the app's sources side by side. */
const prepared = join(root, 'node_modules', '.vite', 'deps')

/** Playwright calls it before the first test. Does nothing while `dist/` holds these very sources. */
export default async function build() {
  const sources = digest()
  if (existsSync(prepared) && existsSync(mark) && readFileSync(mark, 'utf8') === sources) return
  console.log('Building …')
  rmSync(built, { recursive: true, force: true })
  const steps = await Promise.all([
    viteBuild('vite.config.ts'),
    ...trialPages().map(viteBuild),
    // those of former sources would do for Vite, though an import is new
    run('prepared sources', 'vite', ['optimize', '--force']),
  ])
  const failed = steps.filter(({ code }) => code !== 0)
  if (failed.length > 0) {
    throw new Error(failed.map(({ name, output }) => `${name} failed\n${output}`).join('\n'))
  }
  writeFileSync(mark, sources)
}

/** The trial pages lie beside the app, so that none may empty the folder. */
function viteBuild(config) {
  const parameters = ['build', '--config', config, '--emptyOutDir', 'false', '--logLevel', 'warn']
  return run(`build of ${config}`, 'vite', parameters)
}

function trialPages() {
  const configs = readdirSync(join(root, 'sandbox')).map((name) => `sandbox/${name}/vite.config.ts`)
  return configs.filter((config) => existsSync(join(root, config)))
}

/** Of all that a build reads; the lock file among it stands for the packages. */
function digest() {
  const inside = ['src', 'public', 'sandbox'].flatMap((folder) =>
    readdirSync(join(root, folder), { recursive: true }).map((name) => join(folder, name)),
  )
  const hash = createHash('sha256')
  for (const name of [...readdirSync(root), ...inside]) {
    const path = join(root, name)
    if (statSync(path).isFile()) hash.update(`${name}\n`).update(readFileSync(path))
  }
  return hash.digest('hex')
}
