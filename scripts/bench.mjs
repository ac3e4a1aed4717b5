// `npm run bench`: how the answer board keeps up with the hand, and how soon the next answer is there.
import { execFileSync } from 'node:child_process'
import { ensureBrowser, ensurePackages, root } from './prepare.mjs'

ensurePackages()
ensureBrowser()
const run = (...parameters) =>
  execFileSync(process.execPath, parameters, { cwd: root, stdio: 'inherit' })
const vite = ['node_modules/vite/bin/vite.js', 'build', '--logLevel', 'error']
run(...vite)
run(...vite, '--config', 'sandbox/board/vite.config.ts')
run('--import', 'tsx', 'e2e/bench/board_bench.ts')
run('--import', 'tsx', 'e2e/bench/marking_bench.ts')
