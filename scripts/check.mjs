// `npm run check`: types, lint and format.
import { ensurePackages } from './prepare.mjs'
import { report, runChecks } from './steps.mjs'

ensurePackages()
const checks = await Promise.all(runChecks())
for (const check of checks) report(check)
process.exit(checks.every(({ code }) => code === 0) ? 0 : 1)
