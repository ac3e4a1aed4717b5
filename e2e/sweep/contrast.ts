import type { NodeResult } from 'axe-core'

/** The product's own colours stay as they are, as ink and under white ink. */
const brandColours = new Set(
  `#5197ff #8cbaff #909399 #c7cad0 #ff7189 #42b9af #ffa53d #8679ff #faad14
   #00bc56 #27b9d5 #4ea1ff #8080ef`.split(/\s+/),
)

/** What axe-core finds too faint in any other colours, a line for each pair. */
export function faintTexts(nodes: readonly NodeResult[]): string[] {
  const found = new Map<string, string>()
  for (const { any: checks, html } of nodes) {
    const { fgColor = '', bgColor = '' } = (checks[0]?.data ?? {}) as Record<string, string>
    const colour = fgColor === '#ffffff' ? bgColor : fgColor
    if (!brandColours.has(colour)) found.set(`${fgColor} on ${bgColor}`, html.slice(0, 160))
  }
  return [...found].map(([pair, html]) => `axe color-contrast, ${pair}: ${html}`)
}
