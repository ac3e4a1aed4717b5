/** A formula in a question, which is still to be typeset. A name of our own: questions come with the attributes of many editors. */
export const formulaPlace = '[data-qor-formula]'

const scripts = 'script[type^="math/"]'
const drawings = '.MathJax, .MathJax_SVG, .MathJax_CHTML, .katex, mjx-container'
const written = '.mathquill-embedded-latex, .language-math'
const told = '[data-latex]:not(img, math *, svg *), [data-w-e-type="formula"], .ql-formula'

/** Finds the formulas that editors and saved pages keep outside the text, and gives each its place there, once. */
export function findStoredFormulas(page: HTMLElement): void {
  for (const script of page.querySelectorAll<HTMLScriptElement>(scripts)) {
    while (
      script.previousElementSibling?.matches('[class*="MathJax"]:not(mjx-container), .MJXc-display')
    ) {
      script.previousElementSibling.remove()
    }
    if (script.type.startsWith('math/mml')) script.outerHTML = script.text
    else putPlace(script, script.text, script.type.includes('display'))
  }
  for (const drawing of page.querySelectorAll(drawings)) {
    const math = drawing.querySelector('math')
    const tex = drawing.querySelector('[data-latex]')?.getAttribute('data-latex')
    if (math) drawing.replaceWith(math)
    else if (tex) putPlace(drawing, tex, drawing.hasAttribute('display'))
  }
  for (const element of page.querySelectorAll(written)) {
    if (element.querySelector('math')) continue
    const program = element.closest('pre')
    putPlace(program ?? element, element.textContent, program !== null)
  }
  for (const element of page.querySelectorAll<HTMLElement>(told)) {
    const tex = element.dataset['latex'] ?? element.dataset['value']
    const isEmpty = element.textContent.trim() === '' && !element.querySelector('img, math, svg')
    if (!tex || !isEmpty) continue
    // a box of its own stays one
    element.dataset['qorFormula'] = element.matches('div, p, [data-qor-blank]') ? 'line' : 'text'
    element.textContent = tex
  }
}

function putPlace(former: Element, tex: string, isOnOwnLine: boolean): void {
  const place = former.ownerDocument.createElement('span')
  place.dataset['qorFormula'] = isOnOwnLine ? 'line' : 'text'
  place.textContent = tex
  former.replaceWith(place)
}
