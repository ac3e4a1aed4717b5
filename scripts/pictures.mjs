// `npm run pictures [-- words of "feature/name"]`
import { execFileSync } from 'node:child_process'
import { ensureBrowser, ensurePackages, root } from './prepare.mjs'

ensurePackages()
ensureBrowser()
const run = (...parameters) =>
  execFileSync(process.execPath, parameters, { cwd: root, stdio: 'inherit' })
// execFileSync throws when its child exits with an error, so pictures are never taken of a build
// that failed.
run('node_modules/vite/bin/vite.js', 'build', '--logLevel', 'warn')
run('--import', 'tsx', 'e2e/pictures/take_pictures.ts', ...process.argv.slice(2))
