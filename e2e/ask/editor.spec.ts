/*
 * Turns, restores and crops a picture in the editor's trial page and then chooses a page style,
 * reading the outcomes from the text the page shows. The picture is 800 × 400 with a red quarter
 * at its top left, so size and corner together tell which way it was turned.
 */
import { expect, tablet, test } from '../fixtures'

test.use({ size: tablet, mode: 'dev' })

test('a picture is turned and cropped, and a page style chosen', async ({ app }) => {
  const corner = app.screen.locator('.advanced-cropper-simple-handler--west-north')
  const edit = async (...buttons: string[]) => {
    await expect(corner).toHaveCount(0)
    await app.openTrial('ask/editor_trial.tsx', 'editor')
    await corner.hover()
    for (const button of buttons) await app.button(button).click()
  }
  await app.start()
  await edit('向右旋转', '保存')
  await app.shows('400 × 800, red: top right')
  await edit('向左旋转', '还原')
  // The hover waits until the frame is there again after the reset, before saving.
  await corner.hover()
  await app.button('保存').click()
  await app.shows('800 × 400, red: top left')

  // the frame is drawn past the red quarter's right edge, and then turns with the picture
  await edit()
  const { x = 0, y = 0 } = (await corner.boundingBox()) ?? {}
  await app.page.mouse.down()
  await app.page.mouse.move(x + 800, y + 15, { steps: 5 })
  await app.page.mouse.up()
  await corner.hover()
  await app.button('向左旋转').click()
  await app.button('保存').click()
  // The crop leaves a part 200 to 399 wide and nearly the full 400 high, and the turn swaps the
  // two. No corner follows the colon, as the red quarter was cut off.
  await expect(app.screen.getByText(/red:/).last()).toHaveText(/^(39\d|400) × [23]\d\d, red:\s*$/)
  await edit('关闭')
  await app.shows('nothing')

  await app.openTrial('ask/editor_trial.tsx', 'style')
  await app.button('暗色').click()
  await expect(app.button('中格纹').locator('img')).toHaveAttribute('src', /dark/)
  await app.button('中格纹').click()
  await app.button('确定').click()
  await app.shows('ff000000 shortGridLine')
})
