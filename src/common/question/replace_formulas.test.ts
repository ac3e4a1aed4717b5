import { expect, test } from 'vitest'
import { replaceFormulas } from './replace_formulas'

test.each([
  [String.raw`<p>若 \(a<b\)，\(b>c\)</p>`, '<p>若 «a<b»，«b>c»</p>'],
  [String.raw`\[\frac12\]$$x$$`, String.raw`【\frac12】【x】`],
  ['$5 和 $8', '$5 和 $8'],
  ['<p>$$</p><p>$$</p>', '<p>$$</p><p>$$</p>'],
  [String.raw`<img alt="\(x\)"><math><mi>\(y\)</mi></math>`, undefined],
])('the formulas of %s', (html, replaced = html) => {
  expect(replaceFormulas(html, (tex, own) => (own ? `【${tex}】` : `«${tex}»`))).toBe(replaced)
})
