/*
 * Takes one announcement through its life in the browser: a refused upload, a refused save,
 * publishing, an edit and deletion. `school` causes the refusals and also lists the requests that
 * arrived, so the test checks what was sent as well as what is shown.
 */
import type { Locator } from '@playwright/test'
import { expect, test } from '../fixtures'
import { write } from '../pages/account'
import { tapUntil } from '../pages/touch'
import { noticeCards, openAnnouncements } from './announcement_pages'

const notice = 'holidayvideo/teacher/holidayvideo/notice'

test('an announcement is published whole or not at all, changed and deleted', async ({
  app,
  school,
}) => {
  const sent = async (verb: string) =>
    (await school.requests(notice)).filter((one) => one.verb === verb)
  const newest = noticeCards(app).first()
  const text = '明晚七点答疑'
  const publish = (arrived: Locator) => tapUntil(app.button('发布'), arrived)
  await openAnnouncements(app)
  await app.button('发布公告').click()
  await expect(app.button('发布')).toBeDisabled()
  // One character above the limit of 150.
  await app.screen.getByRole('textbox').fill('长'.repeat(151))
  await app.shows('最多可输入150字')
  await write(app, text, 2)

  await school.refuse('PUT storage', { code: 'FAILURE', msg: '' })
  await publish(app.text('上传失败,请稍后再试'))
  // The upload comes first, so its failure must leave no announcement without pictures behind.
  expect(await sent('POST')).toEqual([])
  await school.refuse(notice, { code: 'FAILURE', msg: '请稍后再发布' })
  await publish(app.text('请稍后再发布'))
  // Counted after the refused save. The same count after publishing proves that the retry uses the
  // pictures already uploaded.
  const uploads = (await school.requests('url/generate')).length
  await publish(newest.getByText(text))
  // Three were there before, the number that deletion returns to.
  await expect(noticeCards(app)).toHaveCount(4)
  await expect(newest).toContainText(text)
  await expect(newest.getByRole('button', { name: '图片' })).toHaveCount(2)
  expect(await school.requests('url/generate')).toHaveLength(uploads)

  await newest.getByRole('button', { name: '编辑' }).click()
  await app.button('删除图片1').click()
  await app.button('发布').click()
  await expect(newest.getByRole('button', { name: '图片' })).toHaveCount(1)
  expect(await sent('PUT')).toHaveLength(1)

  await newest.getByRole('button', { name: '删除' }).click()
  await app.button('确定删除').click()
  await expect(noticeCards(app)).toHaveCount(3)
  await expect(app.text(text)).toHaveCount(0)
})
