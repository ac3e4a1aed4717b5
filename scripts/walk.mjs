// Walks at random through the marking screens: `npm run walk -- 5000 marking` takes 5000 ways of each kind
// in files with "marking" in their names. SEED names the ways.
import { spawnSync } from 'node:child_process'

const given = process.argv.slice(2)
const isCount = (word) => /^\d+$/.test(word)
const walks = given.find(isCount) ?? '1000'
const words = given.filter((word) => !isCount(word))
const { SEED = String(Date.now()) } = process.env
console.log(`SEED=${SEED} npm run walk -- ${[walks, ...words].join(' ')}`)
const files = words.length > 0 ? words.map((word) => `${word}_walk.test`) : ['_walk.test']
const { status } = spawnSync('npx', ['vitest', 'run', '--silent=true', ...files], {
  env: { ...process.env, SEED, WALKS: walks },
  stdio: 'inherit',
})
process.exitCode = status ?? 1
