/*
 * Drives the list of classwork in the browser and compares what it shows with what the sandbox has
 * stored. The tests change the stored state by taps in the app or by `school.call`, which acts as
 * the teacher without the page, and read it back through `ClassworkCommands`. A failure is set up
 * with `school.refuse` or `school.drop` just before the tap whose request it has to hit, and a
 * later try then gets through, so the order of these calls matters.
 */
import type { Locator } from '@playwright/test'
import { ClassworkCommands } from '../../sandbox/classwork/classwork_commands'
import { expect, test } from '../fixtures'
import type { App } from '../pages/app'
import {
  chooseOfClasswork,
  classCard,
  firstClasswork,
  startAtClasses,
} from '../pages/classwork_list'
import { tapUntil } from '../pages/touch'

/** Taps an operation, and answers its question. */
function operateIn(app: App) {
  // The answer is matched exactly because Playwright otherwise takes a part of a name: 公布 would
  // also fit 取消公布. The wait at the end keeps the next operation from finding this question still
  // open.
  return async (where: Locator, name: string, question: string, answer: string) => {
    await tapUntil(where.getByRole('button', { name }), app.alert(question))
    await app.alert(question).getByRole('button', { name: answer, exact: true }).click()
    await expect(app.alert(question)).toBeHidden()
  }
}

test('the list of classwork: a second page, the filter, handbooks, and a fresh start', async ({
  app,
  school,
}) => {
  await app.startAt('作业批改')
  await app.shows(firstClasswork, '重开作业', '班级列表')
  await app.text('上拉加载更多').scrollIntoViewIfNeeded()
  await app.shows('与三角形有关的线段 课时作业', '没有更多数据了')

  await app.button('全部学科').click()
  await app.button('数学').click()
  await app.button('全部年级').click()
  await app.button('初三').click()
  await app.shows('一元二次方程复习作业')
  // The filter must take away what doesn't fit as well as show what does.
  await expect(app.text(firstClasswork)).toBeHidden()

  // A visit to another tab is enough to reset the filter: the first classwork and 全部年级 are back.
  await app.tab('个人中心').click()
  await app.tab('作业批改').click()
  await app.shows(firstClasswork, '全部年级')
  await expect(app.button('下载记录')).toBeHidden()
  await app.text('高效复习手册').click()
  await app.shows('仅支持平板提交', '个性化错题')
  await expect(app.button('下载记录')).toBeVisible()
  await chooseOfClasswork(app, '分式典例精练', '下载')
  await app.button('确定下载').click()
  // The page shows nothing to wait for after the tap, so the requests are polled. The list must
  // match in length too: exactly one download is asked for.
  await expect
    .poll(() => school.requests('recommendDownload'))
    .toMatchObject([{ code: 'SUCCESS', params: { userType: 'student' } }])
})

test('one class of three is finished and published; then all, and back again', async ({
  app,
  school,
  sandbox,
}) => {
  const commands = sandbox.state.part(ClassworkCommands)
  // A function, so that each call reads the stages as they are at that moment.
  const stages = () => commands.stored(firstClasswork).classes.map(({ stage }) => stage)
  const batch = app.screen.getByRole('group', { name: '批量操作' })
  const [third, fourth] = [classCard(app, '(3)班'), classCard(app, '(4)班')]
  const operate = operateIn(app)
  await startAtClasses(app)
  await expect(classCard(app, '(2)班')).toContainText('暂无学生提交作业')
  await expect(third).toContainText(/12\/23\/35.*24\/72/)

  // Three tries to finish class (3): the first is called off in the dialog, the second is refused,
  // and just the third changes the stage.
  await operate(third, '结束作业', '确定(3)班结束作业？', '再想想')
  await school.refuse('markingProgress/finish', { code: 'FAILURE', msg: '服务繁忙' })
  await operate(third, '结束作业', '已批改数据仍可继续修改', '结束')
  await app.shows('服务繁忙')
  await operate(third, '结束作业', '确定(3)班结束作业？', '结束')
  // The figures count finished, published and all classes: 1/0/3 is one finished, none published,
  // of three.
  await expect(batch).toContainText('1/0/3')
  expect(stages()).toEqual(['open', 'finished', 'open'])

  await operate(third, '公布成绩', '公布后,(3)班学生可查看', '公布')
  await expect(third).toContainText('已公布')
  await operate(batch, '结束作业', '确定所有班级结束作业？', '结束')
  await expect(fourth).toContainText('已结束')
  await operate(batch, '取消公布', '现有1个班级已公布成绩', '取消公布')
  // Two and not three: the batch passes over class (2), where nobody has handed anything in.
  await expect(batch).toContainText('2/0/3')
  await operate(batch, '回退未结束', '现有2个班级已结束作业', '回退')
  await expect(batch).toContainText('0/0/3')
  // The refused request, its repeat and the one for the batch; 再想想 sent none.
  expect(await school.requests('markingProgress/finish')).toHaveLength(3)
})

test('scores stay hidden only when the school has heard of it: a lost withdrawal goes out again', async ({
  app,
  school,
  sandbox,
}) => {
  const commands = sandbox.state.part(ClassworkCommands)
  const { id } = commands.stored(firstClasswork)
  const progress = 'classworkcenter/teacher/markingProgress'
  // Both calls come before the app opens the list, so the page loads with two classes already
  // published.
  await school.call('teacher', 'POST', `${progress}/finish`, { classworkId: id })
  await school.call('teacher', 'POST', `${progress}/publish`, { classworkId: id, publish: true })
  const batch = app.screen.getByRole('group', { name: '批量操作' })
  const operate = operateIn(app)
  await startAtClasses(app)
  await expect(batch).toContainText('2/2/3')

  await school.drop('markingProgress/publish')
  await operate(batch, '取消公布', '现有2个班级已公布成绩', '取消公布')
  await app.shows('请检查您的网络连接')
  // The count falls from 2 to 1 after class (3) is withdrawn by itself, so the dropped request had
  // left class (4) published. The batch must therefore still offer to withdraw that one.
  await operate(classCard(app, '(3)班'), '取消公布', '取消公布后,(3)班', '取消公布')
  await expect(batch).toContainText('2/1/3')
  await operate(batch, '取消公布', '现有1个班级已公布成绩', '取消公布')
  await expect(batch).toContainText('2/0/3')
  const { classes } = commands.stored(firstClasswork)
  expect(classes.map(({ stage }) => stage)).not.toContain('published')
})

test('what was refused is not offered again, also when the load after it fails', async ({
  app,
  school,
  sandbox,
}) => {
  const { id } = sandbox.state.part(ClassworkCommands).stored(firstClasswork)
  const progress = 'classworkcenter/teacher/markingProgress'
  await school.call('teacher', 'POST', `${progress}/finish`, { classworkId: id })
  const third = classCard(app, '(3)班')
  await startAtClasses(app)
  await expect(third).toContainText('已结束')

  // Published without the page knowing, so it still offers 公布成绩. The load that would correct it is
  // dropped as well.
  await school.call('teacher', 'POST', `${progress}/publish`, { classworkId: id, publish: true })
  await school.drop('myClassProgress')
  await operateIn(app)(third, '公布成绩', '公布后,(3)班', '公布')
  await app.shows('请检查您的网络连接')
  // A tap on the outdated button must now lead to a notice and a fresh state, where the offer is
  // 取消公布.
  await tapUntil(
    third.getByRole('button', { name: '公布成绩' }),
    app.text('页面已更新，请确认后再操作'),
  )
  await expect(third.getByRole('button', { name: '取消公布' })).toBeVisible()
})

test('publish roles wait for their load, and survive a failed save', async ({
  app,
  school,
  sandbox,
}) => {
  const commands = sandbox.state.part(ClassworkCommands)
  const roles = 'classworkcenter/teacher/classwork/setting/publish/roles'
  const { id } = commands.stored(firstClasswork)
  await school.call('teacher', 'POST', `${roles}?classworkId=${id}`, ['OTHER', 'HEADTEACHER'])
  await startAtClasses(app)
  // The method is part of the pattern, as the save goes to the same path with POST.
  await school.drop(`GET ${roles}`)
  await app.button('教师公布设置').click()
  const retry = app.screen.getByRole('button', { name: /重试|重新加载/ })
  await retry.waitFor()
  // Until the roles have loaded nothing may be saved, or the stored ones would be overwritten
  // unseen.
  await expect(app.button('确定')).toBeDisabled()
  await retry.click()

  // The taps toggle: HEADTEACHER goes off and GRADELEADER comes on, while OTHER, which isn't
  // touched, has to stay in what is saved.
  await app.button('班主任').click()
  await app.button('年级组长').click()
  await school.refuse(`POST ${roles}`, { code: 'FAILURE', msg: '服务繁忙' })
  await app.button('确定').click()
  await app.shows('服务繁忙')
  await expect(app.button('年级组长')).toHaveAttribute('aria-pressed', 'true')
  await expect(app.text('服务繁忙')).toHaveCount(0)
  await app.button('确定').click()
  await expect(app.text('教师公布设置')).toBeHidden()
  expect(commands.stored(firstClasswork).publishRoles).toEqual(['OTHER', 'GRADELEADER'])
})
