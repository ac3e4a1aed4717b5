/*
 * Checks that controls leave handwriting free, that a covered end of an answer can be pulled out,
 * and that the total does not shift an answer when it appears. A grid of points is laid over the
 * papers, and the browser is asked what lies on top at each. The same checks run over exams,
 * homework and classwork, whose papers differ in their elements. Where the size of the answer
 * matters, its picture is replaced by an empty one of known size before the screen opens.
 */
import type { Locator } from '@playwright/test'
import { expect, phone, test } from '../fixtures'
import type { App } from '../pages/app'
import { ClassworkMarkingScreen } from '../pages/classwork_marking_screen'
import { HomeworkScreen } from '../pages/homework_screen'
import { MarkingScreen } from '../pages/marking_screen'
import { chooseQuestion, supervise } from '../pages/supervision'
import { middleOf, swipe } from '../pages/touch'

const papers = '.zv-white-board__image, .qor-stu-note-board__board, .marking-answer-picture__image'

/** Points of all papers, or of their left part, and what lies over them. */
function pointsOf(app: App, part: number) {
  // The callback runs in the page and cannot see this function's variables, so the part is handed
  // over as an argument.
  return app.screen.locator(papers).evaluateAll((all, part) => {
    // in a list, what lets touches through covers the paper all the same
    const style = document.head.appendChild(document.createElement('style'))
    // elementFromPoint passes over elements that take no pointer events. The temporary style makes
    // them count as covers, and it is removed before the function returns, so later taps are not
    // affected.
    style.textContent = '.marking-white-list-view * { pointer-events: auto !important }'
    const boards = '.zv-white-board, .qor-stu-note-board, .marking-answer-picture'
    const covers = new Set<string | null>()
    let points = 0
    for (const paper of all) {
      const { left, top, width, height } = paper.getBoundingClientRect()
      // A step of 6 pixels keeps the number of lookups low. With a part of 1/5, a paper 600 wide
      // is looked at over its left 120 pixels, in 20 columns.
      for (let x = left + 1; x < left + width * part; x += 6) {
        for (let y = top + 1; y < top + height; y += 6) {
          const seen = document.elementFromPoint(x, y)
          // what has been scrolled out of its board is not covered
          const view = paper.closest(boards)?.getBoundingClientRect()
          // No element is found outside the viewport, so such points are left out and not held to
          // be free.
          if (!seen || !view || y < view.top || y >= view.bottom) continue
          points++
          // An element on top that belongs to no board is a cover. The set names it once, however
          // many points it hides.
          if (!seen.closest(boards)) covers.add(seen.className)
        }
      }
    }
    style.remove()
    return { points, covers: [...covers] }
  }, part)
}

async function expectFree(app: App, part: number): Promise<void> {
  // Without enough points an empty list of covers would mean nothing, as with a paper that has not
  // loaded. The covers are measured afresh once the screen has arrived.
  await expect
    .poll(async () => (await pointsOf(app, part)).points, { timeout: 30_000 })
    .toBeGreaterThan(100)
  await app.hasArrived()
  expect((await pointsOf(app, part)).covers).toEqual([])
}

async function ofExam(app: App, question: string, ...options: string[]): Promise<void> {
  // on a busy machine the sandbox draws an essay slowly
  app.page.setDefaultTimeout(40_000)
  const screen = await MarkingScreen.open(app)
  await screen.chooseQuestion(question)
  await screen.set(...options)
}

const screens: Record<string, (app: App) => Promise<unknown>> = {
  'an essay that fills an upright phone': (app) => ofExam(app, '19', '竖屏'),
  'two questions on a turned phone': (app) => ofExam(app, '14~15', '横屏'),
  homework: (app) => HomeworkScreen.of(app, '分式方程课后练习'),
  classwork: (app) => ClassworkMarkingScreen.start(app, { question: '1' }),
  'a sample': async (app) => {
    await supervise(app, '董卫民', '抽样')
    await chooseQuestion(app, '第', '18')
  },
}

test.describe('no control lies', () => {
  test.use({ size: phone })

  for (const [name, open] of Object.entries(screens)) {
    test(`where the handwriting begins: ${name}`, async ({ app }) => {
      await open(app)
      await expectFree(app, 1 / 5)
    })
  }

  test('anywhere on the answers of a list, which nobody can move', async ({ app }) => {
    await ofExam(app, '12', '批量批阅', '竖屏')
    // Here the whole width counts, because an answer in a list cannot be pulled out from under a
    // control.
    await expectFree(app, 1)
  })
})

/** All answers get such a picture. */
async function answersAre(app: App, width: number, height: number): Promise<void> {
  // The route has to be set before the screen opens, or the first picture would arrive in its own
  // size.
  await app.page.route(/\/(sheets|books|classwork)\/.*jpg/, (route) =>
    route.fulfill({
      body: `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}"/>`,
      contentType: 'image/svg+xml',
      headers: { 'Access-Control-Allow-Origin': '*' },
    }),
  )
}

/** The end of the answer is covered, and can be pulled out. */
async function expectComesOut(app: App, board: Locator): Promise<void> {
  const isFree = () =>
    app.screen
      .locator(papers)
      .first()
      .evaluate((paper) => {
        const { right, bottom } = paper.getBoundingClientRect()
        // Looks just inside the corner where the answer ends, 25 pixels from the right and 20 from
        // the bottom.
        const seen = document.elementFromPoint(right - 25, bottom - 20)
        return Boolean(seen?.closest('.zv-white-board, .qor-stu-note-board'))
      })
  // The end must be covered to begin with; if it were free already, the swipe would prove nothing.
  await expect.poll(isFree).toBe(false)
  // the page lies on its side: its upper edge is at the right
  const { x, y } = await middleOf(board)
  const devtools = await app.page.context().newCDPSession(app.page)
  // Swipe and check are repeated together, since a swipe that comes while the board is still
  // settling may have no effect.
  await expect(async () => {
    // On the turned page, 150 pixels to the right on the screen are 150 upwards for the reader.
    await swipe(devtools, { x: x - 50, y: y - 100 }, { x: x + 100, y: y - 100 })
    expect(await isFree()).toBe(true)
  }).toPass()
}

test.describe('the end of an answer comes out from under "提交" and 打分板', () => {
  const marked = {
    'an exam': (app: App) => MarkingScreen.open(app, '批阅', '初二数学期中联考'),
    homework: (app: App) => HomeworkScreen.of(app, '分式方程课后练习'),
    classwork: async (app: App) => {
      const screen = await ClassworkMarkingScreen.start(app, { question: '1' })
      await screen.switchOn('全对提交', '全错提交')
      return screen
    },
  }

  for (const [name, open] of Object.entries(marked)) {
    test(name, async ({ app }) => {
      await answersAre(app, 2150, 800)
      const { board } = await open(app)
      await expectComesOut(app, board)
      // With the keypad open the end has to be covered anew, which the second call checks before
      // it swipes.
      await app.button('打分板').click()
      await expectComesOut(app, board)
    })
  }

  test('and from under the buttons beside it', async ({ app }) => {
    // This picture is more than twice as tall as the one above, so its end lies elsewhere beside
    // the controls.
    await answersAre(app, 2150, 1700)
    const { board } = await marked.classwork(app)
    await app.button('打分板').click()
    await expectComesOut(app, board)
  })
})

/**
 * The middle of the first paper stands for its position: a shift shows in it, and so does a change
 * of size that is not even on all sides.
 */
const placeOf = (app: App) => middleOf(app.screen.locator(papers).first())

test.describe('the total moves no answer', () => {
  test('when it comes to stand above "提交"', async ({ app }) => {
    const screen = await MarkingScreen.open(app)
    await screen.chooseQuestion('12')
    await screen.set('竖屏')
    // Measured before the total exists; the comparison afterwards is exact and allows no shift at
    // all.
    const before = await placeOf(app)
    await screen.set('点击打分')
    await app.shows('0分')
    expect(await placeOf(app)).toEqual(before)
  })

  test('when it comes to stand beside it, with the first score of classwork', async ({ app }) => {
    // The small picture is set first, so the paper is measured at this size both times.
    await answersAre(app, 500, 200)
    const screen = await ClassworkMarkingScreen.start(app, { question: '1' })
    const before = await placeOf(app)
    await screen.give('2')
    await app.shows('2分')
    expect(await placeOf(app)).toEqual(before)
  })
})
