/*
 * Moves marking tasks between teachers and sends a sampled answer back, checking the effect both
 * on the screen and in what the school holds. Counts are read before a change and compared after
 * it, so the tests rest on differences rather than on fixed loads. Requests are counted too, since
 * a lost reply or a double tap must not move tasks twice. supervise opens the wanted action for a
 * teacher, and chooseQuestion then switches the question.
 */
import { expect, tablet, test } from '../fixtures'
import { card, monthlyExam, openMonitor } from '../pages/exam_monitor'
import { MarkingScreen } from '../pages/marking_screen'
import { chooseQuestion, countOf, starting, supervise, teacherOf } from '../pages/supervision'
import { tap, tapUntil } from '../pages/touch'

const assignment = 'examcenter/teacher/marking/batch_assign_task_info'
const draw = 'examcenter/teacher/marking/extract_stu_question_info'

test('tasks move to teachers of two schools, who then have so many more', async ({
  app,
  sandbox,
  school,
}) => {
  // The order counts: the first account gives tasks away, the second gets 5 of them and the third
  // gets 2. waiting returns its numbers in this order.
  const names = ['md_j02_physics_1', 'md_j02_math_1', 'qh_j01_math_1']
  const guest = teacherOf(sandbox, 'qh_j01_math_1').name
  const waiting = () =>
    Promise.all(
      names.map(async (name) => {
        const userId = teacherOf(sandbox, name).id
        const path = 'examcenter/teacher/marking/my_paper_task/question_info'
        const query = { examPaperId: 52_900, userId, needMarkedDetail: true }
        const questions = await school.call('manager', 'GET', path, query)
        // The fourth entry is the question whose tasks are moved below. A teacher without it
        // counts as 0 rather than failing.
        return (questions as { unMarkedCount: number }[])[3]?.unMarkedCount ?? 0
      }),
    )
  const [own = 0, ...others] = await waiting()
  await supervise(app, '叶婷婷', '指派')
  await chooseQuestion(app, '题目', '12')
  await app.shows(`当前可指派的任务量：${own}`)
  await app.button('+ 添加老师').click()
  await app.shows('云澜市明德中学 · 数学 · 全部年级')
  await app.screen.getByRole('searchbox').fill('卫民')
  await expect(starting(app, '林晓岚')).toHaveCount(0)
  await starting(app, '董卫民').click()
  await app.button('清除').click()
  await app.button('筛选').click()
  await app.button('云澜市明德中学').click()
  await app.button('云澜市青禾实验学校').click()
  await app.screen.getByRole('radio', { name: '初一', exact: true }).check()
  await tap(app.alert('学校：'), '确定')
  await expect(app.alert('学校：')).toHaveCount(0)
  await app.shows('云澜市青禾实验学校 · 数学 · 初一')
  await starting(app, guest).click()
  await app.button('确定').click()

  await expect(app.text('选择教师')).toHaveCount(0)
  await countOf(app, '董卫民').fill('5')
  // With the 5 above this makes own + 1, just one task more than there are, so 确定 must be closed.
  // With 2 in its place the sum is 7.
  await countOf(app, guest).fill(String(own - 4))
  await app.shows('超出当前可指派任务量')
  await expect(app.button('确定')).toBeDisabled()
  await countOf(app, guest).fill('2')
  // the guest marks 16 already, which has two markers
  await chooseQuestion(app, '题目', '16')
  await app.shows('该教师最大可分配数量为：0')
  await expect(app.button('确定')).toBeDisabled()
  await chooseQuestion(app, '题目', '12')
  await app.shows('已分配任务量：7')
  const progress = 'examcenter/teacher/markingprogress/teacher_school_progress'
  // Taken before anything is saved. One more load at the end shows that the list below was renewed
  // once, and not for the failed try.
  const loads = (await school.requests(progress)).length
  // the school never hears of the first try, and does the second without the app's hearing of it
  await school.drop(assignment)
  // A double tap must send a single request. It is dropped but still counted, so with the second
  // try the total below is exactly two.
  await app.button('确定').dblclick()
  await app.shows('请检查您的网络连接')
  await school.dropReply(assignment)
  await tapUntil(app.button('确定'), app.tab('教师进度'))
  await expect(app.text('原阅卷老师')).toHaveCount(0)
  await expect.poll(() => school.requests(progress)).toHaveLength(loads + 1)
  expect(await school.requests(assignment)).toHaveLength(2)
  // 5 + 2 = 7 tasks have left the first teacher. Had the try whose reply was lost been carried out
  // again, the differences would be larger.
  expect(await waiting()).toEqual([own - 7, (others[0] ?? 0) + 5, (others[1] ?? 0) + 2])
})

test("a class's quality cards lead to the tasks and answers of one question", async ({
  app,
  school,
}) => {
  await openMonitor(app, monthlyExam)
  await app.button('查看进度').nth(2).click()
  await app.tab('阅卷监控').click()
  await chooseQuestion(app, '全部题目', '12')
  await expect(card(app, '林晓岚')).toContainText('6 / 34')
  await tap(card(app, '林晓岚'), '指派')
  // 6 of 34 are done, so 28 can be moved. Giving away 5 leaves 6 / 29 here and makes 0 / 5 for the
  // other teacher.
  await app.shows('12-指派', '当前可指派的任务量：28')
  await app.button('+ 添加老师').click()
  await starting(app, '董卫民').click()
  await app.button('确定').click()
  await countOf(app, '董卫民').fill('5')
  await app.button('确定').click()
  await expect(card(app, '林晓岚')).toContainText('6 / 29')
  await expect(card(app, '董卫民')).toContainText('0 / 5')

  await tap(card(app, '林晓岚'), '抽样')
  await app.shows('第12题', '评卷员：林晓岚')
  // Opened from the card of a single question, the sample stays with 12, and one draw is enough.
  await expect(starting(app, '第12题')).toBeDisabled()
  expect(await school.requests(draw)).toHaveLength(1)
})

test.describe('on a tablet', () => {
  test.use({ size: tablet })

  test('a sampled answer goes back, and its marker finds it with the reason', async ({
    app,
    school,
  }) => {
    await supervise(app, '林晓岚', '抽样')
    // of the monitor below
    const ring = app.frame.locator('.monitor-head__ring')
    const progress = (await ring.textContent()) ?? ''
    await app.shows('第9题', '评卷员：林晓岚', '来源：评卷')
    await app.button('打回').click()
    await tap(app.alert('填空题暂不支持打回'), '确定')
    // The first draw for 18 fails. Without an answer on the screen nothing can be sent back, so 打回
    // stays closed until the reload.
    await school.drop(draw)
    await chooseQuestion(app, '第', '18')
    await expect(app.button('重新加载')).toBeVisible()
    await expect(app.button('打回')).toBeDisabled()
    await app.button('重新加载').click()
    await app.button('换一份').click()
    await app.button('上一份').click()
    // One step on and one step back end at the first answer, which has none before it.
    await expect(app.button('上一份')).toBeDisabled()

    await app.button('分值：全部').click()
    // 99 is above the full score, and the app names the highest value allowed. Afterwards only the
    // lower bound, 1.5, is checked on the button.
    await app.screen.getByPlaceholder('最大分值').fill('99')
    await expect(app.screen.getByText(/^该题最大分值为/)).toBeVisible()
    await app.screen.getByPlaceholder('最小分值').pressSequentially('1.5')
    await app.button('确定').click()
    await expect(starting(app, '分值：1.5-')).toBeVisible()
    await app.button('打回').click()
    // Blanks alone are no reason, so the dialog can't be confirmed with them.
    await app.screen.getByPlaceholder('请输入打回原因').fill('  ')
    await expect(app.alert('打回').getByRole('button', { name: '确定' })).toBeDisabled()
    await app.screen.getByPlaceholder('请输入打回原因').fill(' 第二步漏给分 ')
    await tap(app.alert('打回'), '确定')
    await app.shows('成功')
    await app.back()
    await expect(app.tab('教师进度')).toBeVisible()
    // An answer sent back counts as unmarked again, so the ring of the monitor must show something
    // other than before.
    await expect(ring).not.toHaveText(progress)
    await app.reload()

    await new MarkingScreen(app).enter('批阅', '初二数学两校期末模拟联考')
    await starting(app, '第').click()
    await starting(app, '(第)?18').click()
    await expect(app.screen.getByText(/第二步漏给分/)).toBeVisible()
  })
})
