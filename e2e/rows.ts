import { readdirSync } from 'node:fs'
import { basename, dirname } from 'node:path'

/** One entry of what a feature gives to the pictures, the benchmark or the storm. */
export interface Row<T> {
  feature: string
  name: string
  entry: T
}

/** Every `e2e/<feature>/<topic>.<kind>.ts` exports its entries by name, as `<kind>`. */
export async function findRows<T>(kind: 'pictures' | 'bench' | 'storm'): Promise<Row<T>[]> {
  const found: Row<T>[] = []
  const ending = `.${kind}.ts`
  const paths = readdirSync('e2e', { recursive: true, encoding: 'utf8' })
  for (const path of paths.filter((one) => one.endsWith(ending)).toSorted()) {
    const module = (await import(`./${path}`)) as Record<typeof kind, Record<string, T>>
    const [feature, topic] = [dirname(path), basename(path, ending)]
    for (const [name, entry] of Object.entries(module[kind]))
      found.push({ feature, name: `${topic}: ${name}`, entry })
  }
  return found
}

/** Those that have one of the words in "feature/name". Without words, all. */
export function chooseRows<T>(rows: readonly Row<T>[], words: readonly string[]): Row<T>[] {
  const chosen = rows.filter(
    ({ feature, name }) =>
      words.length === 0 || words.some((word) => `${feature}/${name}`.includes(word)),
  )
  if (chosen.length === 0) throw new Error(`Nothing has "${words.join('" or "')}" in its name.`)
  return chosen
}
