// `npm run pictures`, `sweep`, `bench` and `storm`: builds the app and its trial pages, then runs a tool.
import { execFileSync, spawnSync } from 'node:child_process'
import { existsSync, readdirSync } from 'node:fs'
import { join } from 'node:path'
import { ensureBrowser, ensurePackages, root } from './prepare.mjs'

ensurePackages()
ensureBrowser()
const options = { cwd: root, stdio: 'inherit' }
const vite = ['node_modules/vite/bin/vite.js', 'build', '--logLevel', 'warn']
execFileSync(process.execPath, vite, options)
for (const folder of readdirSync(join(root, 'sandbox'))) {
  const config = join(root, 'sandbox', folder, 'vite.config.ts')
  if (existsSync(config)) execFileSync(process.execPath, [...vite, '--config', config], options)
}
const tool = spawnSync(process.execPath, ['--import', 'tsx', ...process.argv.slice(2)], options)
process.exit(tool.status ?? 1)
