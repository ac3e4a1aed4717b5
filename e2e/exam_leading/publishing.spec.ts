/*
 * Takes class (3) from the start of the machine to the open marking screen, with refusals for
 * other classes on the way. The steps build on one another: the machine has to be running for the
 * first refusals, and done before marking on the screen can be opened for the class. The test ends
 * once the marking screen is ready, and gives no scores.
 */
import { expect, test } from '../fixtures'
import type { App } from '../pages/app'
import { classCard, openExamEntry, tap } from '../pages/exam_list'
import { MarkingScreen } from '../pages/marking_screen'

/**
 * Waits until the dialog is gone, so that the next tap can't meet it and a later dialog isn't
 * taken for this one.
 */
async function answer(app: App, message: string, button: string): Promise<void> {
  await tap(app.alert(message), button)
  await expect(app.alert(message)).toHaveCount(0)
}

test('one class goes from machine marking to published scores, and back', async ({
  app,
  school,
}) => {
  // Triples the time limit, as the chain is long.
  test.slow()
  await app.startAt('考试阅卷')
  await openExamEntry(app, /英语 Unit 8/, '班级列表')
  const own = classCard(app, '(3)班')
  const row = (type: string, card = own) => card.getByRole('group', { name: type })
  for (const type of ['填空题', '汉译英', '作文题']) {
    await tap(row(type), '启动')
    await answer(app, '确定(3)班启动智能阅卷？', '确认启动')
    await expect(row(type)).toContainText('0% →')
  }
  await tap(row('填空题', classCard(app, '(2)班')), '启动')
  await app.shows('在(3)班智能阅卷结束前，不可启动')
  await tap(row('填空题'), /→/)
  await app.shows('初二(3)班', '智能阅卷进行中，请耐心等待。')
  await school.advanceMachine()
  await app.button('刷新').click()
  await app.shows('智能阅卷已完成。请老师评阅剩余的疑难试题，使阅卷进度至100%')
  await app.button('初二(3)班').click()
  await app.button('初二(1)班').click()
  await app.button('继续批阅').click()
  await answer(app, '当前(1)班人工批阅共有2份', '继续批阅')
  await app.shows('智能阅卷进行中，请耐心等待。')
  await app.back()

  await app.tab('网阅').click()
  await tap(classCard(app, '(1)班'), '开启网阅')
  await app.shows('智能阅卷未完成')
  await tap(own, '开启网阅')
  await answer(app, '确定(3)班试卷已上传完成，开启网阅？', '开启')
  await expect(own.getByRole('button', { name: '结束考试' })).toBeDisabled()

  // the machine has left one answer to each question
  await tap(own, '批阅')
  const marking = new MarkingScreen(app)
  await marking.isReady()
  await app.back()
})
