/*
 * Taps twice with a real touch at one fixed point, to see what the second tap does when the first
 * has changed the layout beneath it. The pauses between the two taps range from 150 to 350 ms; a
 * wait of 600 ms then separates one double tap from the next deliberate tap. The last test goes
 * further and holds a finger down while a dialog arrives.
 */
import type { Locator } from '@playwright/test'
import { expect, test } from '../fixtures'
import { openRows, write } from '../pages/account'
import type { App } from '../pages/app'
import { correct, reading, startAtDetail } from '../pages/correcting'
import { classCard, openExamEntry } from '../pages/exam_list'
import { countOf, starting, supervise } from '../pages/supervision'
import { middleOf, sendTouch } from '../pages/touch'

/** Two taps of a finger in one place, whatever lies there by the second. */
async function tapTwice({ page }: App, button: Locator, pause: number): Promise<void> {
  // The point is measured once, before the first tap. Measuring again would follow the button and
  // miss whatever has moved into its place.
  const { x, y } = await middleOf(button)
  await page.touchscreen.tap(x, y)
  await page.waitForTimeout(pause)
  await page.touchscreen.tap(x, y)
}

test('a double tap takes away one picture, and a tap after it the next', async ({ app }) => {
  const pictures = app.screen.getByRole('button', { name: /^删除图片/ })
  await openRows(app, 'teacher', '受理回复', '投诉建议')
  await write(app, '扫描歪了', 3)
  // Of three pictures two must remain: the next one moves up and becomes 删除图片1 under the finger.
  await tapTwice(app, app.button('删除图片1'), 150)
  await expect(pictures).toHaveCount(2)
  // Long enough that the following tap counts as a new one.
  await app.page.waitForTimeout(600)
  await tapTwice(app, app.button('删除图片1'), 300)
  await expect(pictures).toHaveCount(1)
  await app.page.waitForTimeout(600)
  await app.button('删除图片1').tap()
  await expect(pictures).toHaveCount(0)
})

test('a double tap takes away one teacher who was chosen, and opens nothing', async ({ app }) => {
  await supervise(app, '叶婷婷', '指派')
  await starting(app, '题目').click()
  await app.button('12').click()
  await app.button('+ 添加老师').click()
  for (const name of ['董卫民', '林晓岚']) await starting(app, name).click()
  await app.button('确定').click()
  await expect(app.text('选择教师')).toHaveCount(0)
  await countOf(app, '林晓岚').waitFor()
  await tapTwice(app, app.button('删除').first(), 300)
  await expect(app.button('删除')).toHaveCount(1)
  await app.page.waitForTimeout(600)
  // With the last teacher gone, the second tap must not reach 添加老师 and open the chooser.
  await tapTwice(app, app.button('删除'), 300)
  await expect(app.button('删除')).toHaveCount(0)
  await expect(app.button('+ 添加老师')).toBeVisible()
})

test('a double tap begins to edit the ready-made comments, and does not end it', async ({
  app,
}) => {
  await startAtDetail(app, reading)
  await correct(app)
  await app.button('快捷评语').tap()
  await app.hasArrived()
  // If the second tap counted, it would hit 完成 and end the editing; 完成 could then not be tapped
  // below.
  await tapTwice(app, app.button('编辑'), 250)
  await app.page.waitForTimeout(600)
  await app.button('完成').tap()
  await expect(app.button('编辑')).toBeVisible()
})

test('a double tap on 下一题 goes on, though 上一题 comes under the finger', async ({ app }) => {
  await app.startAt('考试阅卷')
  await app.tab('手阅').click()
  await openExamEntry(app, /书写规范/, '异常处理')
  await app.button('处理异常卷（5）').click()
  await app.button('初二(1)班（3）').click()
  await app.button('处理').first().click()
  await app.button('未作答').tap()
  await app.hasArrived()
  // A second tap that took effect would press 上一题 and lead back to the first question.
  await tapTwice(app, app.button('下一题'), 350)
  await app.shows('（第2题）')
})

test.describe('where the answer lies under the button that asks', () => {
  // This window size puts the dialog's confirming button at the height of the button that opens
  // it.
  test.use({ size: { width: 390, height: 986 } })

  test('a second tap, during which the question comes, does not answer it', async ({
    app,
    school,
  }) => {
    await app.startAt('考试阅卷')
    await openExamEntry(app, /英语 Unit 8/, '班级列表')
    await app.tab('网阅').click()
    await app.hasArrived()
    // Holding the reply fixes the order: first tap, finger down again, dialog appears, finger up.
    const reply = await school.hold('validateAIStat')
    const place = await middleOf(classCard(app, '(3)班').getByRole('button', { name: '开启网阅' }))
    await app.page.touchscreen.tap(place.x, place.y)
    await reply.reached()
    // Touch start and end are sent separately, since a tap of the touchscreen would do both at
    // once.
    const input = await app.page.context().newCDPSession(app.page)
    await sendTouch(input, 'touchStart', place)
    await reply.release()
    const question = app.alert('将无法再使用智能阅卷')
    const yes = question.getByRole('button', { name: '开启网阅' })
    await app.hasArrived()
    const { y } = await middleOf(yes)
    // Guards the premise: with the buttons 15 pixels or more apart, the test would prove nothing.
    expect(Math.abs(y - place.y)).toBeLessThan(15)
    await sendTouch(input, 'touchEnd')
    await app.page.waitForTimeout(300)
    await expect(question).toBeVisible()
    // A fresh tap still answers, so the dialog is not simply deaf.
    await yes.tap()
    await expect(question).toHaveCount(0)
  })
})
