/*
 * Takes an auditor through the list of plans, the decisions on videos and a dialog on an upright
 * tablet. Replies are held, refused or dropped to see what the pages show in between: a late
 * answer to an older search, a decision under way, a lost save. The second test is one long
 * history, in which the records read near the end depend on the decisions saved before.
 */
import { expect, tablet, test } from '../fixtures'
import { question } from '../pages/ask_lists'
import { Player } from '../pages/player'
import { tapUntil } from '../pages/touch'
import { byQuestion, card, link, openAudit } from './video_pages'

test('an auditor pages, filters and searches the plans', async ({ app, school }) => {
  const plans = app.screen.getByRole('button', { name: '视频总量' })
  await openAudit(app)
  await expect(plans).toHaveCount(20)
  // The list begins with 20 plans, and reaching the last one brings more.
  await plans.last().scrollIntoViewIfNeeded()
  await app.shows('古诗词诵读微课')

  await app.button('筛选').click()
  await app.screen.getByLabel('语文').check()
  // Choosing a year resets the subject: 语文 is no longer offered and 全部学科 is checked again. The
  // subject that counts is therefore picked afterwards.
  await app.screen.getByLabel('初三').check()
  await expect(app.screen.getByLabel('全部学科')).toBeChecked()
  await expect(app.screen.getByLabel('语文')).toHaveCount(0)
  await app.screen.getByLabel('英语').check()
  await app.button('确定').click()
  await expect(plans).toHaveCount(3)
  await expect(app.screen.getByRole('dialog')).toHaveCount(0)
  await app.button('筛选').click()
  // A cancelled choice must change nothing, which shows below when clearing the search brings back
  // the same 3 plans.
  await app.screen.getByLabel('初一').check()
  await app.button('取消').click()

  const search = app.screen.getByRole('searchbox')
  // The answer to the first search is held until the second has shown its result. Arriving late,
  // it must not disturb the filter or the list.
  const slow = await school.hold('myAuditList')
  await search.fill('从句')
  await search.press('Enter')
  await slow.reached()
  await search.fill('书信')
  await search.press('Enter')
  await expect(plans).toHaveText([/中考书信写作微课纯视频视频总量\/已审\/待审: 2\/1\/1/])
  await slow.release()
  await app.button('清除').click()
  await expect(plans).toHaveCount(3)
})

test('a video is failed, passed and given a note', async ({ app, school }) => {
  const video = '【小题视频】 第1题 - 审题与思路'
  const note = app.screen.getByPlaceholder('请输入审核意见')
  const decide = async (decision: string, text: string) => {
    await app.button(decision).click()
    await note.fill(text)
    await app.button('确定').click()
  }
  await openAudit(app, byQuestion)
  await card(app, video).click()
  await new Player(app).plays('fractions')
  await app.button('不通过').click()
  await note.fill('  ')
  await expect(app.button('确定')).toBeDisabled()
  // The first tap outside has to take the focus from the field. Further taps are repeated until
  // the dialog has gone.
  await app.page.touchscreen.tap(200, 100)
  await expect(note).not.toBeFocused()
  await expect(async () => {
    await app.page.touchscreen.tap(200, 100)
    await expect(note).toHaveCount(0, { timeout: 500 })
  }).toPass()

  // one decision at a time
  const reply = await school.hold('review/save')
  await tapUntil(app.button('不通过'), note)
  await note.fill('缺少验根')
  await app.button('确定').click()
  await reply.reached()
  await expect(app.screen.getByRole('status', { name: '加载中' })).toBeVisible()
  await expect(app.button('通过')).toBeDisabled()
  // what the cards said before is gone with the decision
  const renewal = await school.hold('reviewinfo')
  // The next request is already set to be held, because the reply released here lets the page
  // renew its cards, and a later hold could miss that.
  await reply.release()
  await app.shows('提交成功')
  await renewal.reached()
  await expect(card(app, video)).toHaveCount(0)
  await expect(app.button('已删除')).toBeDisabled()
  await renewal.release()
  await expect(card(app, video)).toContainText('不通过更多意见：缺少验根')

  // also without a play authorisation
  await school.refuse('holidayvideo/playauth', { code: 'FAILURE', msg: '视频服务繁忙' })
  await card(app, video).click()
  await app.shows('视频服务繁忙')
  await decide('通过', '')
  // Passed without an opinion, the card has nothing after 更多, so the earlier 缺少验根 is gone too.
  await expect(card(app, video)).toContainText(/原题通过更多$/)

  await card(app, '规范解答示范').click()
  await expect(app.button('通过')).toHaveCount(0)
  await school.drop('review/save')
  await decide('追加说明', '已推荐')
  await app.shows('请检查您的网络连接', '视频列表')

  await link(app, video, '更多').click()
  // Exactly two records, the newer first. The empty opinion is written as `-`.
  await expect(app.screen.getByRole('listitem')).toHaveText([
    /何俊峰 操作 通过意见：-$/,
    /何俊峰 操作 不通过意见：缺少验根$/,
  ])
  await app.button('关闭').click()
  await link(app, video, '查看原题').click()
  await expect(question(app)).not.toBeEmpty()
  await app.back()
  await app.button('已删除').click()
  await expect(card(app, '试录')).toContainText(/删除人：林晓岚 \d{4}\.\d\d\.\d\d .*画面模糊/)
})

test.describe('on an upright tablet', () => {
  const upright = { width: tablet.height, height: tablet.width }
  test.use({ size: upright })

  test('the keyboard leaves the page behind a dialog as it is', async ({ app }) => {
    await openAudit(app, byQuestion)
    await card(app, '规范解答示范').click()
    const player = app.screen.locator('.video-player')
    await player.waitFor()
    // Measured only after the page has arrived, since a page still moving would give another
    // position.
    await app.hasArrived()
    const before = await player.boundingBox()
    await app.button('追加说明').click()
    await app.screen.getByPlaceholder('请输入审核意见').click()
    // The lower window takes the part of the keyboard. The dialog's button must move above 700,
    // while the player behind keeps its place and size.
    await app.page.setViewportSize({ width: upright.width, height: 700 })
    const confirm = app.button('确定')
    await expect.poll(async () => (await confirm.boundingBox())?.y).toBeLessThan(700)
    expect(await player.boundingBox()).toEqual(before)
  })
})
