/*
 * Corrects three readings in a row with a camera and microphone set-up of the browser, and checks
 * the stored reviews. In the first round one save is refused and the load of the next reading is
 * dropped, so the loop also proves that the work survives both.
 */
import { expect, mediaFlags, test } from '../fixtures'
import { correct, reading, recordVoice, rows, startAtDetail, worksOf } from '../pages/correcting'

test.use({ browserFlags: mediaFlags.camera })

const marking = 'homework/teacher/holiday/marking'

test('three readings get a voice comment each, though a save and a load fail', async ({
  app,
  school,
  sandbox,
}) => {
  const works = worksOf(sandbox, reading).slice(0, 3)
  await startAtDetail(app, reading)
  const first = await correct(app)
  // The button's name changes while it plays, so the pattern takes both names and the places stay
  // the same.
  const cells = app.screen.getByRole('article').getByRole('button', { name: /播放|停止/ })
  await expect(cells.first()).toHaveText(/\d/)
  const length = await cells.first().innerText()
  await cells.first().click()
  await expect(cells.first()).not.toHaveText(length)
  // Playing another cell has to stop the first, whose text goes back to its length.
  await cells.last().click()
  await expect(cells.first()).toHaveText(length)

  const busy = { code: 'FAILURE', msg: '系统繁忙' }
  await school.refuse(`POST ${marking}/saveReadingMarkingInfo`, busy)
  for (const [at, { student }] of works.entries()) {
    await app.shows(`${student.name}的作业`)
    await recordVoice(app)
    await app.button('A').click()
    await app.button('快捷评语').click()
    await app.button('完成得很棒，继续保持。').click()
    if (at === 0) {
      await app.button('完成批改').click()
      await app.shows(busy.msg)
      // Set only now, so that it hits the load after the repeated save.
      await school.drop(`GET ${marking}/stuReadingInfo`)
    }
    await app.button('完成批改').click()
    if (at === 0) {
      await app.button('重新加载').waitFor()
      await expect(app.button('完成批改')).toBeDisabled()
      await app.button('重新加载').click()
    }
  }
  await app.shows('作业已打回，未修正')
  await app.back()
  await expect(rows(app, '已批改').first()).toContainText(first)

  const reviews = works.map(({ review }) => review)
  const review = { level: 2, comment: '完成得很棒，继续保持。', voiceUrls: [expect.any(String)] }
  expect(reviews).toMatchObject([review, review, review])
  expect(new Set(reviews.flatMap((one) => one?.voiceUrls)).size).toBe(3)
  // Four saves were tried but three recordings uploaded: the repeated save uses the one already
  // stored.
  expect(await school.requests('PUT storage')).toHaveLength(3)
})
