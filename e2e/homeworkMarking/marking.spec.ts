/*
 * Marks homework in the browser and compares what the app shows with what the sandbox has stored.
 * `HomeworkScreen` does the taps, while `school` causes trouble, such as refusals, lost replies
 * and colleagues at work, and hands back the stored homework, from which `saved` picks the answers
 * the app has saved. A complete score submits itself and moves on, so tests wait for the title of
 * the next answer before they score it. The first group runs at phone and tablet size.
 */
import type { SandboxControl } from '../../sandbox/control_client'
import { unsignedAddress } from '../../src/common/media/unsigned_address'
import { expect, phone, tablet, test } from '../fixtures'
import { HomeworkScreen, problemTopic } from '../pages/homework_screen'

const save = 'batch_save_marking_info'
const quotaDone = '您本题任务量已完成'

/** The answers that the app has saved, each with its student. */
async function saved(school: SandboxControl, homework: string) {
  // Goes student by student and, within each, answer by answer. The lists of scores expected below
  // depend on this order, not on the order of marking.
  const { students } = await school.storedHomework(homework)
  return students.flatMap(({ name, answers }) =>
    answers.filter(({ saves }) => saves > 0).map((answer) => ({ ...answer, name })),
  )
}

for (const [device, size] of Object.entries({ phone, tablet })) {
  test.describe(`on a ${device}`, () => {
    test.use({ size })

    test('ten answers by question, and the overview has the new counts @109', async ({
      app,
      school,
    }) => {
      const screen = await HomeworkScreen.of(app, '每日三题')
      for (const [at, score] of ['2', '1'].entries()) {
        await screen.showsAnswer(`第1题（${at + 1}/5）`)
        await screen.give(score)
      }
      await screen.showsAnswer('第1题（3/5）')
      await app.button('记录').click()
      // The first record leads to answer 5, out of turn. After it the app goes back to those still
      // open, 3 and then 4.
      await screen.sheet.getByRole('button', { name: '本题得分' }).first().click()
      for (const [at, score] of [
        [5, '0'],
        [3, '全对'],
        [4, '1'],
      ] as const) {
        await screen.showsAnswer(`第1题（${at}/5）`)
        await screen.give(score)
      }
      await app.answer(`${quotaDone}，是否切换到下一题`, '下一题')
      await screen.showsAnswer('第2题（1/5）')
      await app.button('打分板').click()
      // Question 2 is worth 10. A 3 or 7 is complete at once, as no second digit fits. A 1 could
      // still become 10, so it waits for a 0 or for the submit key.
      for (const [at, keys] of [['3'], ['1', '0'], ['1', '提交'], ['7'], ['满分']].entries()) {
        await screen.showsAnswer(`第2题（${at + 1}/5）`)
        await screen.type(...keys)
      }
      await app.answer(`${quotaDone}，是否切换到下一题`, '下一题')
      await screen.showsAnswer('第3题（1/5）')
      const results = await saved(school, '每日三题')
      // Pairs of question 1 and question 2 for each student: 2 and 3, 1 and 10, 2 and 1, 1 and 7,
      // 0 and 10. The third student's 2 is the full score given by 全对, and the last 10 comes from
      // 满分.
      expect(results.map(({ score }) => score)).toEqual([2, 3, 1, 10, 2, 1, 1, 7, 0, 10])
      // One request for each answer, so none was sent twice.
      expect(await school.requests(save)).toHaveLength(10)
      await app.back()
      await expect(app.text('100%')).toHaveCount(2)
    })

    test('ten answers by student, with ink that stays @109', async ({ app, school }) => {
      const screen = await HomeworkScreen.of(app, '周末巩固练习', '按人批改')
      await screen.showsAnswer(/（0\/5）/)
      await screen.draw()
      await screen.give('3')
      await screen.showsAnswer(/（1\/5）/)
      // Goes back to the answer just marked and changes its 3 to 2. That is why it counts two
      // saves below, and the ink drawn before the first save must outlast the second.
      await app.button('上一份').click()
      await app.shows('3分')
      await screen.showsAnswer(/（1\/5）/)
      await screen.give('2')
      await screen.submit()
      // Starts at 1 because question 1 of the first student is done. `at % 5` is the place within
      // a student, so 5 is question 1 of the second one, with a full score of 5.
      for (let at = 1; at < 10; at++) {
        await expect(
          app.button(`第${(at % 5) + 1}题 未批 满分${[5, 4, 4, 9, 8][at % 5]}分`),
        ).toBeVisible()
        await screen.showsAnswer(new RegExp(`（${at % 5}/5）`))
        // The first student gets 2, 1, 2, 0, 1, which makes the 6 in the records. The second gets
        // 2, 0, 1, 2, 0, which makes 5.
        await screen.give(String(at % 3))
      }
      await screen.showsAnswer(/（0\/5）/)
      await app.button('记录').click()
      await expect(screen.sheet.getByRole('button', { name: /得分：\s*\d/ })).toHaveText([
        /6分/,
        /5分/,
      ])
      await screen.sheet.getByRole('button', { name: '关闭' }).click()
      const [first] = await saved(school, '周末巩固练习')
      expect(first).toMatchObject({ score: 2, saves: 2 })
      const ink = await (await fetch(first?.markingDataUrl ?? '')).json()
      expect(ink).toMatchObject({ histories: [{ imageIndex: 0, type: 'LINE' }] })
      expect(ink.imageUrls.map(unsignedAddress)).toEqual(first?.pictures)
      await app.button('返回').click()
      await expect(app.button('已批改 2 人')).toBeVisible()
    })

    test('a quota to its end, and help for colleagues', async ({ app, school }) => {
      const homework = '初二数学统一练习（四）'
      const screen = await HomeworkScreen.of(app, homework)
      await screen.showsAnswer(/第1题/)
      // Takes the numbers in front of `/` and `）`, the place and the quota. The number of the
      // question is followed by 题 and so is not matched.
      const [done = 0, all = 0] = (
        (await screen.title.innerText()).match(/\d+(?=[/）])/g) ?? []
      ).map(Number)
      // Runs up to and including the quota, `all - done + 1` scores. One more follows after 继续,
      // and together they are the 13 answers saved once each.
      for (let at = done; at <= all; at++) {
        await screen.showsAnswer(`第1题（${at}/${all}）`)
        await screen.give(String(at % 4))
      }
      await app.answer(`${quotaDone}，继续批阅本题或切换到下一题`, '继续')
      // Beyond the quota the place goes on counting while the quota stays as it is.
      await screen.showsAnswer(`第1题（${all + 1}/${all}）`)
      await screen.give('全对')
      await app.answer(quotaDone, '下一题')
      await screen.showsAnswer(/第2题/)
      expect((await saved(school, homework)).map(({ saves }) => saves)).toEqual(Array(13).fill(1))

      await screen.chooseQuestion('第4题')
      await app.button('继续协助批阅').click()
      // With nothing left to help with, the teacher can still reopen finished answers, which start
      // again at place 1.
      await app.shows('本题已无可协助批阅的任务')
      await app.button('修改已阅得分').click()
      await screen.showsAnswer(/第4题（1\//)
      await app.button('进度').click()
      await expect(screen.sheet.getByRole('row', { name: '林晓岚 100%' })).toBeVisible()
      await screen.sheet.getByRole('button', { name: '关闭' }).click()
      await app.button('返回').click()
      await expect(app.text('100%')).toHaveCount(3)
    })
  })
}

test('a verdict, and a turn that is stored once although its reply is lost', async ({
  app,
  school,
}) => {
  const homework = '分式方程课后练习'
  const screen = await HomeworkScreen.of(app, homework)
  await app.button('打分板').click()
  await screen.chooseQuestion('第2题')
  await screen.showsAnswer(/第2题/)
  // The keypad was switched on before, yet question 2 takes a verdict and must not offer it.
  await expect(app.button('打分板')).toBeHidden()
  // Set up before the score, since the request leaves as soon as the verdict is tapped.
  const sent = app.page.waitForResponse(new RegExp(save))
  await screen.give('半对')
  expect((await sent).request().postDataJSON()).toMatchObject([{ correctFlag: 2, stuScore: 2 }])

  await screen.showsAnswer(/第2题/)
  await screen.chooseQuestion('第5题')
  await screen.showsAnswer(/第5题/)
  const title = await screen.title.innerText()
  // Turns pictures 1 and 3 to the left, which the address expresses as 270 degrees clockwise.
  await screen.turn('向左旋转', '1', '3')
  await expect(screen.board.locator('img').first()).toHaveAttribute(
    'src',
    /\?x-oss-process=image\/rotate,270$/,
  )
  // The save arrives but its answer does not, so the app reports the network and the same score is
  // submitted again.
  await school.dropReply(save)
  await screen.type('2', '提交')
  await app.shows('请检查您的网络连接')
  await screen.submit()
  await expect(screen.title).not.toHaveText(title, { useInnerText: true })
  const turned = (await saved(school, homework)).find(({ seq }) => seq === 5)
  // The stored file names end in their rotation. Only the first and third have changed, and by a
  // single turn: a second one on top of it would not give 270.
  expect(turned?.pictures.map((url) => /-(\d+)\.jpg/.exec(url)?.[1])).toEqual([
    '270',
    '0',
    '270',
    '0',
    '0',
  ])
})

test('past an answer that is refused, and one whose picture is gone', async ({ app, school }) => {
  const { students } = await school.storedHomework('每日三题')
  const answers = students.flatMap((one) => one.answers.filter(({ seq }) => seq === 1))
  const refusal = { code: 'FAILURE', msg: '作答数据异常' }
  // `every` keeps the refusal up until `recover`, so answer 2 fails again when the app returns to
  // it. `of` limits it to that answer.
  await school.refuse('stu_question_info', refusal, { every: true, of: answers[1]?.id ?? 0 })
  await school.loseFile(answers[2]?.pictures[0] ?? '')
  const screen = await HomeworkScreen.of(app, '每日三题')
  await screen.showsAnswer('第1题（1/5）')
  await screen.give('2')
  await app.button('重新加载').waitFor()
  await app.button('下一份').click()
  // Answer 3 has loaded but its picture has not, so a score needs the button and then a
  // confirmation.
  await app.button('仍要打分').click()
  await app.answer('图片无法加载，仍要打分？', '打分')
  for (const at of [3, 4, 5]) {
    await screen.showsAnswer(`第1题（${at}/5）`)
    await screen.give('1')
  }
  // Once the others are done the app comes back to the answer that was passed over. Its title
  // shows although its content is refused again.
  await expect(screen.title).toHaveText('第1题（2/5）')
  await app.button('重新加载').waitFor()
  await school.recover()
  await app.button('重新加载').click()
  await screen.showsAnswer('第1题（2/5）')
  await screen.give('1')
  await app.answer(quotaDone, '下一题')
  expect((await saved(school, '每日三题')).map(({ score }) => score)).toEqual([2, 1, 1, 1, 1])
})

test('under a quota, what colleagues have marked or given back makes room for new work', async ({
  app,
  school,
}) => {
  const homework = '初二数学统一练习（四）'
  const [colleague, pictures] = ['md_j02_math_1', app.screen.locator('.zv-white-board__view img')]
  const screen = await HomeworkScreen.of(app, homework)
  await screen.showsAnswer(/第1题/)
  // The title names question 1 before and after, so only a changed picture tells that another
  // answer has come.
  const isNew = async (before: string | null) => {
    await expect(pictures).not.toHaveAttribute('src', before ?? '')
    await screen.showsAnswer(/第1题/)
  }

  const first = await pictures.getAttribute('src')
  // A colleague marks the answer on the screen first. The score is then turned down with a
  // message, and a new answer takes its place.
  await school.overtake('teacher', { by: colleague })
  await screen.give('1')
  await app.shows('任务已被其他教师批阅')
  await isNew(first)

  const second = await pictures.getAttribute('src')
  const { id: homeworkId, students } = await school.storedHomework(homework)
  // The page does not name the student, so the address of the picture shown leads to the owner of
  // the answer.
  const student = students.find((one) => one.answers.some((a) => a.pictures[0] === second))
  const reopen = 'homework/teacher/homework/marking/revert_stu_homework'
  // Gives the student's homework back while it is open on the screen. The score for it must not be
  // stored.
  await school.call('teacher', 'GET', reopen, { homeworkId, stuId: student?.id ?? 0 })
  await screen.give('1')
  await isNew(second)
  await screen.give('1')
  // Of three scores only the last counts. It is polled because nothing on the page is awaited
  // after that tap.
  await expect.poll(() => saved(school, homework)).toHaveLength(1)
})

test('the way out asks about what was left and is still open, and leads back to it', async ({
  app,
  school,
}) => {
  const screen = await HomeworkScreen.of(app, '每日三题')
  // `place` counts from 0 in the order of the records, so 1 is the second entry.
  const goTo = async (place: number) => {
    await app.button('记录').click()
    await screen.sheet.getByRole('button', { name: '本题得分' }).nth(place).click()
  }
  await screen.showsAnswer('第1题（1/5）')
  // Ink without a score is enough to count as unfinished work.
  await screen.draw()
  await app.button('打分板').click()
  await screen.chooseQuestion('第2题')
  // A 1 can still become 10 here, so it stays on the answer without being submitted.
  await screen.type('1')
  await screen.chooseQuestion('第3题')
  await screen.type('1')
  await goTo(1)
  await screen.showsAnswer('第3题（4/5）')
  await screen.type('1')
  await screen.chooseQuestion('第1题')
  await goTo(1)
  await screen.showsAnswer('第1题（4/5）')
  // The colleague marks question 2, where a 1 was left. The question on leaving therefore names
  // only questions 1 and 3.
  await school.markHomework('每日三题', { by: 'md_j02_math_1', seq: 2 })
  await app.back()
  await app.answer('第1题、第3题还有批改尚未提交', '继续批阅')
  await screen.showsAnswer('第1题（1/5）')
  // Completes the answer that had only ink, so the next attempt to leave names question 3 alone.
  await screen.type('2')
  await screen.showsAnswer('第1题（2/5）')
  await app.back()
  await app.answer('第3题还有批改尚未提交', '继续批阅')
  await screen.showsAnswer('第3题（1/5）')
  // The digit typed before is still there after leaving the question and coming back.
  expect(await screen.scores()).toEqual(['1'])
})

test('nobody is done while work is given back or handed in', async ({ app, school }) => {
  const screen = await HomeworkScreen.of(app, '每日三题')
  for (const at of [1, 2, 3, 4, 5]) {
    await screen.showsAnswer(`第1题（${at}/5）`)
    // Handed in while the last of five answers is open. The app must find the new one and show 6/6
    // instead of declaring the question done.
    if (at === 5) await school.handIn('每日三题')
    await screen.give('2')
  }
  await screen.showsAnswer('第1题（6/6）')
  await app.back()

  const homework = '周末巩固练习'
  await app.back()
  await screen.enterHomework(homework, '按人批改')
  const { id: homeworkId, students } = await school.storedHomework(homework)
  const [first, second] = students
  await expect(screen.title).toContainText(first?.name ?? '')
  const reopen = 'homework/teacher/homework/marking/revert_stu_homework'
  // Given back while the first student is on the screen. The score must lead on to the second
  // student, whose count starts at 0.
  await school.call('teacher', 'GET', reopen, { homeworkId, stuId: first?.id ?? 0 })
  await screen.give('2')
  await screen.showsAnswer(`${second?.name}（0/5）`)
})

test('a dragged tag stays while a score is typed, and the next one starts in the corner', async ({
  app,
}) => {
  const screen = await HomeworkScreen.of(app, '每日三题')
  await screen.chooseQuestion('第3题')
  await app.button('打分板').click()
  await screen.showsAnswer('第3题（1/5）')
  const tag = app.screen.getByRole('button', { name: /^第3题 .*分$/ })
  const start = await tag.boundingBox()
  await tag.dragTo(screen.board, { force: true, steps: 5 })
  const dragged = await tag.boundingBox()
  expect(dragged).not.toEqual(start)
  // The 2 is not complete yet, so the tag shows it and must stay where it was dragged. The 5 makes
  // it 25, which submits and brings the next answer with the tag back at its start.
  await screen.type('2')
  await expect(tag).toHaveText('第3题2')
  expect(await tag.boundingBox()).toEqual(dragged)
  await screen.type('5')
  await screen.showsAnswer('第3题（2/5）')
  expect(await tag.boundingBox()).toEqual(start)
})

test('a problem paper that is refused does not bar those of the next question', async ({
  app,
  school,
}) => {
  const screen = await HomeworkScreen.ofProblems(app, school)
  await school.refuse('deal_un_lock', { code: 'FAILURE', msg: '作答数据异常' })
  await screen.give('2')
  await app.shows('作答数据异常')
  await app.button('下一份').click()
  // The refused paper stays undone, but passing over it still has to offer the next question.
  await app.answer('其他作答由系统分配，是否切换到下一题', '下一题')
  await screen.showsAnswer(/^（2\/2）/)
})

test('problem papers: other pictures, turned, and on to the next question', async ({
  app,
  school,
}) => {
  const screen = await HomeworkScreen.ofProblems(app, school)
  await expect(app.screen.getByText('图片上传错误')).toBeVisible()
  await app.button('置换图片').click()
  await screen.sheet.getByRole('button', { name: '第2题' }).click()
  // Read before confirming, while the sheet still shows the replacement. It is compared with the
  // board and with the stored picture.
  const other = await screen.sheet.locator('.zv-white-board__view img').getAttribute('src')
  await screen.confirmSettings()
  await screen.turn('向右旋转')
  await expect(screen.board.locator('img')).toHaveAttribute(
    'src',
    `${other}?x-oss-process=image/rotate,90`,
  )
  for (const at of [1, 2, 3]) {
    // Both numbers grow together, so the total counts the papers received so far and not all that
    // exist.
    await screen.showsAnswer(new RegExp(`^（${at}/${at}）.*（初二`))
    await screen.give(String(at))
  }
  await app.answer('本题问题卷已处理完成，是否切换到下一题', '下一题')
  // the first of this question was dealt with before
  await screen.showsAnswer(/^（2\/2）/)
  const swapped = (await saved(school, problemTopic)).find(
    ({ problem }) => problem === 'UPLOAD_ERROR',
  )
  // The swapped paper was the first and got 1. The board turns the picture through its address,
  // whereas the stored one is a file whose name ends in 90.
  expect(swapped).toMatchObject({ score: 1, pictures: [other?.replace('-0.jpg', '-90.jpg')] })
  await app.button('查看记录').click()
  await app.tab('已处理').click()
  await expect(screen.sheet.getByRole('row', { name: '第1题' })).toHaveCount(3)
})
