// `npm run storm [-- words --answers 500 --seed 1 --at-once 2]`: a hasty teacher marks on a bad
// network, and a steady one on a good one. What was given is held against what the server has stored.
// The rows that have one of the words in "feature/name", and the two teachers, share the answers.
import { parseArgs } from 'node:util'
import { withRig } from '../rig'
import { chooseRows, findRows } from '../rows'
import { faultKinds } from './ledger'
import { Sitting, type Tally } from './sitting'
import { SteadySitting } from './steady_sitting'
import type { Storm } from './storm'

/** Each sitting has one reload. */
const sittingSize = 50

const { values: options, positionals: words } = parseArgs({
  allowPositionals: true,
  options: {
    answers: { type: 'string', default: '500' },
    seed: { type: 'string', default: '1' },
    'at-once': { type: 'string', default: '2' },
  },
})
const answers = Number(options.answers)
const rows = chooseRows(await findRows<Storm[string]>('storm'), words).map((row) => ({
  title: `${row.feature}/${row.name}`,
  driverOn: row.entry,
  tallies: [] as Tally[],
}))
const hands = Object.entries({ hasty: Sitting, steady: SteadySitting })
const share = answers / rows.length / hands.length
const rounds = Math.ceil(share / sittingSize)
const size = Math.ceil(share / rounds)
const sittings = Array.from({ length: rounds }, (_, round) =>
  rows.flatMap((row) => hands.map(([hand, Kind]) => ({ row, round, hand, Kind }))),
).flat()

await Promise.all(Array.from({ length: Number(options['at-once']) }, work))
const all = rows.flatMap(({ tallies }) => tallies)
const lines = rows.map(({ title, tallies }) => [title, countsOf(tallies)])
console.table(Object.fromEntries([...lines, ['all', countsOf(all)]]))
process.exitCode = all.some(({ faults }) => faults.length > 0) ? 1 : 0

async function work(): Promise<void> {
  for (let next = sittings.shift(); next; next = sittings.shift()) {
    const { row, round, hand, Kind } = next
    const seed = `${row.title} ${options.seed}.${round}`
    const tally = await withRig(1, (rig) => new Kind(rig, row.driverOn(rig), seed).run(size))
    row.tallies.push(tally)
    const faults = tally.faults.map(({ kind, text }) => `\n  ${kind}: ${text}`)
    console.log(`${seed}, ${hand}: ${tally.answers} answers${faults.join('')}`)
  }
}

function countsOf(tallies: readonly Tally[]): Record<string, number> {
  const faults = tallies.flatMap((tally) => tally.faults)
  const counts = faultKinds.map(
    (kind) => [kind, faults.filter((one) => one.kind === kind).length] as const,
  )
  return {
    answers: tallies.reduce((sum, tally) => sum + tally.answers, 0),
    ...Object.fromEntries(counts),
    blurred: tallies.reduce((sum, tally) => sum + tally.blurred, 0),
  }
}
