// `npm test`: installs what is missing, then runs every check and every test.
// Its last line is the sum, and it fails when anything failed, was skipped or did not run.
import { spawn } from 'node:child_process'
import { mkdtempSync, readFileSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { ensureBrowser, ensurePackages, root } from './prepare.mjs'

ensurePackages()
ensureBrowser()
const reports = mkdtempSync(join(tmpdir(), 'reports-'))
const problems = []
let passed = 0
let failed = 0

const checks = await Promise.all([
  run('types', 'tsc', ['-p', '.']),
  run('lint', 'oxlint', ['--deny-warnings']),
  run('format', 'oxfmt', ['--check']),
  run('unit tests', 'vitest', [
    'run',
    '--reporter=dot',
    '--reporter=json',
    `--outputFile=${reports}/unit.json`,
  ]),
  run('build', 'vite', ['build', '--logLevel', 'warn']),
])
for (const check of checks) report(check)
count('unit tests', () => {
  const unit = JSON.parse(readFileSync(`${reports}/unit.json`, 'utf8'))
  return {
    passed: unit.numPassedTests,
    failed:
      unit.numFailedTests +
      unit.testResults.filter(
        (file) => file.status === 'failed' && file.assertionResults.length === 0,
      ).length,
    skipped: unit.numPendingTests + unit.numTodoTests,
  }
})

// the board's trial page lies beside the app; the app's build would wipe it away
const boardPage = ['build', '--config', 'sandbox/board/vite.config.ts', '--logLevel', 'warn']
report(await run('trial page of the board', 'vite', boardPage))
// several tests serve the app's sources side by side; what they share is prepared once
report(await run('prepared sources', 'vite', ['optimize']))
report(
  await run('end-to-end tests', 'playwright', ['test', '--reporter=line,json'], {
    PLAYWRIGHT_JSON_OUTPUT_NAME: `${reports}/e2e.json`,
  }),
)
count('end-to-end tests', () => {
  const { stats } = JSON.parse(readFileSync(`${reports}/e2e.json`, 'utf8'))
  if (stats.flaky > 0) console.log(`${stats.flaky} passed only at the second try, see above`)
  return { passed: stats.expected + stats.flaky, failed: stats.unexpected, skipped: stats.skipped }
})

rmSync(reports, { recursive: true })
if (problems.length > 0) console.log(`\nNot passed: ${problems.join('; ')}`)
console.log(`\n${passed} passed, ${Math.max(failed, problems.length > 0 ? 1 : 0)} failed`)
process.exit(problems.length > 0 ? 1 : 0)

/** Runs one of the project's tools and keeps its output together. */
function run(name, tool, parameters, env = {}) {
  const started = performance.now()
  const command = join(root, 'node_modules', '.bin', tool)
  const child = spawn(command, parameters, { cwd: root, env: { ...process.env, ...env } })
  const output = []
  child.stdout.on('data', (data) => output.push(data))
  child.stderr.on('data', (data) => output.push(data))
  return new Promise((resolve) => {
    const end = (code) =>
      resolve({
        name,
        code,
        output: Buffer.concat(output).toString(),
        seconds: (performance.now() - started) / 1000,
      })
    child.on('close', end)
    child.on('error', () => end(1))
  })
}

function report({ name, code, output, seconds }) {
  console.log(`${code === 0 ? 'passed' : 'FAILED'}  ${name}  ${seconds.toFixed(1)} s`)
  if (code !== 0 || /^ +\d+ flaky$/m.test(output)) console.log(output)
  if (code !== 0) problems.push(name)
}

/** A run that tested nothing, or left something out, has not passed. */
function count(name, read) {
  try {
    const numbers = read()
    passed += numbers.passed
    failed += numbers.failed
    if (numbers.passed === 0) problems.push(`${name}: none ran`)
    if (numbers.skipped > 0) problems.push(`${name}: ${numbers.skipped} skipped`)
  } catch (error) {
    problems.push(`${name}: no result (${error.message})`)
  }
}
