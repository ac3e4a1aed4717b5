// `npm start`: installs, builds and starts the app with its sandbox. `--dev` serves the sources.
import { execFileSync, spawn } from 'node:child_process'
import { ensurePackages, root } from './prepare.mjs'

const dev = process.argv.includes('--dev')
ensurePackages()
if (!dev) {
  console.log('Building …')
  execFileSync(process.execPath, ['node_modules/vite/bin/vite.js', 'build', '--logLevel', 'warn'], {
    cwd: root,
    stdio: 'inherit',
  })
}
const server = spawn(
  process.execPath,
  ['--import', 'tsx', 'sandbox/main.ts', ...(dev ? ['--dev'] : [])],
  { cwd: root, stdio: 'inherit' },
)
for (const signal of ['SIGINT', 'SIGTERM']) process.on(signal, () => server.kill(signal))
server.on('exit', (code) => process.exit(code ?? 0))
