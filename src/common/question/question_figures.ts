/** A picture whose height is `auto` would be drawn out in a flexible row, to the height of the text beside it. */
export const figureStyle = `
  p { margin: 0; }
  p + p { margin-top: 0.4em; }
  img { max-width: 100%; height: fit-content; vertical-align: middle; }
  table { border-collapse: collapse; }
  td, th { padding: 2px 10px; border: 1px solid #dbdfe9; }`

/** Lays a cleaned question out for a screen: its own styles were made for paper and for wide pages. */
export function arrangeFigures(question: HTMLElement): void {
  for (const sheet of question.querySelectorAll('style')) {
    sheet.textContent = bounded(sheet.textContent)
  }
  for (const styled of question.querySelectorAll('[style]')) {
    styled.setAttribute('style', bounded(styled.getAttribute('style') ?? ''))
  }
  for (const { style } of question.querySelectorAll('img')) keepShape(style)
}

/** The frame is as high as its question, so a share of the frame's height would grow without end. */
function bounded(style: string): string {
  return style.replace(/(?<![\w+/])[\d.]+[dsl]?v(?:h|b|max)\b/gi, 'auto')
}

/** A picture that is too wide for the screen is made smaller, not narrower. */
function keepShape(style: CSSStyleDeclaration): void {
  const { width, height } = style
  if (width.endsWith('px') && height.endsWith('px')) {
    style.aspectRatio = `${parseFloat(width)} / ${parseFloat(height)}`
    style.height = 'fit-content'
  } else {
    style.objectFit = 'contain'
  }
}
