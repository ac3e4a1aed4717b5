import { lineFigures, roadFigures } from '../../sandbox/sheets/questions/figures'
import { expect, test } from '../fixtures'
import { webPage } from '../pages/web_page'

test('figures and tables of text programs come out whole on a phone @109', async ({ app }) => {
  await app.start()
  await app.page.route('**/question/content/html?*', (route) =>
    route.fulfill({ json: { code: 'SUCCESS', success: true, data: roadFigures + lineFigures } }),
  )
  const question = { resourceSource: 'HOLIDAY_COMMON', exampaperId: 1, questionId: '1' }
  await app.openRoute('/QuestionInfoPage', { ...question, questionName: '' })
  const shown = webPage(app, '题目')
  const boxOf = async (name: string) => {
    const box = await shown.getByAltText(name).boundingBox()
    return box ?? { x: NaN, y: NaN, width: NaN, height: NaN }
  }
  await expect(shown.getByAltText('直线AB')).toBeInViewport({ ratio: 1 })
  const [overText, formula] = [await boxOf('直线AB'), await boxOf('y＝(7x－9)÷4')]
  expect(formula.y).toBeGreaterThanOrEqual(overText.y + overText.height)
  expect(formula.height).toBe(40)
  expect((await boxOf('公路')).width).toBeGreaterThan(120)
  const lines = await shown.getByText('－5.75').evaluate((cell) => {
    const text = document.createRange()
    text.selectNodeContents(cell)
    return text.getClientRects().length
  })
  expect(lines).toBe(1)
})
