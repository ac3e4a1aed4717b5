import { keepTogether } from './keep_together'

/**
 * Question banks build fractions and roots of small tables, which would end their paragraph. A row that
 * has a line below it ends at the table's baseline, so that all fraction bars lie in one line.
 */
export const smallTableStyle = `
  .as-table {
    display: inline-table;
    margin: 0.25em 0.2em 0;
    border-spacing: 0;
    line-height: 1.25;
    text-align: center;
    vertical-align: 0.4em;
  }
  .as-rows { display: table-row-group; }
  .as-row { display: table-row; }
  .as-cell { display: table-cell; padding: 0.1em 0.15em; vertical-align: bottom; }
  .as-block { display: block; }
  .as-table.is-line { margin-inline: 0.15em 0.1em; vertical-align: baseline; }
  .is-line > * > * > .as-cell { vertical-align: baseline; }
  .as-table.is-marked { display: inline-block; vertical-align: baseline; }
  .is-marked :is(.as-rows, .as-row, .as-cell) { display: block; padding-block: 0; }
  .is-marked > * > :first-child { line-height: 0.5; }
  .as-table.is-system { vertical-align: middle; }
  .is-system { text-align: left; }
  .is-system .as-table { margin-top: 0; text-align: left; }
  .is-system .as-table .as-table { text-align: center; }
  :is(.is-root, .is-system) > * > * > :first-child {
    position: relative;
    min-width: 0.7em;
    -webkit-text-fill-color: transparent;
  }
  :is(.is-root, .is-system) > * > * > :first-child::before {
    position: absolute;
    inset: 0;
    background: currentColor;
    clip-path: polygon(
      0 64%, 30% 54%, calc(52% + 0.5px) 86%, calc(100% - 1px) 0, 100% 0, 100% 1px, calc(52% + 1px) 100%, 52% 100%, 22% 62%, 3% 68%
    );
    content: '';
  }
  .is-system > * > * > :first-child::before {
    clip-path: polygon(
      100% 0, 65% 0.1em, 50% 0.4em, 50% calc(50% - 0.4em), 40% calc(50% - 0.15em), 10% 50%,
      40% calc(50% + 0.15em), 50% calc(50% + 0.4em), 50% calc(100% - 0.4em), 65% calc(100% - 0.1em), 100% 100%,
      100% calc(100% - 1px), 80% calc(100% - 0.15em), 65% calc(100% - 0.4em), 65% calc(50% + 0.4em), 55% calc(50% + 0.15em), 30% 50%,
      55% calc(50% - 0.15em), 65% calc(50% - 0.4em), 65% 0.4em, 80% 0.15em, 100% 1px
    );
  }
  .as-table :is(sub, sup) { font-size: 0.7em; line-height: 0; }
  .as-table sub { vertical-align: -0.1em; }
  .as-table sup { vertical-align: 0.65em; }
  .is-root > * > * > :first-child sup { vertical-align: 0.95em; -webkit-text-fill-color: currentColor; }`

const classes: Record<string, string> = {
  table: 'as-table',
  thead: 'as-rows',
  tbody: 'as-rows',
  tfoot: 'as-rows',
  tr: 'as-row',
  th: 'as-cell',
  td: 'as-cell',
  div: 'as-block',
  p: 'as-block',
}

/** Puts the fractions and roots that are tables into the text. */
export function putSmallTablesIntoText(question: HTMLElement): void {
  const tables = [...question.querySelectorAll<HTMLTableElement>('span table')]
  // the inner ones first
  for (const table of tables.toReversed()) if (isFormula(table)) putIntoText(table)
}

const cellsOf = (table: HTMLTableElement) => [...table.rows].flatMap(({ cells }) => [...cells])

function isFormula(table: HTMLTableElement): boolean {
  const cells = cellsOf(table)
  if (cells.length > 2) return false
  const isFramed = parseFloat(table.border) > 0
  return parseFloat(table.cellSpacing) < 0 || (!isFramed && cells.some(hasOnlyItsLine))
}

const hasOnlyItsLine = ({ style }: HTMLElement) =>
  !isLine(style.borderLeftStyle) &&
  (isLine(style.borderTopStyle) || isLine(style.borderBottomStyle))

const isLine = (style: string) => style !== '' && style !== 'none' && style !== 'hidden'

function putIntoText(table: HTMLTableElement): void {
  const names = table.rows.length === 1 ? ['is-line', ...signOf(cellsOf(table))] : markOver(table)
  const parts = [table, ...table.querySelectorAll<HTMLElement>(Object.keys(classes).join())]
  const [whole] = parts.map(asSpan)
  whole?.classList.add(...names)
  if (whole) keepTogether(whole)
}

/** An arrow or an arc above its letters, which stand on the line. */
function markOver(table: HTMLTableElement): string[] {
  const [mark, letters] = cellsOf(table)
  const isMarked = /^[→⇀⌒⌢︵]$/.test(mark?.textContent.trim() ?? '')
  return isMarked && letters ? ['is-marked'] : []
}

/**
 * The sign of a root or a system of equations is of characters that few fonts have, or a picture of another
 * page. Here it grows with what stands behind it.
 */
function signOf([sign, content]: HTMLElement[]): string[] {
  if (!sign || !content) return []
  const index = sign.querySelector('sup')
  const written = sign.textContent.replace(index?.textContent ?? '', '').replace(/\s/g, '')
  if (written === '' && !sign.outerHTML.includes('background')) return []
  const isRoot = isLine(content.style.borderTopStyle)
  if (!(isRoot ? /^[√⎷]?$/ : /^[{⎧⎨⎪⎩]*$/).test(written)) return []
  sign.replaceChildren(index ?? '', isRoot ? '√' : '{')
  return [isRoot ? 'is-root' : 'is-system']
}

/** Of its own styles only the lines stay. */
function asSpan(element: HTMLElement): HTMLElement {
  const span = element.ownerDocument.createElement('span')
  span.className = classes[element.localName] ?? ''
  span.style.borderTop = element.style.borderTop
  span.style.borderBottom = element.style.borderBottom
  span.append(...element.childNodes)
  element.replaceWith(span)
  return span
}
