/*
 * Checks that taps, strokes and palms count for the student they were meant for, and not for one
 * who has just come or is out of sight. The desks raise a first question to 60 points in the
 * sandbox, open the marking screen and hand back a reader of what was saved. The timing tests stop
 * the page's clock and move it by hand, while the tests with a real hand send raw touches and let
 * time run. Most end by comparing the saved scores with those that were meant.
 */
import type { Locator } from '@playwright/test'
import { ClassworkCommands } from '../../sandbox/classwork/classwork_commands'
import { Classworks } from '../../sandbox/classwork/classworks'
import type { SandboxControl } from '../../sandbox/control_client'
import type { Sandbox } from '../../sandbox/start_sandbox'
import type { QorJsonMap } from '../../src/json/qor_json'
import { expect, tablet, test } from '../fixtures'
import type { App } from '../pages/app'
import { ClassworkMarkingScreen } from '../pages/classwork_marking_screen'
import { HomeworkScreen } from '../pages/homework_screen'
import { MarkingScreen } from '../pages/marking_screen'
import { middleOf, type Place, sendTouch, swipe, tapUntil } from '../pages/touch'

const phoneOnItsSide = { width: 844, height: 390 }
const full = 60

/** One of the three ways to mark: its first question is worth 60, and a complete score submits itself. */
interface Desk {
  screen: MarkingScreen
  /** What the server has got, in order, and how many strokes came with each. */
  saved: () => Promise<{ score: number; hasInk: boolean }[]>
}

type Work = 'exams' | 'homework' | 'classwork'

/**
 * An entry changes the sandbox's plan before it opens the screen, because the app has to load the
 * question with its 60 points already in place. The reader it returns asks anew at each call, so
 * it can be polled.
 */
const desks: Record<Work, (app: App, school: SandboxControl, sandbox: Sandbox) => Promise<Desk>> = {
  async exams(app, school, { state }) {
    const exam = '初二数学期中联考'
    const [question] = state.exams.titled(exam).plan.groups[0]?.questions ?? []
    // This writes into the object the sandbox itself holds; a changed copy would never reach the
    // app.
    if (question) Object.assign(question.onSheet, { itemScores: [full] })
    const screen = await MarkingScreen.open(app, '批阅', exam)
    await app.button('设置').click()
    await screen.sheet.getByRole('switch', { name: '自动提交' }).check()
    await screen.confirmSettings()
    const saved = async () => {
      const requests = await school.requests('batch_save_marking_exception_info')
      // One request can carry several results, so they are flattened into one list in the order of
      // the requests.
      return requests
        .flatMap(({ params }) => (params as QorJsonMap)['markingInfos'] as QorJsonMap[])
        .map((one) => ({
          score: Number(one['stuScore']),
          hasInk: Boolean(one['markingDataUrl']),
        }))
    }
    return { screen, saved }
  },

  async homework(app, school, { state }) {
    const homework = '周末巩固练习'
    const [module] = state.homework.all.find(({ name }) => name === homework)?.modules ?? []
    // The questions are copied with the new full score, and the copies then replace the list in
    // the module's plan.
    const questions = module?.plan.questions.map((one) => ({ ...one, fullScore: full }))
    if (module) Object.assign(module.plan, { questions })
    const screen = await HomeworkScreen.of(app, homework)
    const saved = async () => {
      const { students } = await school.storedHomework(homework)
      // Answers without a save are dropped; otherwise an untouched student would turn up in the
      // list as a score.
      return students
        .flatMap(({ answers }) => answers.filter(({ saves }) => saves > 0))
        .map(({ score, markingDataUrl }) => ({
          score: Number(score),
          hasInk: Boolean(markingDataUrl),
        }))
    }
    return { screen, saved }
  },

  async classwork(app, _school, { state }) {
    const classwork = '周末作业（第十六周）'
    const work = state.part(Classworks).all.find(({ plan }) => plan.name === classwork)
    const [first, ...others] = work?.plan.worksheet.questions ?? []
    if (work && first) {
      // Only the first question is altered. The others are carried over as they are, so the
      // worksheet keeps its length and order.
      const worksheet = {
        ...work.plan.worksheet,
        questions: [{ ...first, fullScores: [full] }, ...others],
      }
      Object.assign(work.plan, { worksheet })
    }
    const screen = await ClassworkMarkingScreen.start(app, { classwork, question: '1' })
    await screen.switchOn('自动提交')
    const saved = async () => {
      const { classes } = state.part(ClassworkCommands).stored(classwork)
      return classes
        .flatMap(({ students }) => students.flatMap(({ answers }) => answers))
        .filter(({ saves }) => saves > 0)
        .map(({ itemScores, ink }) => ({
          score: Number(itemScores?.[0]),
          hasInk: Boolean(ink),
        }))
    }
    return { screen, saved }
  },
}

/** As a finger does, whether the control is ready or not. */
async function tapAll(...controls: Locator[]): Promise<void> {
  // With force, Playwright does not wait for the control to be enabled. An ordinary tap would hold
  // back until the screen is ready, and the early taps these tests are about would never happen.
  for (const control of controls) await control.tap({ force: true })
}

/**
 * Moves a place by the same amount along both axes: (100, 100) with a way of 40 becomes (140,
 * 140).
 */
const beside = ({ x, y }: Place, way: number): Place => ({ x: x + way, y: y + way })

/** The clock stands still from here on: what happens is not a matter of how busy the machine is. */
async function stopClock({ page: { clock } }: App): Promise<void> {
  // The first second lets timers that are due fire. The pause then needs a moment that still lies
  // ahead of the page's clock, which the ten seconds ensure although the page is now a second
  // ahead of the machine.
  await clock.runFor(1000)
  await clock.pauseAt(Date.now() + 10_000)
}

for (const [work, size] of [
  ['exams', tablet],
  ['homework', phoneOnItsSide],
  ['classwork', tablet],
] as const) {
  test.describe(work, () => {
    test.use({ size })

    test('neither the tail of a number nor a stroke falls on what has just come', async ({
      app,
      school,
      sandbox,
    }) => {
      const { clock, mouse } = app.page
      // The clock is installed before the screen opens, so that the app's own timers run on it.
      await clock.install()
      const { screen, saved } = await desks[work](app, school, sandbox)
      if (await app.button('展开工具').isVisible()) await app.button('展开工具').click()
      await app.button('画笔').click()
      await app.button('打分板').click()
      // The exact name keeps a key from matching other buttons that merely contain its digit.
      const key = (name: string) => screen.keypad.getByRole('button', { name, exact: true })
      const before = await screen.title.innerText()
      await stopClock(app)
      // The two digits make 12. A third would exceed 60, so the number is complete and submits
      // itself; the changed title then shows that the next answer has come.
      await tapAll(key('1'), key('2'))
      await expect(screen.title).not.toHaveText(before)
      await screen.isReady()

      await clock.runFor(200)
      const { x = 0, y = 0 } = (await screen.board.boundingBox()) ?? {}
      // The stroke begins 200 ms after the new answer is ready, which is too soon to be meant for
      // it.
      await mouse.move(x + 200, y + 100)
      await mouse.down()
      await mouse.move(x + 230, y + 120, { steps: 5 })
      await clock.runFor(100)
      // This 4 is tapped 300 ms after the arrival with the stroke still held down, and must not
      // become part of a score.
      await tapAll(key('4'))
      await clock.runFor(500)
      // it is still the stroke that began too early
      await mouse.move(x + 260, y + 80, { steps: 5 })
      await mouse.up()
      // The stroke has just ended, so this 8 comes too early as well. The keypad shows the refusal
      // by its class and drops it within the next second.
      await tapAll(key('8'))
      await expect(screen.keypad).toHaveClass(/refusing/)
      await clock.runFor(1000)
      await expect(screen.keypad).not.toHaveClass(/refusing/)
      await tapAll(key('4'))
      // The 8 follows 900 ms after the 4 and still belongs to the same number, so the result is 48
      // and not two scores.
      await clock.runFor(900)
      await tapAll(key('8'))
      // Had one of the early taps counted, a score other than 12 and 48 would appear; had the
      // early stroke counted, the second result would have ink.
      await expect.poll(saved).toEqual([
        { score: 12, hasInk: false },
        { score: 48, hasInk: false },
      ])
    })
  })
}

// The third value is what the second student shows right after the tap on 3: a score where he was
// in sight all along, nothing where the list has just moved to him.
for (const [device, size, second] of [
  ['a tablet, which shows all students', tablet, '3'],
  ['a phone on its side, which has just shown the next one', phoneOnItsSide, ''],
] as const) {
  test.describe(`on ${device}`, () => {
    test.use({ size })

    test('a double tap in a list gives one score', async ({ app, school, sandbox }) => {
      const { clock } = app.page
      await clock.install()
      const { screen } = await desks.exams(app, school, sandbox)
      await screen.set('批量批阅')
      const column = (name: string) => screen.columns.getByRole('button', { name, exact: true })
      const scores = () =>
        app.screen
          .locator('.marking-white-list-item__score')
          .evaluateAll((all) =>
            all.map((one) => (/--given/.test(one.className) ? one.textContent : '')),
          )
      await stopClock(app)
      await tapAll(column('2'))
      // The second tap on 2 comes 150 ms after the first and is taken as the same tap, so the
      // other two students stay empty.
      await clock.runFor(150)
      await tapAll(column('2'))
      expect(await scores()).toEqual(['2', '', ''])
      // Now 250 ms have passed since the first tap. That is enough on the tablet, but still too
      // early on the phone, where the next student came into view.
      await clock.runFor(100)
      await tapAll(column('3'))
      expect(await scores()).toEqual(['2', second, ''])
      await clock.runFor(500)
      await tapAll(column('4'))
      // The empty places are filtered out on both sides. The tablet ends with 2, 3 and 4, and the
      // phone with 2 and 4, because its 3 was refused.
      expect((await scores()).filter(Boolean)).toEqual(['2', second, '4'].filter(Boolean))
    })
  })
}

test.describe('with a real hand', () => {
  test.use({ size: tablet })

  test('a palm on the columns gives no score, and the tap after a swipe does @109', async ({
    app,
    school,
    sandbox,
  }) => {
    const { screen, saved } = await desks.exams(app, school, sandbox)
    // Raw touch events are needed here, since a locator's tap cannot keep one finger on the paper
    // while another part of the hand lands on a column.
    const hand = await app.page.context().newCDPSession(app.page)
    const column = async (name: string) =>
      middleOf(screen.columns.getByRole('button', { name, exact: true }))
    // Touch events take coordinates and not elements, so the places are measured before the hand
    // goes down.
    const [paper, one, three] = [await middleOf(screen.board), await column('1'), await column('3')]

    await app.button('展开工具').tap()
    await app.button('画笔').tap()
    // The columns must be ready first; otherwise the palm would give no score merely because they
    // were still closed.
    await expect(screen.columns).toHaveAttribute('aria-disabled', 'false')
    await sendTouch(hand, 'touchStart', paper)
    await sendTouch(hand, 'touchMove', beside(paper, 40))
    // From here on two points are down: the pen on the paper, and the palm on column 1, which
    // moves by no more than 3 pixels and so looks much like a tap.
    await sendTouch(hand, 'touchStart', beside(paper, 40), one)
    await sendTouch(hand, 'touchMove', beside(paper, 80), beside(one, 3))
    await sendTouch(hand, 'touchEnd')

    // The pen has to be laid down, or the swipe that follows would draw on the paper.
    const laidDown = app.screen.getByRole('button', { name: '画笔', pressed: false })
    await tapUntil(app.button('画笔'), laidDown)
    await swipe(hand, paper, beside(paper, -200))
    await app.page.waitForTimeout(500)
    await sendTouch(hand, 'touchStart', three)
    // The finger rests for 80 ms, as in a real tap, before it is lifted.
    await app.page.waitForTimeout(80)
    await sendTouch(hand, 'touchEnd')
    // A single result with ink shows that the stroke was kept, that the palm's 1 was not taken,
    // and that the swipe did not swallow the 3.
    await expect.poll(saved).toEqual([{ score: 3, hasInk: true }])
  })
})

test.describe('on a tablet that shows two of three students', () => {
  test.use({ size: tablet })

  test('no column scores a student who was scrolled away', async ({ app, school, sandbox }) => {
    const { screen, saved } = await desks.exams(app, school, sandbox)
    // Full marks as the starting value allow all three to be submitted at the end although no more
    // than one is scored by hand.
    await screen.set('批量批阅', '全对')
    const rows = app.screen.locator('.marking-white-list-item')
    const three = screen.columns.getByRole('button', { name: '3', exact: true })
    await expect(screen.columns).toHaveAttribute('aria-disabled', 'false')
    await rows.last().scrollIntoViewIfNeeded()
    await expect(rows.first()).not.toBeInViewport({ ratio: 0.5 })
    // This tap scores nobody. It brings the first student back into view, which is all that the
    // next line expects of it.
    await three.tap()
    await expect(rows.first()).toBeInViewport({ ratio: 1 })
    await rows.last().scrollIntoViewIfNeeded()
    await expect(rows.first()).not.toBeInViewport({ ratio: 0.5 })
    // After a second the tap is no longer too early, so what holds it back is that the student is
    // out of sight.
    await app.page.waitForTimeout(1000)
    await tapAll(three)
    // he is back, and the next tap is meant for him
    await expect(rows.first()).toBeInViewport({ ratio: 1 })
    await expect(screen.columns).toHaveAttribute('aria-disabled', 'false')
    await tapAll(three)
    // whom "重阅" is about can be seen, too
    await app.button('学生1').tap()
    await rows.last().scrollIntoViewIfNeeded()
    await expect(rows.first()).not.toBeInViewport({ ratio: 0.5 })
    await app.button('重阅').tap()
    await expect(rows.first()).toBeInViewport({ ratio: 1 })
    // Refusing to clear him keeps his 3 for the final check.
    await app.answer('清空当前学生', '不清空')
    await rows.last().scrollIntoViewIfNeeded()
    await screen.submit()
    await expect.poll(saved).toMatchObject([{ score: 3 }, { score: full }, { score: full }])
  })
})

test.describe('on a tablet that shows less than half of the second student', () => {
  test.use({ size: { width: 1280, height: 720 } })

  test('the icons beside him count all the same', async ({ app, school, sandbox }) => {
    const { screen, saved } = await desks.exams(app, school, sandbox)
    await screen.set('批量批阅', '全对')
    // The columns have a button of the same name, so the match is limited to buttons inside the
    // list's rows.
    const wrong = app.button('全错').and(app.screen.locator('.marking-white-list-item button'))
    await expect(wrong.nth(1)).toHaveAttribute('aria-disabled', 'false')
    await tapAll(wrong.nth(1))
    await expect(wrong.nth(1)).toHaveAttribute('aria-pressed', 'true')
    await screen.submit()
    // The zero lands on the second student, while the others keep the full marks they started
    // with.
    await expect.poll(saved).toMatchObject([{ score: full }, { score: 0 }, { score: full }])
  })
})

test.describe('on an upright phone that shows nearly all of six students', () => {
  test.use({ size: { width: 360, height: 740 } })

  test('a second tap finds the same one, and the keypad covers nobody who is tapped', async ({
    app,
  }) => {
    const screen = await MarkingScreen.open(app)
    await screen.chooseQuestion('12')
    await screen.set('批量批阅', '6', '竖屏')
    const rows = app.screen.locator('.marking-white-list-item')
    const scores = rows.getByRole('button', { name: /^学生\d / })
    // Cuts off the student, whose name takes four characters with its space: "学生1 未批 满分5分" becomes
    // "未批 满分5分".
    const names = () => scores.evaluateAll((all) => all.map((one) => one.ariaLabel?.slice(4)))
    const unmarked = '未批 满分5分'
    await expect(screen.columns).toHaveAttribute('aria-disabled', 'false')
    // The place is measured once for both taps. If the list moved after the first, the second
    // would hit someone else.
    const { x, y } = await middleOf(scores.nth(1))
    for (const _ of ['first', 'second']) {
      await app.page.touchscreen.tap(x, y)
      await app.page.waitForTimeout(700)
    }
    expect(await names()).toEqual(Array(6).fill(unmarked))

    await app.button('打分板').click()
    const room = async () => {
      const [row, keypad] = [await rows.last().boundingBox(), await screen.keypad.boundingBox()]
      // The gap between the last row and the keypad: a row that ends at 680 above a keypad that
      // starts at 640 gives -40, which means covered. If a box is missing the result is NaN, which
      // fails both comparisons, so the poll goes on.
      return (keypad?.y ?? NaN) - (row ? row.y + row.height : NaN)
    }
    // The row must be covered at first, or the tap would prove nothing about making room.
    await expect.poll(room).toBeLessThan(0)
    await app.button('学生6').tap()
    await expect.poll(room).toBeGreaterThan(0)
  })
})
