/*
 * Feeds question HTML, as different editors store it, to the question page and measures what comes
 * out. openQuestion replaces the server's reply with the given HTML; the tests then wait for the
 * number of rendered formulas before they read any positions, since boxes taken earlier would be
 * those of unfinished text. Tests compare either geometry (same line, below, at the left) or the
 * MathML that was recognised in the markup.
 */
import type { FrameLocator } from '@playwright/test'
import {
  builtFraction,
  builtRoot,
  builtTable,
  lineFigures,
  roadFigures,
} from '../../sandbox/sheets/questions/figures'
import { expect, test } from '../fixtures'
import type { App } from '../pages/app'
import { webPage } from '../pages/web_page'

async function openQuestion(app: App, html: string): Promise<FrameLocator> {
  await app.start()
  // The route stands before the page opens, so the first request for content already gets the
  // test's HTML.
  await app.page.route('**/question/content/html?*', (route) =>
    route.fulfill({ json: { code: 'SUCCESS', success: true, data: html } }),
  )
  const question = { resourceSource: 'HOLIDAY_COMMON', exampaperId: 1, questionId: '1' }
  await app.openRoute('/QuestionInfoPage', { ...question, questionName: '' })
  return webPage(app, '题目')
}

/** How many lines a paragraph has that begins and ends with text: one or more. */
function linesOf(texts: Element): number {
  // Compares the tops of the first and last child: equal tops give a set of size 1, so one line;
  // different tops give 2, however many lines lie between.
  const range = document.createRange()
  const tops = [texts.firstChild, texts.lastChild].map((text) => {
    range.selectNodeContents(text ?? texts)
    return range.getBoundingClientRect().top
  })
  return new Set(tops).size
}

test('figures and tables of text programs come out whole on a phone @109', async ({ app }) => {
  const shown = await openQuestion(app, roadFigures + lineFigures)
  const boxOf = async (name: string) => {
    // A missing box becomes NaN, with which each comparison below fails instead of passing by
    // chance.
    const box = await shown.getByAltText(name).boundingBox()
    return box ?? { x: NaN, y: NaN, width: NaN, height: NaN }
  }
  await expect(shown.getByAltText('直线AB')).toBeInViewport({ ratio: 1 })
  const [overText, formula] = [await boxOf('直线AB'), await boxOf('y＝(7x－9)÷4')]
  // The formula must start where the figure ends or lower, so the two do not overlap.
  expect(formula.y).toBeGreaterThanOrEqual(overText.y + overText.height)
  expect(formula.height).toBe(40)
  expect((await boxOf('公路')).width).toBeGreaterThan(120)
  await expect(shown.locator('.question-wide', { hasText: '横坐标' })).toHaveClass(/has-right/)
  // A range over text yields a rectangle per line, so a single one means the number was not broken
  // after its minus sign.
  const lines = await shown.getByText('－5.75').evaluate((cell) => {
    const text = document.createRange()
    text.selectNodeContents(cell)
    return text.getClientRects().length
  })
  expect(lines).toBe(1)
})

test('formulas stand in their text as in a textbook @109', async ({ app }) => {
  const shown = await openQuestion(
    app,
    String.raw`<p>设正整数$$a$$，\[b\]满足$$a=\frac{b}{2}$$，求$$b$$的值</p>
    <p>化简${builtFraction('1', `1＋${builtRoot(builtFraction('1', 'x'))}`)}的结果</p>
    <p>$$F=ma$$．</p><ul><li>$$a$$</li></ul><div>\[x=2\]\[y=1\]</div>`,
  )
  // Nine formulas: four in the first sentence, one nested fraction in the second, then F=ma, the
  // option, and the two in the last box.
  await expect(shown.locator('mjx-container')).toHaveCount(9)
  expect(await shown.locator('p').nth(0).evaluate(linesOf)).toBe(1)
  expect(await shown.locator('p').nth(1).evaluate(linesOf)).toBe(1)
  const boxes = await shown
    .locator('mjx-container')
    .evaluateAll((all) => all.map((one) => one.getBoundingClientRect()))
  // The last four in document order are F=ma, the option, x=2 and y=1.
  const [force, option, x, y] = boxes
    .slice(-4)
    .map(({ left, right, top }) => ({ left, right, top }))
  // A formula alone in its paragraph is set in from the left, even with a full stop after it,
  // while one in a list item stays at the left.
  expect(force?.left).toBeGreaterThan(100)
  expect(option?.left).toBeLessThan(100)
  // Two display formulas in one box share a line, with a gap of more than 8 pixels.
  expect(y).toMatchObject({ top: x?.top })
  expect((y?.left ?? 0) - (x?.right ?? 0)).toBeGreaterThan(8)
})

test('brackets, commas and factors stay with their formulas, and steps below each other @109', async ({
  app,
}) => {
  // Lengths from 15 to 22 characters shift the end of the line step by step, so that it falls at
  // different places around the bracket and the root.
  const texts = Array.from({ length: 8 }, (_, at) => '文'.repeat(15 + at))
  const shown = await openQuestion(
    app,
    texts.map((text) => `<p>${text}（$$x$$），2${builtRoot('3')}</p>`).join('') +
      '<p>原式$$=x+1$$</p><p>$$=3$$．</p>',
  )
  // Two formulas in each of 8 paragraphs, and the two steps: 18.
  await expect(shown.locator('mjx-container')).toHaveCount(18)
  // Finds groups whose rectangles have more than one top, which means that a line break split
  // them.
  const parted = await shown
    .locator('.kept-together')
    .evaluateAll((all) =>
      all.filter((one) => new Set(Array.from(one.getClientRects(), ({ top }) => top)).size > 1),
    )
  expect(parted).toHaveLength(0)
  expect((await shown.locator('mjx-container').last().boundingBox())?.x).toBeLessThan(100)
})

/**
 * A sign that exists just as a background picture; its file name is the one hint at what it shows.
 */
const sign = (name: string) =>
  `<div style="background:url(https://bank.example/10.25/${name}.png)"></div>`
const above = (upper: string, lower: string) =>
  builtTable(`<tr><td>${upper}</td></tr><tr><td>${lower}</td></tr>`)
const beside = (...cells: string[]) =>
  builtTable(`<tr>${cells.map((cell) => `<td>${cell}</td>`).join('')}</tr>`)
/**
 * A cell with a top border stands for a drawn line; its dot is filler and must not turn up in the
 * formula.
 */
const line = '<div style="border-top:1px solid">.</div>'

/**
 * Maps markup to the MathML expected from it. Keys and values are later compared by position, so
 * the order of entries matters, and two entries with equal markup would merge into one.
 */
const builtFormulas = {
  [above(sign('8594'), 'AB')]: '<mover><mi>AB</mi><mo>→</mo></mover>',
  [above(sign('94'), 'AB')]: '<mover><mi>AB</mi><mo>⏜</mo></mover>',
  [above(line, 'x')]: '<mover><mi>x</mi><mo>¯</mo></mover>',
  [builtTable(
    `<tr><td>3</td><td rowspan="2" style="border-top:1px solid">a</td></tr><tr><td>${sign('r')}</td></tr>`,
  )]: '<mroot><mi>a</mi><mn>3</mn></mroot>',
  [beside(sign('123L'), above('x＋y＝1', 'x＝2'), '')]:
    '<mo>{</mo><mtable><mtr><mtd><mi>x</mi><mo>+</mo><mi>y</mi><mo>=</mo><mn>1</mn></mtd></mtr>' +
    '<mtr><mtd><mi>x</mi><mo>=</mo><mn>2</mn></mtd></mtr></mtable>',
  [`${beside(sign('40'), builtFraction('1', 'b<sub>2</sub>'), sign('41'))}<sup><u></u></sup>`]:
    '<msup><mo>(</mo><mfrac><mn>1</mn><msub><mi>b</mi><mn>2</mn></msub></mfrac><mo>)</mo><mtext>____</mtext></msup>',
  [beside('C', '<div>3</div><div>6</div>')]: '<msubsup><mi>C</mi><mn>6</mn><mn>3</mn></msubsup>',
  [builtTable('<tr><td>n</td></tr><tr><td>Σ</td></tr><tr><td>i</td></tr>')]:
    '<munderover><mo>∑</mo><mi>i</mi><mi>n</mi></munderover>',
  [above('x　x≠0', 'if so')]:
    '<mtable><mtr><mtd><mi>x</mi><mtext>　</mtext><mi>x</mi><mo>≠</mo><mn>0</mn></mtd></mtr>' +
    '<mtr><mtd><mi>if so</mi></mtd></mtr></mtable>',
  [builtFraction('<span style="text-decoration:underline">&nbsp;</span>', '8')]:
    '<mfrac><mtext>____</mtext><mn>8</mn></mfrac>',
  [above('lim', 'n→∞')]: '<munder><mi>lim</mi><mi>n</mi><mo>→</mo><mi>∞</mi></munder>',
  [builtFraction(above('点燃', line), '&nbsp;')]: '<mover><mo>=</mo><mtext>点燃</mtext></mover>',
  [above('高温', '⇌')]: '<mover><mo>⇌</mo><mtext>高温</mtext></mover>',
}

test('formulas that are built of tables say what their author wrote @109', async ({ app }) => {
  // A picture name that no rule knows: its table must stay as it is rather than become a wrong
  // formula.
  const unknown = above(sign('6bd6a7'), 'AB')
  const built = Object.keys(builtFormulas).map((formula) => `<p>${formula}</p>`)
  const shown = await openQuestion(
    app,
    `${built.join('')}<div>向量${unknown}与${builtFraction('$x$', '2')}</div>`,
  )
  // The extra one is $x$, inside a fraction that remains a table.
  await expect(shown.locator('mjx-container')).toHaveCount(built.length + 1)
  // Grouping and spacing elements are dropped, as they do not change what a formula says.
  const read = await shown
    .locator('p math')
    .evaluateAll((all) =>
      all.map((math) => math.innerHTML.replace(/<\/?(mrow|mpadded)\b[^>]*>/g, '')),
    )
  // Removes attributes: from a space up to the closing bracket of a tag. The space in "if so"
  // stays, because a new tag begins before any closing bracket.
  expect(read.map((math) => math.replace(/ [^<>]*(?=>)/g, ''))).toEqual(
    Object.values(builtFormulas),
  )
  const tables = shown.locator('div > span > table')
  await expect(tables.first().locator('[style*="6bd6a7"]')).toBeAttached()
  const [first, second] = await tables.evaluateAll((all) =>
    all.map((one) => one.getBoundingClientRect().right),
  )
  // The second table must reach further right than the first; if it were missing, the comparison
  // would fail too.
  expect(second).toBeGreaterThan(first ?? NaN)
})

/**
 * One formula in two notations, so the forms below differ in their wrapping and not in what they
 * say.
 */
const tex = String.raw`v=\frac{s}{t}`
const math = '<math><mi>v</mi><mo>=</mo><mfrac><mi>s</mi><mi>t</mi></mfrac></math>'

test('a formula shows once, in whatever form an editor has stored it', async ({ app }) => {
  // Several forms carry a ready-made rendering, v=st, next to the source. It must vanish, or the
  // formula would show twice.
  const forms = [
    `<span data-w-e-type="formula" data-value="${tex}"></span>`,
    `<span data-latex="${tex}"></span>`,
    `<span data-latex="\\begin{cases}a<1\\\\b>2\\end{cases}"></span>`,
    `<span class="ql-formula" data-value="${tex}"></span>`,
    `<span class="MathJax_Preview"></span><span class="MathJax">v=st</span><script type="math/tex">${tex}</script>`,
    `<span class="mjx-chtml MJXc-display">v=st</span><script type="math/tex">${tex}</script>`,
    `<script type="math/mml">${math}</script>`,
    `<span class="mathquill-embedded-latex">${tex}</span>`,
    `<code class="language-math">${tex}</code>`,
    `<code class="language-math"><span class="katex">${math}<span>v=st</span></span></code>`,
    `<mjx-container><svg><g data-latex="${tex}"></g></svg></mjx-container>`,
    `<mjx-container><svg width="40"></svg><mjx-assistive-mml>${math}</mjx-assistive-mml></mjx-container>`,
    `<span class="katex"><span class="katex-mathml">${math}</span><span class="katex-html">v=st</span></span>`,
  ]
  const shown = await openQuestion(app, forms.map((form) => `<p>由${form}得</p>`).join(''))
  await expect(shown.locator('mjx-container')).toHaveCount(forms.length)
  const texts = await shown.locator('p').evaluateAll((all) =>
    all.map((one) => {
      // Takes out one formula per paragraph. A leftover rendering or source would remain in the
      // text and spoil the comparison with 由·得.
      one.querySelector('mjx-container')?.replaceWith('·')
      return one.textContent
    }),
  )
  expect(texts).toEqual(forms.map(() => '由·得'))
})

test('formulas that an editor keeps in boxes of their own stand below each other', async ({
  app,
}) => {
  // The boxes have no text, just an attribute, so their block layout has to survive the
  // conversion.
  const boxes = ['x=2', 'y=1'].map((formula) => `<div data-latex="${formula}"></div>`)
  const shown = await openQuestion(app, `<p>解：</p>${boxes.join('')}`)
  await expect(shown.locator('mjx-container')).toHaveCount(2)
  const [x, y] = await shown
    .locator('mjx-container')
    .evaluateAll((all) => all.map((one) => one.getBoundingClientRect()))
  // Starting below the bottom of the first rules out that both share a line.
  expect(y?.top).toBeGreaterThan(x?.bottom ?? NaN)
})

test('an empty box in a sentence is a blank to fill in, and one between paragraphs a gap', async ({
  app,
}) => {
  // The same markup serves in all places, so its surroundings alone decide what it means.
  const box = '<div>&nbsp;</div>'
  const shown = await openQuestion(
    app,
    `<p>水的沸点是${box}℃，冰的熔点是${box}</p>${box}<div>第二段．${box}</div>
    <div>题干<div class="clear"></div>图<div style="height:9px"></div>注<br>${box}说明</div>`,
  )
  // Two blanks, both in the first sentence; the boxes after a full stop or a line break give none.
  await expect(shown.locator('u')).toHaveCount(2)
  // An HTML parser ends a paragraph at a div, yet the sentence must come out as one p on one line.
  expect(await shown.locator('p').evaluate(linesOf)).toBe(1)
  // The list also fixes the number of boxes: the gap, the second paragraph without its empty box,
  // and the last one.
  await expect(shown.locator('main > div')).toHaveText(['', '第二段．', /题干/])
})

test('an option has its formula at the left, also when its letter lies in a box of its own', async ({
  app,
}) => {
  const shown = await openQuestion(app, '<div><span>A．</span><div><p>$$x$$</p></div></div>')
  // Alone in its p the formula would count as a displayed one and move to the right; the letter
  // before it makes it an option.
  expect((await shown.locator('mjx-container').boundingBox())?.x).toBeLessThan(100)
})
