/*
 * Marks students in the browser and checks what the sandbox then holds: scores, strokes and how
 * often an answer was saved. `Screen` does the usual steps of marking, while `studentsOf` and
 * `ClassworkCommands` look at or change the server's side, for instance to lock a student whom the
 * page already shows. Students count from 0 in the store but from 1 in the title, so `student(2)`
 * is the one at 3/5. Most tests wait for the title of the next student before they read the store,
 * since by then the save has been answered.
 */
import type { Locator, Page } from '@playwright/test'
import { ClassworkCommands } from '../../sandbox/classwork/classwork_commands'
import type { Sandbox } from '../../sandbox/start_sandbox'
import { expect, phone, tablet, test } from '../fixtures'
import { firstClasswork } from '../pages/classwork_list'
import { ClassworkMarkingScreen as Screen } from '../pages/classwork_marking_screen'

test.use({ size: tablet })

const save = 'batchSaveMarkingInfo'
const short = '分式运算随堂练'

/** What the server has of a class, student by student. */
function studentsOf(sandbox: Sandbox, classwork = firstClasswork, className = '(3)') {
  // The class is found by a part of its name, (3) in (3)班. An unknown class gives an empty list,
  // so the lookup below throws for every student instead of passing `undefined` on.
  const { classes } = sandbox.state.part(ClassworkCommands).stored(classwork)
  const students = classes.find(({ name }) => name.includes(className))?.students ?? []
  return (at: number) => {
    const student = students[at]
    if (!student) throw new Error(`${classwork} has no student ${at}`)
    return student
  }
}

/**
 * Takes hold 10 pixels inside the corner and moves in 5 steps, so the page sees a movement and not
 * a jump. The pointer travels exactly `dx` and `dy`, which lets a caller compare corners.
 */
async function drag(page: Page, control: Locator, dx: number, dy: number): Promise<void> {
  const { x, y } = await cornerOf(control)
  await page.mouse.move(x + 10, y + 10)
  await page.mouse.down()
  await page.mouse.move(x + 10 + dx, y + 10 + dy, { steps: 5 })
  await page.mouse.up()
}

async function cornerOf(control: Locator): Promise<{ x: number; y: number }> {
  // Rounded, so that fractions of a pixel don't upset a comparison. A control without a box gives
  // NaN for both.
  const { x = NaN, y = NaN } = (await control.boundingBox()) ?? {}
  return { x: Math.round(x), y: Math.round(y) }
}

test.describe('on a phone', () => {
  test.use({ size: phone })

  test('a student is marked from the first blank to the next student @109', async ({
    app,
    sandbox,
  }) => {
    const screen = await Screen.start(app, { classwork: short })
    const [first, second] = [studentsOf(sandbox, short)(0), studentsOf(sandbox, short)(1)]
    await screen.shows(`${first.name}（4/8）`)
    // 1 and 2 share a picture, 3 and 4 a mission
    for (const [at, score] of ['3', '0', '2', '1'].entries()) {
      await screen.isReady()
      // The second blank is on the picture that was drawn on for the first, so it gets no stroke
      // of its own.
      if (at !== 1) await screen.draw()
      await screen.give(score)
    }
    // The sum of the four blanks: 3 + 0 + 2 + 1.
    await app.shows('6分')
    await screen.submit()

    await screen.shows('（5/8）')
    await expect(app.button('打分板')).toHaveCount(0)
    for (const verdict of ['(1).对', '(2).半对', '(3).错']) await app.button(verdict).click()
    await expect(screen.columns.getByRole('button', { pressed: true })).toHaveText('半对')
    await screen.submit()

    await screen.shows('（6/8）')
    await app.button('打分板').click()
    // 13 would exceed the 12 points of the question, so the 3 is turned down and the 1 stays. The
    // 2 typed next makes it 12, which is what gets stored.
    await screen.type('1', '3')
    await app.shows('当前最大分值为12分')
    await screen.type('2', '提交')
    await screen.shows('（7/8）')
    // Question 7 is passed over without a score. That is the one open question the alert speaks of
    // later, and the `undefined` among the stored scores.
    await app.button('下一份').click()
    await screen.shows('（8/8）')
    await screen.give('全错')
    await screen.submit()
    await app.alert('当前学生还有1题未批阅').getByRole('button', { name: '下一学生' }).click()
    await screen.shows(`${second.name}（4/8）`)

    const { answers } = studentsOf(sandbox, short)(0)
    // Scores are stored as text such as "3.0", hence `Number`. The verdicts right, half right and
    // wrong have become 1, 2 and 0.
    expect(answers.map(({ itemScores }) => itemScores?.map(Number))).toEqual([
      [3],
      [0],
      [2],
      [1],
      [1, 2, 0],
      [12],
      undefined,
      [0, 0],
    ])
    // One stroke was drawn for blanks 1 and 2, and both have it. Blanks 3 and 4 got one each, but
    // as they share a mission both hold the two. The fifth answer was never drawn on.
    expect(answers.slice(0, 5).map(({ ink }) => ink?.histories.length)).toEqual([
      1,
      1,
      2,
      2,
      undefined,
    ])

    // Locked after the page has loaded this student, so the refusal comes only with the submit.
    sandbox.state.part(ClassworkCommands).lock(short, second.id)
    await screen.give('全对')
    await screen.submit()
    await app.alert('当前学生正由其他教师批改').getByRole('button', { name: '返回列表' }).click()
    await app.shows('批改情况')
  })
})

test.describe('on a device that keeps its data', () => {
  test.use({ profile: 'disk' })

  test('ink stays with its student, over a reload @109', async ({ app, sandbox }) => {
    const screen = await Screen.start(app, { question: '7' })
    await (
      await app.inside()
    ).evaluate(async ({ host }) => {
      // the browser keeps a long value in a file of its own, unless it packs well
      const draft = Array.from({ length: 20_000 }, () => Math.random().toFixed(8)).join('')
      // Each value has 20,000 numbers of 10 characters, 200,000 in all, and random digits pack
      // badly. Thirty of them surround the draft under test, and one is read back to make sure
      // that storage returns long values whole.
      for (let at = 0; at < 30; at++) await host().drafts.set(`other:${at}`, draft)
      if ((await host().drafts.get('other:0')) !== draft) throw new Error('A draft has changed.')
    })
    await screen.draw()
    await app.button('下一份').click()
    await screen.shows('7（2/12）')
    expect(await screen.hasInk()).toBe(false)
    await screen.give('全对')
    await screen.submit()
    await screen.shows('7（3/12）')
    // Nothing was drawn for the second student, so no ink may be saved with the score, above all
    // not the stroke of the first.
    expect(studentsOf(sandbox)(1).answers[6]).toMatchObject({ markingDataUrl: '', saves: 1 })

    sandbox.state.part(ClassworkCommands).touch(firstClasswork, studentsOf(sandbox)(0).id)
    await app.reload()
    await screen.enterClass({ question: '7' })
    await screen.shows(`7（1/12）${studentsOf(sandbox)(0).name}`)
    // Polled, because the draft is read from storage and may appear after the title does.
    await expect.poll(() => screen.hasInk()).toBe(true)
    await screen.give('4.5')
    await screen.submit()
    // the second has a result
    await screen.shows('7（3/12）')
    // The list of strokes has to match in length too: the one stroke came back from the draft, and
    // just once.
    expect(studentsOf(sandbox)(0).answers[6]).toMatchObject({
      correctFlag: 'CORRECT',
      ink: { histories: [{ imageIndex: 0 }] },
    })
  })
})

test('buttons and boxes are dragged, and a double tap marks one student', async ({
  app,
  page,
  school,
  sandbox,
}) => {
  const screen = await Screen.start(app, { question: '1' })
  await screen.switchOn('全对提交')
  await screen.give('全错')
  const [submit, box] = [app.button('提交'), app.screen.getByRole('button', { name: /^2 .*分$/ })]
  for (const [control, dx, dy] of [
    [submit, -50, -20],
    [box, 20, 100],
  ] as const) {
    // The corner is measured anew for each control, right before its drag, and compared right
    // after.
    const { x, y } = await cornerOf(control)
    await drag(page, control, dx, dy)
    expect(await cornerOf(control)).toEqual({ x: x + dx, y: y + dy })
  }
  const moved = await cornerOf(box)
  // A drag that begins on 提交 must not count as a tap on it.
  expect(await school.requests(save)).toEqual([])

  await app.button('打分板').click()
  await screen.type('清空', '1')
  // The point is worked out once and tapped twice. A tap through the locator would first wait for
  // the button again, and the second could come too late to test a double tap.
  const { x, y } = await cornerOf(app.button('全对提交'))
  await page.touchscreen.tap(x + 20, y + 20)
  await page.touchscreen.tap(x + 20, y + 20)
  await screen.shows('1~4（2/12）')
  // The place of a moved box is kept for the next student.
  expect(await cornerOf(box)).toEqual(moved)
  const { answers } = studentsOf(sandbox)(0)
  // 全对提交 replaces both the zeros and the 1 from the keypad: each of the four blanks has its full
  // 3.
  expect(answers.slice(0, 4).map(({ itemScores }) => Number(itemScores))).toEqual([3, 3, 3, 3])
  expect(await school.requests(save)).toHaveLength(1)

  await screen.chooseQuestion('6')
  await screen.shows('6（1/12）')
  const picture = screen.board.locator('img').first()
  const whole = await picture.boundingBox()
  await screen.board.hover()
  // With Control held down the wheel zooms the picture; the poll waits until its box has changed.
  await page.keyboard.down('Control')
  await page.mouse.wheel(0, -300)
  await page.keyboard.up('Control')
  await expect.poll(() => picture.boundingBox()).not.toEqual(whole)
  const zoomed = await picture.boundingBox()
  // Collected from here on, when the pictures are already shown. Addresses of pictures contain the
  // student's id, so none with it may be requested while a score is typed.
  const requested: string[] = []
  page.on('request', (request) => requested.push(request.url()))
  await app.button('打分板').click()
  await screen.type('7')
  expect(await screen.scores()).toEqual(['7'])
  expect(await picture.boundingBox()).toEqual(zoomed)
  expect(requested.join()).not.toContain(String(studentsOf(sandbox)(0).id))

  await app.button('原题').click()
  await app.screen.getByRole('dialog').waitFor()
  // The first step back closes only the dialog. The second leaves the question, and as the 7 was
  // not submitted it has to ask.
  await app.back()
  await app.screen.getByRole('dialog').waitFor({ state: 'hidden' })
  await app.back()
  await app.button('不提交').click()
  await expect(app.screen.getByRole('progressbar', { name: '1', exact: true })).toHaveAttribute(
    'value',
    '33',
  )
})

test('who can’t be marked by question holds nobody up', async ({ app, sandbox }) => {
  const student = studentsOf(sandbox, firstClasswork, '(4)')
  const screen = await Screen.start(app, { question: '1', className: '(4)班' })
  // The student at 2/5 is passed over with a message, so the first submit leads straight to 3/5.
  await screen.give('全对')
  await screen.submit()
  await app.shows(`${student(1).name}的作答不全，请按人批改`)
  await screen.shows('1~4（3/5）')

  sandbox.state.part(ClassworkCommands).lock(firstClasswork, student(2).id)
  await screen.give('全对')
  await screen.submit()
  await app.alert('当前学生正由其他教师批改').getByRole('button', { name: '下一学生' }).click()
  await screen.shows('1~4（4/5）')
  await app.button('上一份').click()
  await screen.shows('1~4（3/5）')
  // Going back does reach the student who was passed over, but there is nothing to submit there.
  await app.button('上一份').click()
  await expect(screen.title).toContainText('1~4（2/5）')
  await expect(app.button('提交')).toHaveCount(0)
})

test('by student, who has only what can’t be marked here is left out', async ({ app, sandbox }) => {
  const classwork = 'Unit 8 短文填空与写作'
  const commands = sandbox.state.part(ClassworkCommands)
  const student = studentsOf(sandbox, classwork)
  // question 5 is of an unsupported kind
  for (const at of [0, 1, 2, 3, 4])
    for (const seq of [1, 2, 3, 6, ...(at === 1 ? [4] : [])])
      commands.mark(classwork, student(at).id, { seq })
  const screen = await Screen.start(app, { classwork })
  for (const at of [0, 2, 3]) {
    await screen.shows(student(at).name)
    await screen.give('5')
    await screen.submit()
    await app.answer('当前学生任务已批改完毕，切换到下一个学生', '下一学生')
  }
  await screen.shows(student(4).name)
})

test('an answer that was handed in again takes the place of the old one', async ({
  app,
  school,
  sandbox,
}) => {
  const screen = await Screen.start(app, { question: '7' })
  await app.button('下一份').click()
  await screen.shows('7（2/12）')
  const commands = sandbox.state.part(ClassworkCommands)
  const stuId = studentsOf(sandbox)(1).id
  // The answer is sent back and handed in again while the page still shows the old one.
  await school.call('teacher', 'GET', 'classworkcenter/teacher/monitor/revertStuClasswork', {
    classworkId: commands.stored(firstClasswork).id,
    stuId,
  })
  commands.handIn(firstClasswork, stuId)
  // This score belongs to the replaced answer and must be lost. The same student is loaded again,
  // and only the 3 given after that is stored.
  await screen.give('2')
  await screen.submit()
  await app.shows('当前批改任务已失效')
  await screen.shows('7（2/12）')
  await screen.give('3')
  await screen.submit()
  await screen.shows('7（3/12）')
  expect(studentsOf(sandbox)(1).answers[6]?.itemScores).toEqual(['3.0'])
})

test('what does not come takes no score, and loses nothing', async ({ app, sandbox }) => {
  // also when they are asked for ahead
  const secondsPictures = new RegExp(String(studentsOf(sandbox)(1).id))
  await app.page.route(secondsPictures, (route) => route.abort())
  const screen = await Screen.start(app, { question: '6' })
  await app.button('下一份').click()
  await app.button('加载失败，点击重试').waitFor()
  // `force` skips Playwright's own checks, so the click is sent even where the button can't be
  // used.
  await screen.columns.getByRole('button', { name: '全对' }).click({ force: true })
  expect(await screen.scores()).toEqual(['12'])
  await expect(app.button('提交')).toBeDisabled()
  await app.page.unroute(secondsPictures)
  await app.button('加载失败，点击重试').click()
  await screen.shows('6（2/12）')

  // Now the data of the answer fails and not its picture; this case has a message and a reload
  // button of its own.
  await app.page.route(/stuQuestionInfoV2/, (route) => route.abort())
  await app.button('下一份').click()
  await app.shows('加载失败，请稍后重试')
  await app.page.unrouteAll()
  await app.button('重新加载').click()
  await screen.shows('6（3/12）')

  // the last student was marked before, with ink
  await app.button('记录').click()
  await screen.sheet.getByRole('button', { name: '得分' }).first().click()
  await screen.sheet.waitFor({ state: 'hidden' })
  await screen.shows('6（12/12）')
  // One more stroke on top of the two this answer has already, which makes the 3 expected below.
  // From the last student, the submit leads round to the first.
  await screen.draw()
  await screen.give('5')
  await screen.submit()
  await screen.shows('6（1/12）')
  const saved = studentsOf(sandbox)(11).answers[5]
  expect([saved?.itemScores, saved?.ink?.histories.length]).toEqual([['5.0'], 3])
})

test('a reload takes no stroke: not the last one, nor one that is still under the pen', async ({
  app,
  sandbox,
}) => {
  const screen = await Screen.start(app, { question: '7' })
  // drafts wait behind a read that never ends
  const inside = await app.inside()
  // No draft gets into storage by the usual way after this, so the strokes must survive the reload
  // by another.
  await inside.evaluate(({ host }) => void (host().drafts.get = () => new Promise(() => {})))
  await screen.draw()
  await app.button('画笔').click()
  const { x, y } = await cornerOf(screen.board)
  await app.page.mouse.move(x + 300, y + 300)
  await app.page.mouse.down()
  await app.page.mouse.move(x + 340, y + 320, { steps: 5 })
  // The pen is still down when the page goes. It is lifted only afterwards, so the old page never
  // learns that the second stroke has ended.
  await app.reload()
  await app.page.mouse.up()
  await screen.enterClass({ question: '7' })
  await screen.give('全对')
  await screen.submit()
  await screen.shows('7（2/12）')
  expect(studentsOf(sandbox)(0).answers[6]?.ink?.histories).toHaveLength(2)
})

test('newer ink shows below an older draft, which goes when it is not submitted', async ({
  app,
  sandbox,
}) => {
  const commands = sandbox.state.part(ClassworkCommands)
  const student = () => studentsOf(sandbox)(0)
  // Uses `screen`, which is declared further down; that works because it is first called after the
  // declaration.
  const toRecord = async () => {
    await app.button('记录').click()
    await screen.sheet.getByRole('button', { name: student().name }).click()
    await screen.sheet.waitFor({ state: 'hidden' })
    await screen.shows('6（1/12）')
  }
  const screen = await Screen.start(app, { question: '6' })
  await screen.draw()
  // Marked after the stroke was drawn, so the stored ink is newer than the draft.
  commands.mark(firstClasswork, student().id, { seq: 6 })
  await app.reload()
  await screen.enterClass({ question: '6' })
  await toRecord()
  // No score is given: the colleague's is already there. Their two strokes and the one from the
  // draft make three.
  await screen.submit()
  await screen.shows('6（2/12）')
  // a tick and a ring are the colleague's
  expect(student().answers[5]?.ink?.histories).toHaveLength(3)

  await toRecord()
  await screen.draw()
  await app.button('下一份').click()
  await app.answer('当前批改尚未提交', '不提交')
  await screen.shows('6（2/12）')
  await app.button('上一份').click()
  await screen.shows('6（1/12）')
  // This time it moves on without a question, which shows that the draft was dropped with 不提交 and
  // did not come back.
  await app.button('下一份').click()
  await screen.shows('6（2/12）')
})

test('without earlier ink that is gone, an answer can be corrected, and its address stays', async ({
  app,
  sandbox,
}) => {
  // Only the files with saved ink fail; pictures and answers still load.
  await app.page.route(/marking\/classwork\/\d+\.json/, (route) => route.abort())
  const screen = await Screen.start(app, { question: '6' })
  await app.button('记录').click()
  await screen.sheet.getByRole('button', { name: '得分' }).first().click()
  await screen.sheet.waitFor({ state: 'hidden' })
  await app.button('仍要打分').click()
  // Scoring without the earlier ink has to be confirmed. Nothing is drawn here, so the two strokes
  // found at the end are the ones saved before: the correction has not overwritten them.
  await app.answer('批注无法加载，仍要打分？', '打分')
  await screen.shows('6（12/12）')
  await screen.give('5')
  await screen.submit()
  await screen.shows('6（1/12）')
  const saved = studentsOf(sandbox)(11).answers[5]
  expect([saved?.itemScores, saved?.ink?.histories.length]).toEqual([['5.0'], 2])
})
