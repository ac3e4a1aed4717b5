// `npm run pictures`, `sweep`, `bench` and `storm`: builds the app and its trial pages, then runs a tool.
import { spawnSync } from 'node:child_process'
import build from './build.mjs'
import { ensureBrowser, ensurePackages, root } from './prepare.mjs'

ensurePackages()
ensureBrowser()
await build()
const tool = spawnSync(process.execPath, ['--import', 'tsx', ...process.argv.slice(2)], {
  cwd: root,
  stdio: 'inherit',
})
process.exit(tool.status ?? 1)
