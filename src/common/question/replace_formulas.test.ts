/*
 * Checks which pieces of HTML replaceFormulas hands to its renderer and which it leaves as they
 * are, such as prices, spreadsheet cells, code and attributes.
 */
import { expect, test } from 'vitest'
import { replaceFormulas } from './replace_formulas'

// A row without a result passes undefined, which the default parameter turns into the html itself:
// nothing may change there.
test.each([
  [String.raw`<p>若 \(a<b\)，\(b>c\)</p>`, '<p>若 «a<b»，«b>c»</p>'],
  [String.raw`\[\frac12\]$$x$$`, String.raw`【\frac12】【x】`],
  ['$5 和 $8', '$5 和 $8'],
  [
    '<p>每米 $5，其余每米 $8，若$x^2=4$，共$n$元</p>',
    '<p>每米 $5，其余每米 $8，若«x^2=4»，共«n»元</p>',
  ],
  ['It was $25 in 2010, but others paid 30$ or more.', undefined],
  ['<p>甲$5元，乙$9</p><p>$ x $</p>', undefined],
  [
    String.raw`$\text{当 $x>0$ 时}$和$S_{阴}=\frac{1}{2}$`,
    String.raw`«\text{当 $x>0$ 时}»和«S_{阴}=\frac{1}{2}»`,
  ],
  [
    String.raw`<p>$R=10\Omega $，$F_{合}=ma$；=SUM($A$1:$B$3)，=$B3/$F$8</p>`,
    String.raw`<p>«R=10\Omega »，«F_{合}=ma»；=SUM($A$1:$B$3)，=$B3/$F$8</p>`,
  ],
  [String.raw`\begin{cases}x=1\\y=2\end{cases}`, String.raw`【\begin{cases}x=1\\y=2\end{cases}】`],
  [String.raw`<pre>$a=$b; \(c\)</pre><code>re = "\[a\]"</code>`, undefined],
  ['<p>$$</p><p>$$</p>', '<p>$$</p><p>$$</p>'],
  [String.raw`<img alt="\(x\)"><math><mi>\(y\)</mi></math>`, undefined],
])('the formulas of %s', (html, replaced = html) => {
  // The brackets show the flag too: 【】 for a formula on its own line, «» for one in the text.
  expect(replaceFormulas(html, (tex, own) => (own ? `【${tex}】` : `«${tex}»`))).toBe(replaced)
})
