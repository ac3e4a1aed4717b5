/*
 * Follows readings from the recording to handing in, through a reload, a lost save and a later
 * change, and then the playback of marked work. The camera flags apply to the whole file and also
 * make the `context` fixture allow the camera, so that `readAloud` can record. Steps within a test
 * share their work: what is recorded before the reload is expected after it.
 */
import { expect, mediaFlags, test } from '../fixtures'
import type { App } from '../pages/app'
import { tapUntil } from '../pages/touch'
import { cardOf, readAloud, search } from './reading_pages'

test.use({ browserFlags: mediaFlags.camera })

async function submit(app: App): Promise<void> {
  // The first button leads to a second one that confirms, so it is tapped until that one shows.
  await tapUntil(app.button('提交作业'), app.button('提交'))
  await app.button('提交').tap()
}

test('a reading from the host survives a reload and a failed save', async ({ app, school }) => {
  await app.start()
  await app.hostOpens('朗读作答（等待作业）')
  await app.shows('选题')
  await app.back()
  await expect(app.text('选题')).toHaveCount(0)

  // the homework comes before the code of its screen
  await app.reload()
  await app.tab('个人中心').waitFor()
  // The executor runs at once, so `markSent` is set before it is called below.
  let markSent: (() => void) | undefined
  const sent = new Promise<void>((resolve) => (markSent = resolve))
  // Holds back the code of the answer page until the host has sent the homework, so that the
  // message arrives before the page can listen. The route has to be in place before the page is
  // opened.
  await app.page.route(/audio_homework_answer_page/, async (route) => {
    await sent
    await route.continue()
  })
  await app.hostOpens('朗读作答（等待作业）')
  await app.hostOpens('发送朗读作业')
  markSent?.()
  await app.alert('朗读要求').getByRole('button', { name: '我知道了' }).tap()
  await readAloud(app)

  await app.reload()
  await app.tab('个人中心').waitFor()
  await app.hostOpens('朗读作答')
  // The offer to record again shows that the recording outlived the reload.
  await app.shows('点击重录')
  await app.button('选题').tap()
  await app.button('文章二').tap()
  await app.button('提交作业').tap()
  // The second article has no recording yet, so handing in stops and names it.
  await app.shows('文章二未完成，请检查')
  await app.button('点击录音').tap()
  await app.screen.getByAltText('结束录音').waitFor()
  await app.back()
  await app.shows('当前正在录制音频，无法返回')
  // The button matches from `00:02` on, so the recording is not stopped while still empty.
  await app.screen.getByRole('button', { name: /结束录音 00:(0[2-9]|[1-5])/ }).tap()
  await app.shows('我的录音')

  // Each save is dropped until `recover`, so a silent repeat could not rescue the first attempt.
  // The second attempt sends the homework again, yet `url/generate` has been asked only once over
  // both.
  await school.drop('reading/save', { every: true })
  await submit(app)
  await app.shows('可能已提交，请稍后确认')
  await school.recover()
  await submit(app)
  await app.shows('上传成功')
  expect(await school.requests('url/generate')).toHaveLength(1)
})

test('from the search to a reading, its change, and the other rows', async ({ app, school }) => {
  await app.start()
  await app.hostOpens('搜索假期作业')
  await search(app, '数学家')
  await app.button('朗读作业 待提交').tap()
  await app.button('我知道了').tap()
  await readAloud(app)
  await submit(app)
  await app.shows('上传成功')
  await app.back()

  await search(app, '专题')
  await app.button('朗读作业 待批改').tap()
  await app.shows('作业已提交，等待教师批改', '收起')
  await expect(app.screen.getByRole('button', { name: /^播放 \d\d:\d\d$/ }).first()).toBeVisible()
  await app.button('修改作业').tap()
  await readAloud(app, '点击重录')
  // The notice of the first reading must be gone, or the later check would pass on the old one.
  await expect(app.text('上传成功')).toHaveCount(0)
  await submit(app)
  await expect.poll(() => school.requests('reading/save')).toHaveLength(2)
  await app.shows('上传成功')
  await app.back()
  await expect(app.text('选题')).toHaveCount(0)
  await app.back()

  await cardOf(app, '专题十 勾股').getByText('在线练习').tap()
  await expect(app.screen.getByText(/练习将于.*开始/)).toBeVisible()
  await app.button('进入课堂').tap()
  await app.shows('当前设备无法进入直播课堂')
  await cardOf(app, '专题二').getByText('观看视频').tap()
  await app.isAt('/videoHomeworkPage')
})

test('a marked pupil sees both previews; one recording plays at a time', async ({ app }) => {
  await app.start()
  await app.hostOpens('朗读预览（已批改）')
  await app.shows('教师评语')
  await expect(app.button('修改作业')).toHaveCount(0)
  const cell = (name: string) =>
    app.screen.getByRole('article', { name }).getByRole('button', { name: /\d\d:\d\d/ })
  // The full length is read only once it is known. It then serves twice: the text differs from it
  // during playback, and returns to it when the other article starts.
  await expect(cell('文章一')).not.toHaveText('00:00')
  const whole = await cell('文章一').innerText()
  await cell('文章一').tap()
  await expect(cell('文章一')).not.toHaveText(whole)
  await cell('文章二').tap()
  await expect(cell('文章一')).toHaveText(whole)
  await app.back()

  await app.hostOpens('搜索假期作业（已批改）')
  await search(app, '每日计算')
  await app.screen.getByText('打卡任务').tap()
  await app.alert('打卡说明').getByRole('button').tap()
  await app.shows('我完成的作业')
})
