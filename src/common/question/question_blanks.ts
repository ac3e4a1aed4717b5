import { nearest, seen } from './question_formulas'

const marked = '[data-qor-blank]'
const emptyBox = /<div\b([^<>]*)>((?:[\s\u200b]|&(?:nbsp|ensp|emsp|#160|#8203);)*)<\/div>/gi

/** Some question banks write a blank to fill in as an empty `div`, which would end its paragraph once it is parsed. */
export function markBlanks(html: string): string {
  return html.replace(emptyBox, (_, attributes: string, spaces: string) => {
    const isTold = /blank|contenteditable/i.test(attributes)
    return `<span data-qor-blank="${isTold}"${attributes}>${spaces}</span>`
  })
}

/** Between paragraphs it is a gap. */
export function drawBlanks(question: HTMLElement): void {
  for (const place of question.querySelectorAll<HTMLElement>(marked)) {
    const { ownerDocument } = place
    if (isInText(place)) {
      // an editor's formula is an empty box, too
      if (seen(place) !== '') continue
      const blank = ownerDocument.createElement('u')
      blank.textContent = '\u00a0'.repeat(12)
      blank.style.margin = '0 0.15em'
      place.replaceWith(blank)
    } else {
      const gap = ownerDocument.createElement('div')
      for (const attribute of place.attributes) gap.setAttributeNode(attribute.cloneNode() as Attr)
      gap.append(...place.childNodes)
      place.replaceWith(gap)
    }
  }
}

function isInText(place: HTMLElement): boolean {
  if (place.matches('[style*="url("], [style*="clear"], [class*="clear"]')) return false
  // as the upper part of a fraction
  if (place.matches('span td [data-qor-blank="true"]')) return true
  const isTold = place.matches('p *, [data-qor-blank="true"]')
  // with nothing but a height it holds lines apart
  if (place.style.height && !place.style.width && !isTold) return false
  const sides = (['previousSibling', 'nextSibling'] as const).filter((side) => {
    const next = nearest(place, side)
    return next && next.nodeName !== 'BR'
  })
  // at the edge of its paragraph it may be an empty line
  return sides.length === 2 || (sides.length === 1 && isTold)
}
