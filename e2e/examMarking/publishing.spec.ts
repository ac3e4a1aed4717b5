/*
 * Takes whole classes through the steps of an exam: machine marking, marking on the screen, the
 * end of the exam, published scores, and the way back from each. The first test is one chain on
 * class (3) in which a step needs the state left by the one before, so its parts can't be
 * reordered. The other tests cover notices that stop a change, the handover between two dialogs,
 * and the size of the buttons. app.answer finds a dialog by its text and taps the named button.
 */
import { expect, test } from '../fixtures'
import type { App } from '../pages/app'
import { classCard, openExamEntry } from '../pages/exam_list'
import { MarkingScreen } from '../pages/marking_screen'
import { openMonitor, jointExam, monthlyExam } from '../pages/exam_monitor'
import { expectRoomToTouch, tap } from '../pages/touch'

test('one class goes from machine marking to published scores, and back', async ({
  app,
  school,
}) => {
  await app.startAt('考试阅卷')
  await openExamEntry(app, /英语 Unit 8/, '班级列表')
  const own = classCard(app, '(3)班')
  // Finds one type of question within a card. Three classes show the same types, so the card
  // matters; it is class (3) unless another is given.
  const row = (type: string, card = own) => card.getByRole('group', { name: type })
  for (const type of ['填空题', '汉译英', '作文题']) {
    await tap(row(type), '启动')
    await app.answer('确定(3)班启动智能阅卷？', '确认启动')
    await expect(row(type)).toContainText('0% →')
  }
  await tap(row('填空题', classCard(app, '(2)班')), '启动')
  await app.shows('在(3)班智能阅卷结束前，不可启动')
  await tap(row('填空题'), /→/)
  await app.shows('初二(3)班', '智能阅卷进行中，请耐心等待。')
  // The machine moves on only now, because the refusal for class (2) and the notice of running
  // work above both need it to be unfinished.
  await school.advanceMachine()
  await app.button('刷新').click()
  await app.shows('智能阅卷已完成。请老师评阅剩余的疑难试题，使阅卷进度至100%')
  await app.button('初二(3)班').click()
  await app.button('初二(1)班').click()
  await app.button('继续批阅').click()
  await app.answer('当前(1)班人工批阅共有2份', '继续批阅')
  await app.shows('智能阅卷进行中，请耐心等待。')
  await app.back()

  await app.tab('网阅').click()
  await tap(classCard(app, '(1)班'), '开启网阅')
  await app.shows('智能阅卷未完成')
  await tap(own, '开启网阅')
  await app.answer('确定(3)班试卷已上传完成，开启网阅？', '开启')
  // The exam can't be ended while answers are left. The same button is tapped below, once the card
  // stands at 100%.
  await expect(own.getByRole('button', { name: '结束考试' })).toBeDisabled()

  // the machine has left one answer to each question
  await tap(own, '批阅')
  const marking = new MarkingScreen(app)
  // Each question has a single answer, so every submit finishes the question. The dialog then
  // offers the next one after 9, 10 and 11, and the way back to the list after 12.
  for (const [seq, score] of [
    [9, '2'],
    [10, '0'],
    [11, '4'],
    [12, '8'],
  ] as const) {
    await marking.shows(`第${seq}题（1/1）`)
    await marking.give(score)
    await marking.submit()
    await app.answer('您本题任务量已完成', seq < 12 ? '下一题' : '返回列表')
  }
  await expect(own).toContainText('100%')
  await tap(own, '结束考试')
  await app.answer('确定结束考试？', '结束')
  await tap(own, '公布成绩')
  await app.answer('公布成绩', '仅对学生公布')
  await app.answer('公布后,(3)班学生可查看本次考试成绩', '公布')
  await expect(own).toContainText('已仅对学生公布')
  await app.back()

  await openExamEntry(app, /英语 Unit 8/, '结束考试/公布成绩')
  const batch = app.screen.getByRole('group', { name: '批量操作' })
  await tap(batch, '公布成绩')
  // Class (3) has already been published to students alone, so for the batch that choice is closed
  // and only the wider one is left.
  await expect(app.button('仅对学生公布')).toBeDisabled()
  await app.answer('批量公布成绩', '对学生及家长端公布')
  await app.answer('对应班级学生及家长可查看', '公布')
  await expect(batch).toContainText('1/0/1/4')
  await tap(own, '取消公布')
  await app.answer('当前仅支持统一取消公布', '对学生及家长端取消公布')
  await app.answer('(3)班学生及家长不可查看', '取消公布')
  await tap(batch, '回退未结束')
  await app.answer('现有1个班级已结束考试', '回退')
  // Taking back the publishing and the end of the exam turns 1/0/1/4 into 0/0/0/4: two counts fall
  // to nothing and the last stays.
  await expect(batch).toContainText('0/0/0/4')
  await app.back()

  await openExamEntry(app, /英语 Unit 8/, '班级列表')
  // The machine's results can't be cleared while the class is open for marking on the screen. That
  // has to be taken back first, and then the same button can be tapped.
  await expect(row('作文题').getByRole('button', { name: '回退' })).toBeDisabled()
  await app.tab('网阅').click()
  await tap(own, '回退至未开启')
  await app.answer('本班已批阅记录将被重置', '回退')
  await expect(own).toContainText('开启网阅')
  await app.tab('智能阅卷').click()
  // The share is back in the nineties because the marks given by hand were reset, while the
  // machine's own work is still there.
  await expect(row('作文题')).toContainText(/9\d(\.\d+)?% →/)
  await tap(row('作文题'), '回退')
  await app.answer('将清空本班作文题智能批阅结果', '确认回退')
  await expect(row('作文题')).toContainText('启动')
})

test('the education bureau holds scores back, and a combined exam keeps a class finished', async ({
  app,
}) => {
  await app.startAt('考试阅卷')
  await openExamEntry(app, /区联考/, '班级列表')
  await tap(classCard(app, '(1)班'), '公布成绩')
  // Not awaited yet: the watch must be running before the answer that brings up the second dialog,
  // or the moment of change would be over.
  const change = secondDialog(app)
  await app.answer('公布成绩', '仅对学生公布')
  expect(await change).toEqual({ formerShows: false, opacity: '1' })
  await app.answer('公布后', '公布')
  await app.shows('(1)班的成绩教育局尚未发布')
  await app.back()
  await openExamEntry(app, /初二数学\d+月月考/, '结束考试/公布成绩')
  await tap(app.screen.getByRole('group', { name: '批量操作' }), '回退未结束')
  await app.answer('请先至【考试组合管理】删除本科目', '确定')
})

test('what changes an exam for all has room to touch', async ({ app }) => {
  await openMonitor(app, jointExam, { tab: '教师进度' })
  await expectRoomToTouch(app.screen.getByRole('button', { name: /^(明细|抽样|指派)$/ }))
  await app.tab('质量监控').click()
  await expectRoomToTouch(app.screen.getByRole('listitem').getByRole('button'))
  await app.back()
  for (const entry of ['班级列表', '结束考试/公布成绩']) {
    await openExamEntry(app, monthlyExam, entry)
    await classCard(app, '(1)班').waitFor()
    await app.hasArrived()
    await expectRoomToTouch(app.screen.locator('.class-cards').getByRole('button'))
    await app.back()
    await app.hasArrived()
  }
})

/** How it looks at the moment when it follows the first. */
function secondDialog(app: App) {
  return app.frame.locator('body').evaluate(
    (body) =>
      new Promise((resolve) => {
        // The callback runs after the change to the page but before the browser paints it, so it
        // catches the second dialog as it first appears. It returns early until both dialogs exist
        // and the second has content, then stops watching and resolves once. A former dialog still
        // showing, or a second one fading in, would fail the caller's check.
        new MutationObserver((_, watch) => {
          const [former, second] = body.querySelectorAll('.zv-dialog')
          if (!former || !second?.lastElementChild) return
          watch.disconnect()
          const { opacity } = getComputedStyle(second.lastElementChild)
          resolve({ formerShows: former.checkVisibility(), opacity })
        }).observe(body, { childList: true, subtree: true })
      }),
  )
}
