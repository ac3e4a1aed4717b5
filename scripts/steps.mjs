// Runs the project's tools side by side and keeps the output of each together.
import { spawn } from 'node:child_process'
import { join } from 'node:path'
import { root } from './prepare.mjs'

/** Runs one of the installed tools. Resolves also when it fails. */
export function run(name, tool, parameters, env = {}) {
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

/** Types, lint and format. */
export function runChecks() {
  return [
    run('types', 'tsc', ['-p', '.']),
    run('lint', 'oxlint', ['--deny-warnings']),
    run('format', 'oxfmt', ['--check']),
  ]
}

export function report({ name, code, output, seconds }) {
  console.log(`${code === 0 ? 'passed' : 'FAILED'}  ${name}  ${seconds.toFixed(1)} s`)
  if (code !== 0 || /^ +\d+ flaky$/m.test(output)) console.log(output)
  if (code !== 0 && name === 'format') console.log('`npx oxfmt` mends the format.\n')
}
