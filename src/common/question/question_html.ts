import fontUrl from '@fontsource/noto-sans-math/files/noto-sans-math-latin-400-normal.woff2?url'
import DOMPurify from 'dompurify'
import temml from 'temml'
import formulaStyle from 'temml/dist/Temml-NotoSans.css?raw'
import { arrangeFigures, figureStyle } from './question_figures'
import { replaceFormulas } from './replace_formulas'

export const mathFont = { family: 'Question Math', url: fontUrl }

/** For a document that holds nothing but a question. Its maker adds the font `mathFont`. */
export const questionStyle = `${formulaStyle.replace(/@font-face\s*{[^}]*}/g, '')}
  math { font-family: '${mathFont.family}', math; font-size: 1.05em; }
  mo.tml-prime { font-size: 1em; transform: translateY(0.2em); }
  ${figureStyle}`

/** A question's HTML as the server has it, without scripts and with all formulas as MathML. */
export function typesetQuestion(html: string): string {
  const typeset = replaceFormulas(html, typesetFormula)
  // its document is an idle one: nothing in it loads or runs
  const body = DOMPurify.sanitize(typeset, {
    ADD_TAGS: ['semantics', 'annotation'],
    FORCE_BODY: true,
    RETURN_DOM: true,
  }) as HTMLElement
  for (const fenced of body.querySelectorAll('mfenced')) spellOut(fenced)
  arrangeFigures(body)
  return body.innerHTML
}

/** What can't be typeset shows as it was written. */
function typesetFormula(tex: string, displayMode: boolean): string {
  // a row of underscores is a blank to fill in, and no index
  const source = textOf(tex).replace(/(?<!\\)_{2,}/g, (blank) => '\\_'.repeat(blank.length))
  try {
    return temml.renderToString(source, { displayMode, throwOnError: false })
  } catch {
    // some faults, such as an index that is missing, throw all the same
    return tex.replaceAll('<', '&lt;')
  }
}

/** Editors write a formula's "<" now as it is, now as "&lt;". */
function textOf(html: string): string {
  const escaped = html.replace(/<br\s*\/?>/gi, ' ').replaceAll('<', '&lt;')
  return new DOMParser().parseFromString(escaped, 'text/html').body.textContent
}

/** Chromium draws neither the brackets nor the commas of an `mfenced`. */
function spellOut(fenced: Element): void {
  const make = (name: string, ...content: (Node | string)[]) => {
    const element = fenced.ownerDocument.createElementNS(fenced.namespaceURI, name)
    element.append(...content)
    return element
  }
  const signs = (name: string, usual: string) => (fenced.getAttribute(name) ?? usual).trim()
  const separators = signs('separators', ',').replace(/\s/g, '')
  const entries = [...fenced.children].flatMap((entry, at) =>
    at === 0 ? [entry] : [make('mo', separators[at - 1] ?? separators.slice(-1)), entry],
  )
  fenced.replaceWith(
    make('mrow', make('mo', signs('open', '(')), ...entries, make('mo', signs('close', ')'))),
  )
}
