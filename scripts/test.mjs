// `npm test`: installs what is missing, then runs every check and every test.
// Its last line is the sum, and it fails when anything failed, was skipped or did not run.
import { mkdtempSync, readFileSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { ensureBrowser, ensureOldestBrowser, ensurePackages } from './prepare.mjs'
import { report, run, runChecks } from './steps.mjs'

ensurePackages()
ensureBrowser()
/**
 * Undefined where there is no such build; the second end-to-end run then keeps the browser that is
 * used otherwise.
 */
const oldestBrowser = ensureOldestBrowser()
const reports = mkdtempSync(join(tmpdir(), 'reports-'))
const problems = []
let passed = 0
let failed = 0

/**
 * run resolves with an exit code even when its tool fails, so one failure does not cut the others
 * short.
 */
const checks = await Promise.all([
  ...runChecks(),
  run('unit tests', 'vitest', [
    'run',
    '--reporter=dot',
    '--reporter=json',
    `--outputFile=${reports}/unit.json`,
  ]),
])
for (const check of checks) note(check)
// A test file that breaks before its first test has no assertions and is missing from
// numFailedTests. It counts as one failure: 2 failed tests and one such file make 3.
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

await runEndToEnd('end-to-end tests')
const browser = oldestBrowser ? { CHROMIUM: oldestBrowser } : {}
await runEndToEnd('main roads at the other school', ['--grep=@109'], {
  SCHOOL: 'other',
  ...browser,
})
if (!oldestBrowser) {
  console.log('They did not run in Chromium 109: only Linux on x64 has such a build.')
}

rmSync(reports, { recursive: true })
if (problems.length > 0) console.log(`\nNot passed: ${problems.join('; ')}`)
// A failed lint or a skipped test adds nothing to failed, so the sum shows at least 1 once there
// is a problem.
console.log(`\n${passed} passed, ${Math.max(failed, problems.length > 0 ? 1 : 0)} failed`)
process.exit(problems.length > 0 ? 1 : 0)

async function runEndToEnd(name, choice = [], env = {}) {
  const output = `${reports}/e2e.json`
  // Both end-to-end runs write to this path. Without the removal, a second run that dies early
  // would be counted with the numbers of the first.
  rmSync(output, { force: true })
  const parameters = ['test', '--reporter=line,json', ...choice]
  note(await run(name, 'playwright', parameters, { PLAYWRIGHT_JSON_OUTPUT_NAME: output, ...env }))
  count(name, () => {
    const { stats } = JSON.parse(readFileSync(output, 'utf8'))
    const { expected, flaky, unexpected, skipped } = stats
    if (flaky > 0) console.log(`${flaky} passed only at the second try, see above`)
    return { passed: expected + flaky, failed: unexpected, skipped }
  })
}

function note(step) {
  report(step)
  if (step.code !== 0) problems.push(step.name)
}

/** A run that tested nothing, or left something out, has not passed. */
function count(name, read) {
  // A report that is absent or unreadable makes read throw, which becomes a problem here instead
  // of ending the script before its sum.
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
