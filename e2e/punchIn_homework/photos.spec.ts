/*
 * Checks that a photo can still be saved and drawn on after it was displayed, with a storage that
 * permits reading and with one that at first does not. The helpers build on each other: `look`
 * opens the photo on which `save` and `drawOn` then act.
 */
import { expect, test } from '../fixtures'
import type { App } from '../pages/app'
import { correct, drawStroke, punchIn, startAtDetail } from '../pages/correcting'

async function look(app: App): Promise<void> {
  await app.button('作业图片').first().click()
  const photo = app.screen.locator('.homework-rotated-photo img').first()
  // An image that is not loaded, or failed to, has a natural width of 0, so being visible would
  // prove too little.
  await expect
    .poll(() => photo.evaluate((image: HTMLImageElement) => image.naturalWidth))
    .not.toBe(0)
}

async function save(app: App): Promise<void> {
  // Held for 700 ms, as a long press brings up the button for saving.
  await app.screen.locator('.homework-rotated-photo').first().click({ delay: 700 })
  await app.button('保存到相册').click()
}

async function drawOn(app: App): Promise<void> {
  await app.button('红笔点评').click()
  await drawStroke(app)
  await app.button('完成').click()
  await app.shows('点评结果已更新至最底部')
}

test('a photo that was looked at can be saved and drawn on', async ({ app }) => {
  await startAtDetail(app, punchIn)
  await correct(app)
  await look(app)
  await save(app)
  await app.shows('图片保存成功')
  await drawOn(app)
})

test('a storage that lets nobody read still shows its photos, and more once it does', async ({
  app,
  sandbox,
}) => {
  const { storage } = sandbox.state
  storage.cors = 'none'
  await startAtDetail(app, punchIn)
  await correct(app)
  await look(app)
  await save(app)
  await app.shows('图片下载失败')
  // the browser still has the photos from before
  storage.cors = 'asked'
  await save(app)
  await app.shows('图片保存成功')
  await drawOn(app)
  // the browser blames the storage
  expect(app.errors.every((error) => error.includes('CORS policy'))).toBe(true)
  app.errors.length = 0
})
