// Installs what a machine lacks. Runs on plain Node, before any package is there.
import { execFileSync, spawnSync } from 'node:child_process'
import { createHash } from 'node:crypto'
import { existsSync, mkdirSync, readFileSync, renameSync, rmSync, writeFileSync } from 'node:fs'
import { delimiter, join } from 'node:path'
import { fileURLToPath } from 'node:url'
import { brotliDecompressSync } from 'node:zlib'

export const root = fileURLToPath(new URL('..', import.meta.url))

/** Installs the packages of the lock file, unless they are installed already. */
export function ensurePackages() {
  const mark = join(root, 'node_modules', '.installed-lock')
  const lock = createHash('sha256')
    .update(readFileSync(join(root, 'package-lock.json')))
    .digest('hex')
  if (existsSync(mark) && readFileSync(mark, 'utf8') === lock) return
  console.log('Installing packages …')
  execFileSync('npm', ['ci', '--no-audit', '--no-fund', '--loglevel=error'], {
    cwd: root,
    stdio: 'inherit',
    shell: process.platform === 'win32',
  })
  writeFileSync(mark, lock)
}

/** The browser for the tests: the one that CHROMIUM names, or one on the PATH. */
export function findBrowser() {
  const names = ['chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable']
  const folders = (process.env.PATH ?? '').split(delimiter)
  const found = folders.flatMap((folder) => names.map((name) => join(folder, name)))
  return process.env.CHROMIUM ?? found.find((path) => existsSync(path))
}

/** Installs a browser and a Chinese font where the system's package manager lets us. */
export function ensureBrowser() {
  const fonts = spawnSync('fc-list', [':lang=zh'], { encoding: 'utf8' }).stdout ?? ''
  const missing = []
  if (!findBrowser()) missing.push('chromium')
  if (fonts.trim() === '') missing.push('fonts-noto-cjk', 'fontconfig')
  if (missing.length === 0) return
  if (process.getuid?.() !== 0 || !existsSync('/usr/bin/apt-get')) {
    throw new Error(
      `The tests need ${missing.join(', ')}. Install it, or name a Chromium in CHROMIUM.`,
    )
  }
  console.log(`Installing ${missing.join(', ')} …`)
  const env = { ...process.env, DEBIAN_FRONTEND: 'noninteractive' }
  execFileSync('apt-get', ['-qq', 'update'], { stdio: 'inherit', env })
  execFileSync('apt-get', ['-qq', 'install', '-y', ...missing], {
    stdio: ['ignore', 'ignore', 'inherit'],
    env,
  })
}

/** Chromium 109, the oldest browser that runs the app. Only Linux on x64 has such a build, others get none. */
export function ensureOldestBrowser() {
  if (process.platform !== 'linux' || process.arch !== 'x64') return undefined
  const folder = join(root, 'node_modules', '.cache', 'chromium-109')
  const browser = join(folder, 'chromium')
  if (existsSync(browser)) return browser
  console.log('Fetching Chromium 109 …')
  mkdirSync(folder, { recursive: true })
  const options = { cwd: folder, stdio: ['ignore', 'ignore', 'inherit'] }
  execFileSync('npm', ['pack', '@sparticuz/chromium@109.0.6', '--loglevel=error'], options)
  const archive = join(folder, 'sparticuz-chromium-109.0.6.tgz')
  const digest = createHash('sha256').update(readFileSync(archive)).digest('hex')
  if (digest !== '84171b067a588137a242c3dfb70d160c49d055a4227297aefc5eace94e47566c') {
    throw new Error(`${archive} is not the Chromium 109 that the tests expect.`)
  }
  execFileSync('tar', ['-xzf', archive, 'package/bin/chromium.br'], options)
  const packed = readFileSync(join(folder, 'package/bin/chromium.br'))
  writeFileSync(`${browser}.part`, brotliDecompressSync(packed), { mode: 0o755 })
  renameSync(`${browser}.part`, browser)
  rmSync(archive)
  rmSync(join(folder, 'package'), { recursive: true })
  return browser
}
