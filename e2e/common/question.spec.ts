import type { FrameLocator } from '@playwright/test'
import {
  builtFraction,
  builtRoot,
  lineFigures,
  roadFigures,
} from '../../sandbox/sheets/questions/figures'
import { expect, test } from '../fixtures'
import type { App } from '../pages/app'
import { webPage } from '../pages/web_page'

async function openQuestion(app: App, html: string): Promise<FrameLocator> {
  await app.start()
  await app.page.route('**/question/content/html?*', (route) =>
    route.fulfill({ json: { code: 'SUCCESS', success: true, data: html } }),
  )
  const question = { resourceSource: 'HOLIDAY_COMMON', exampaperId: 1, questionId: '1' }
  await app.openRoute('/QuestionInfoPage', { ...question, questionName: '' })
  return webPage(app, '题目')
}

/** How many lines a paragraph has that begins and ends with text: one or more. */
function linesOf(texts: Element): number {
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
    const box = await shown.getByAltText(name).boundingBox()
    return box ?? { x: NaN, y: NaN, width: NaN, height: NaN }
  }
  await expect(shown.getByAltText('直线AB')).toBeInViewport({ ratio: 1 })
  const [overText, formula] = [await boxOf('直线AB'), await boxOf('y＝(7x－9)÷4')]
  expect(formula.y).toBeGreaterThanOrEqual(overText.y + overText.height)
  expect(formula.height).toBe(40)
  expect((await boxOf('公路')).width).toBeGreaterThan(120)
  await expect(shown.locator('.question-wide', { hasText: '横坐标' })).toHaveClass(/has-right/)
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
  await expect(shown.locator('mjx-container')).toHaveCount(8)
  expect(await shown.locator('p').nth(0).evaluate(linesOf)).toBe(1)
  expect(await shown.locator('p').nth(1).evaluate(linesOf)).toBe(1)
  const boxes = await shown
    .locator('mjx-container')
    .evaluateAll((all) => all.map((one) => one.getBoundingClientRect()))
  const [force, option, x, y] = boxes
    .slice(-4)
    .map(({ left, right, top }) => ({ left, right, top }))
  expect(force?.left).toBeGreaterThan(100)
  expect(option?.left).toBeLessThan(100)
  expect(y).toMatchObject({ top: x?.top })
  expect((y?.left ?? 0) - (x?.right ?? 0)).toBeGreaterThan(8)
})

test('brackets, commas and factors stay with their formulas, and steps below each other @109', async ({
  app,
}) => {
  const texts = Array.from({ length: 8 }, (_, at) => '文'.repeat(15 + at))
  const shown = await openQuestion(
    app,
    texts.map((text) => `<p>${text}（$$x$$），2${builtRoot('3')}</p>`).join('') +
      '<p>原式$$=x+1$$</p><p>$$=3$$．</p>',
  )
  await expect(shown.locator('mjx-container')).toHaveCount(10)
  const parted = await shown
    .locator('.kept-together')
    .evaluateAll((all) =>
      all.filter((one) => new Set(Array.from(one.getClientRects(), ({ top }) => top)).size > 1),
    )
  expect(parted).toHaveLength(0)
  expect((await shown.locator('mjx-container').last().boundingBox())?.x).toBeLessThan(100)
})
