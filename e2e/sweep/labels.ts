/** A button: what a screen reader says, and the texts that it shows, each on a line. */
interface Labelled {
  label: string
  texts: string
}

/**
 * Those whose label leaves out a text that they show. axe-core takes texts that stand apart for one word,
 * and misses the "124" of a "12" and its score 4 in "12 得4分". In the label they stand apart as well.
 */
export function mislabelled<One extends Labelled>(nodes: readonly One[]): One[] {
  return nodes.filter(({ label, texts }) => {
    const all = texts.split('\n')
    let rest = label
    const isSaid = (text: string) => {
      const at = rest.indexOf(text)
      rest = rest.slice(at + text.length + 1)
      return at >= 0
    }
    return all.length < 2 || !all.every(isSaid)
  })
}
