import { beside, seen } from './question_formulas'

const marked = '[data-qor-blank]'

/** Some question banks write a blank to fill in as an empty `div`, which would end its paragraph once it is parsed. */
export function markBlanks(html: string): string {
  return html.replace(
    /<div\b([^<>]*)>((?:\s|&nbsp;)*)<\/div>/gi,
    (_, attributes: string, spaces: string) => {
      const isTold = /blank|contenteditable/i.test(attributes)
      return `<span data-qor-blank="${isTold}"${attributes}>${spaces}</span>`
    },
  )
}

/** Between paragraphs it is a gap. */
export function drawBlanks(question: HTMLElement): void {
  for (const place of question.querySelectorAll<HTMLElement>(marked)) {
    if (isBlank(place)) {
      const blank = place.ownerDocument.createElement('u')
      blank.textContent = '\u00a0'.repeat(12)
      blank.style.margin = '0 0.15em'
      place.replaceWith(blank)
    } else {
      place.outerHTML = place.outerHTML
        .replace(/^<span data-qor-blank="\w+"/, '<div')
        .replace(/span>$/, 'div>')
    }
  }
}

function isBlank(place: HTMLElement): boolean {
  if (place.matches('[style*="url("], [style*="clear"]')) return false
  // as the upper part of a fraction
  if (place.matches('span td [data-qor-blank="true"]')) return true
  const sides = (['previousSibling', 'nextSibling'] as const).filter((side) =>
    [...beside(place, side)].some((node) => seen(node) !== ''),
  )
  // at the edge of its paragraph it may be an empty line
  const isTold = place.matches('p *, [data-qor-blank="true"]')
  return sides.length === 2 || (sides.length === 1 && isTold)
}
