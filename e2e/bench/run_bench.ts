// `npm run bench [-- words]`: the rows that have one of the words in "feature/name", one at a time.
import { withRig } from '../rig'
import { chooseRows, findRows } from '../rows'
import type { Bench } from './bench'

const rows = chooseRows(await findRows<Bench[string]>('bench'), process.argv.slice(2))
for (const { feature, name, entry } of rows) {
  console.log(`${feature}/${name}`)
  for (const { text, isOverLimit } of await withRig(2, entry)) {
    console.log(`  ${text}${isOverLimit ? '  OVER THE LIMIT' : ''}`)
    if (isOverLimit) process.exitCode = 1
  }
}
