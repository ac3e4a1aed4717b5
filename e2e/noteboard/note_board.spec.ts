/*
 * Tests a note board in the browser with touches, mouse, wheel and recorded hand movements, then
 * looks at its strokes, its ink and its pixels. The `board` fixture opens the board before a test
 * and, once the test is over, expects that it gathered no errors. Tests speak in the board's own
 * coordinates; `board.at` turns them into places on the page for the raw mouse and touch calls.
 * Two helpers look at whole pictures: `screenshotOf` reads the one the board exports, `filmErrors`
 * compares what the board paints for a film with what the page shows.
 */
import { createCanvas, loadImage } from '@napi-rs/canvas'
import type { NoteWindow } from '../../sandbox/board/note_page'
import { hands, writeDigit } from '../../src/testing/recorded_hands'
import { expect, tablet, test as base } from '../fixtures'
import { middleOf } from '../pages/touch'
import { between } from '../pages/trial_page'
import { NoteBoard } from './note_board'

declare const window: Window & NoteWindow & { hasRun?: boolean }

const test = base.extend<{ board: NoteBoard }>({
  board: async ({ page, sandbox }, run) => {
    const board = await NoteBoard.open(page, sandbox.url)
    await run(board)
    expect(board.errors).toEqual([])
  },
})
test.use({ size: tablet })

/** The board's own picture, and the colour of its points. */
async function screenshotOf({ page }: NoteBoard) {
  // The bytes leave the page as a plain array of numbers, from which the test builds its buffer.
  const png = await page.evaluate(async () => [...((await window.note.screenShot()) ?? [])])
  const image = await loadImage(Buffer.from(png))
  const context = createCanvas(image.width, image.height).getContext('2d')
  context.drawImage(image, 0, 0)
  // Gives four numbers a point: red, green, blue and alpha. A `size` of 60 gives 60 × 60 × 4 =
  // 14400 of them, so the minimum over an opaque area tells how dark its darkest part is.
  const area = (x: number, y: number, size = 1) => [...context.getImageData(x, y, size, size).data]
  return { width: image.width, area }
}

/** How many colours of a film's picture differ from the screen. */
async function filmErrors({ page }: NoteBoard): Promise<number> {
  const shown = await loadImage(await page.locator('.qor-stu-note-board').screenshot())
  const filmed = await page.evaluate(
    ([width, height]) => {
      const pen = Object.assign(document.createElement('canvas'), { width, height }).getContext(
        '2d',
      )
      if (!pen) return ''
      // `paintView` draws over this grey, so that points it leaves untouched are compared as grey
      // and not as transparent.
      pen.fillStyle = '#f2f3f5'
      pen.fillRect(0, 0, width, height)
      window.note.paintView(pen)
      return pen.canvas.toDataURL()
    },
    [shown.width, shown.height] as const,
  )
  // Both pictures shrink to a quarter in width and height, which blends neighbouring points, so
  // that small differences along edges weigh less.
  const [one, other] = [shown, await loadImage(filmed)].map((image) => {
    const pen = createCanvas(image.width / 4, image.height / 4).getContext('2d')
    pen.drawImage(image, 0, 0, pen.canvas.width, pen.canvas.height)
    return [...pen.getImageData(0, 0, pen.canvas.width, pen.canvas.height).data]
  })
  // Counts colour parts, not points, and one point has four. 250 against 205 differs by 45 and
  // counts; 250 against 215 differs by 35 and does not. NaN can never pass for the 0 that the
  // tests expect.
  return one?.filter((part, at) => Math.abs(part - (other?.[at] ?? 0)) > 40).length ?? NaN
}

test('a tap leaves a dot, the mouse a stroke, the wheel nothing; all of it comes back', async ({
  board,
  page,
}) => {
  await expect(page.getByText('empty')).toBeVisible()
  await board.draw([100, 100])
  const [from, to] = [await board.at(200, 200), await board.at(600, 200)]
  await page.mouse.move(from.x, from.y)
  await page.mouse.down()
  await page.mouse.move(to.x, to.y, { steps: 20 })
  // The button is still down here: ink has to show while the stroke is being drawn, not just after
  // it.
  await board.expectInk({ x: 400, y: 200 })
  await page.mouse.up()
  await expect(page.getByText('filled')).toBeVisible()
  const drawn = await board.strokes()
  // The tap was stroke 0, so the mouse's stroke is 1.
  const end = drawn[1]?.at(-1) ?? { x: NaN, y: NaN }

  await page.mouse.wheel(0, -100)
  await expect(page.getByText('165%')).toBeVisible()
  await page.mouse.wheel(3, 20)
  await page.mouse.wheel(0, 400)
  await expect(page.getByText('100%')).toBeVisible()
  await page.mouse.wheel(1, -300)
  await expect.poll(async () => (await board.place()).y).toBe(0)
  // Zooming and scrolling may change the view but not the strokes, which are compared with the
  // list taken before the wheel turned.
  expect(await board.strokes()).toEqual(drawn)

  // The same ink is looked for twice, before and after the reload. Ink just before the last point
  // and none 4 beyond it show that the stroke comes back neither shorter nor longer.
  for (const step of ['as drawn', 'reload']) {
    if (step === 'reload') await board.button('reload').click()
    await board.expectInk({ x: 100, y: 100 })
    await board.expectInk({ x: end.x - 1, y: end.y })
    await board.expectInk({ x: end.x + 4, y: end.y }, false)
  }
  // This follows the reload, so undo and redo have to work on a stroke that has come back, too.
  await board.button('undo').click()
  await board.expectInk({ x: 400, y: 200 }, false)
  await board.button('redo').click()
  await board.expectInk({ x: 400, y: 200 })

  await board.button('eraser').click()
  // The eraser crosses the stroke at x = 400, yet the ink at 300 goes as well: a touched stroke
  // vanishes whole, and the dot stays.
  await board.draw([400, 150], [400, 260])
  await board.expectInk({ x: 300, y: 200 }, false)
  await board.expectInk({ x: 100, y: 100 })
})

test('a pinch with the pen on and a resting palm leave no ink', async ({ board }) => {
  const pinch = hands['a pinch whose first finger moves before the second lands'] ?? []
  await board.play(pinch)
  // Proves that the fingers were taken as a pinch. Without this, a board that ignored touch
  // altogether would also show no strokes.
  expect((await board.place()).scale).toBeGreaterThan(1.2)
  await board.play(hands['a slow pinch'] ?? [])
  await board.play(hands['a resting palm'] ?? [])
  expect(await board.strokes()).toEqual([])
  // One finger must still write after the pinches and the palm, or the pen would have been left
  // blocked.
  await board.play(writeDigit(2, { kind: 'touch', spacing: 12 }))
  expect(await board.strokes()).toHaveLength(1)
})

test('on sheets ink stays on its place through a pinch, and within its sheet', async ({
  board,
}) => {
  await board.show('1000 strokes')
  await board.page.evaluate(() => window.note.set({ lineWidth: 10 }))
  await board.draw([400, 150], [1600, 150])
  await board.expectInk({ x: 1000, y: 150 })
  const [left, right] = [await board.at(700, 150), await board.at(1300, 150)]
  await board.touch('touchStart', left, right)
  // Each finger goes outwards by 15 a step, 150 in the end, so their distance grows by 300.
  for (let step = 1; step <= 10; step++) {
    const by = step * 15
    await board.touch('touchMove', { ...left, x: left.x - by }, { ...right, x: right.x + by })
  }
  await board.touch('touchEnd')
  expect((await board.place()).scale).toBeGreaterThan(0.9)
  // The 1000 strokes shown at the start and the one drawn here; the pinch has added none.
  expect(await board.strokes()).toHaveLength(1001)
  await board.expectInk({ x: 1000, y: 150 })

  await board.page.evaluate(() => window.note.restoreViewportState({ scale: 1, dx: 0, dy: -3200 }))
  await board.draw([100, 3400], [100, 3800])
  const points = (await board.strokes()).at(-1) ?? []
  // The hand goes on to 3800, but a single point of the stroke lies beyond 3508: the stroke ends
  // as it leaves the sheet.
  expect(points.filter(({ y }) => y > 3508)).toHaveLength(1)
  await board.expectInk({ x: 100, y: 3490 })
})

test('an inserted picture is moved, resized, turned and deleted; a lasso takes only its ink', async ({
  board,
  page,
}) => {
  await board.choose('paper', 'shortGridLine')
  await board.button('insert').click()
  const picture = page.getByRole('img', { name: '插入的图片' })
  const box = async () => {
    const { x = 0, y = 0, width = 0, height = 0 } = (await picture.boundingBox()) ?? {}
    return { x, y, width, height }
  }
  const first = await box()
  // Pulls the upper left corner inwards. The width shrinks by the 500 moved sideways, and the
  // height follows to keep the proportions, though the hand went down by just 100.
  await board.swipe({ x: first.x, y: first.y }, { x: first.x + 500, y: first.y + 100 })
  // Begins inside the picture and so moves it by 300 to the left: its left edge, at +500 after the
  // resizing, ends at +200.
  await board.swipe({ x: first.x + 650, y: 770 }, { x: first.x + 350, y: 170 })
  const small = await box()
  expect(small.width).toBeCloseTo(first.width - 500, 0)
  expect(small.x).toBeCloseTo(first.x + 200, 0)
  expect(small.height / small.width).toBeCloseTo(first.height / first.width)
  await board.button('旋转').click()
  await expect.poll(async () => (await box()).width).toBeCloseTo(small.height, 0)
  expect(await board.strokes()).toEqual([])

  await board.draw([1100, 600])
  await expect(board.button('pen')).toHaveAttribute('aria-pressed', 'true')
  await expect(board.button('旋转')).toBeHidden()
  // Taken before any ink crosses this area, to compare with later. A dark part in it shows that
  // the picture really lies here.
  const clean = (await screenshotOf(board)).area(480, 330, 60)
  expect(Math.min(...clean)).toBeLessThan(100)
  await board.draw([200, 360], [900, 360])
  await board.expectInk({ x: 510, y: 360 })
  await board.button('lasso').click()
  // The loop spans x from 400 to 650, so it takes the line at 510 and leaves it at 700.
  await board.draw([400, 250], [650, 250], [650, 470], [400, 470], [400, 280])
  await board.expectInk({ x: 510, y: 360 }, false)
  await board.expectInk({ x: 700, y: 360 })
  const shot = await screenshotOf(board)
  expect(shot.width).toBe(1230)
  // Equal to the last number: the lasso has removed the ink and left the picture beneath as it
  // was.
  expect(shot.area(480, 330, 60)).toEqual(clean)
  expect(shot.area(700, 360)).toEqual([203, 26, 26, 255])

  await board.button('image').click()
  await picture.tap()
  // Buttons that come up under a finger ignore a hasty tap, as the next test shows with 300 ms, so
  // this one waits longer.
  await page.waitForTimeout(600)
  await board.button('删除').tap()
  await expect(picture).toBeHidden()

  // as wide as the board, and upright then: it begins on the board
  await board.button('insert').click()
  const wide = await box()
  await board.button('旋转').click()
  await expect.poll(async () => (await box()).height).toBeCloseTo(wide.width, 0)
  expect((await box()).y).toBeGreaterThanOrEqual((await board.at(0, 0)).y)
})

test('a hasty tap on a picture only selects it, though its menu comes up under the finger', async ({
  board,
  page,
}) => {
  await page.setViewportSize({ width: 844, height: 390 })
  const picture = page.getByRole('img', { name: '插入的图片' })
  const [turn, remove] = [board.button('旋转'), board.button('删除')]
  // Going to the pen and back drops the selection. The hidden 删除 confirms this, so that `select`
  // starts from an unselected picture.
  const selectAnew = async (select: () => Promise<void>) => {
    await board.button('pen').click()
    await board.button('image').click()
    await expect(remove).toBeHidden()
    await select()
  }
  await board.button('insert').click()
  // Measured while the menu of the new picture is open; once it is closed, taps at these places
  // land on the picture.
  const places = [await middleOf(turn), await middleOf(remove)] as const
  const lies = await picture.boundingBox()
  // The first tap selects, and the second, 300 ms later, falls where the menu has come up. It may
  // neither turn nor delete: the menu stays and the picture's box is unchanged.
  for (const { x, y } of [...places, between(...places)]) {
    await selectAnew(() => page.touchscreen.tap(x, y))
    await page.waitForTimeout(300)
    await page.touchscreen.tap(x, y)
    await expect(remove).toBeVisible()
    expect(await picture.boundingBox()).toEqual(lies)
  }
  await page.waitForTimeout(600)
  await turn.tap()
  await expect.poll(() => picture.boundingBox()).not.toEqual(lies)
  await remove.tap()
  await expect(picture).toBeHidden()

  const { x, y } = places[1]
  // Three ways that need no pause: a tap on a picture just inserted, a mouse click after a click,
  // and the Enter key after a touch. The delay must not hold these up.
  const ways = [
    () => remove.tap(),
    () => selectAnew(() => page.mouse.click(x, y)).then(() => remove.click()),
    () => selectAnew(() => page.touchscreen.tap(x, y)).then(() => remove.press('Enter')),
  ]
  for (const removeAtOnce of ways) {
    // after the last tap on 删除, a hasty one in its place would be its second half
    await page.waitForTimeout(600)
    await board.button('insert').click()
    await remove.waitFor()
    await removeAtOnce()
    await expect(picture).toBeHidden()
  }
})

test('a film shows what is on the screen, at every zoom and under the pen', async ({
  board,
  page,
}) => {
  await board.show('question')
  await page.getByRole('img', { name: '题目' }).waitFor()
  await board.choose('paper', 'shortGridLine')
  await board.button('insert').click()
  await board.button('旋转').click()
  await board.button('pen').click()
  await board.draw([100, 200], [1100, 500])
  const [from, to] = [await board.at(200, 100), await board.at(1000, 300)]
  // This touch stays down until after the first comparison, so the film is checked with a stroke
  // still under way.
  await board.touch('touchStart', from)
  for (let step = 1; step <= 10; step++)
    await board.touch('touchMove', {
      x: from.x + ((to.x - from.x) * step) / 10,
      y: from.y + ((to.y - from.y) * step) / 10,
    })
  // Halfway from (200, 100) to (1000, 300). Waiting for this ink makes sure the unfinished stroke
  // is on the screen before the film is compared.
  await board.expectInk({ x: 600, y: 200 })
  await expect.poll(() => filmErrors(board)).toBe(0)
  await board.touch('touchEnd')
  await page.mouse.move(from.x, from.y)
  await page.mouse.wheel(0, -100)
  await expect(page.getByText('165%')).toBeVisible()
  await expect.poll(() => filmErrors(board)).toBe(0)
})

test('a question becomes a picture with its own picture in it, and none of its scripts runs', async ({
  board,
  page,
}) => {
  await board.show('question')
  await expect(page.getByRole('img', { name: '题目' })).toBeVisible()
  await expect(page.getByText('filled')).toBeVisible()
  const { area } = await screenshotOf(board)
  expect(Math.min(...area(15, 15, 25))).toBeLessThan(120)
  expect(Math.min(...area(30, 80, 50))).toBeLessThan(200)
  // Stays undefined as long as no script from the question has set it.
  expect(await page.evaluate(() => window.hasRun)).toBeUndefined()
})

test('a question lacks a picture that is lost or may only be shown, and waits for one that fails to come', async ({
  board,
  page,
}) => {
  // `isMissing` tells the two outcomes apart: true where the question is shown without its
  // picture, false where the board offers 重试 instead.
  const failures: [status: number | 'unreachable' | 'unreadable', isMissing: boolean][] = [
    [503, false],
    [404, true],
    ['unreachable', false],
    ['unreadable', true],
  ]
  for (const [failure, isMissing] of failures) {
    // A route is added in each round, and Playwright asks the newest first, so the failure of this
    // round wins over those before.
    await page.route('**/sheets/1.jpg', (route) => {
      if (typeof failure === 'number') return route.fulfill({ status: failure })
      // For 'unreadable', the request of an image element goes through and others are cut off: the
      // picture can be shown, but its data cannot be fetched.
      const isShown = failure === 'unreadable' && route.request().resourceType() === 'image'
      return isShown ? route.continue() : route.abort()
    })
    await board.show('question')
    const question = page.getByRole('img', { name: '题目' })
    await expect(isMissing ? question : board.button('重试')).toBeVisible()
    if (!isMissing) continue
    // The source of the question's picture holds its text percent-encoded, so it is decoded before
    // the search.
    expect(decodeURIComponent((await question.getAttribute('src')) ?? '')).toContain('［图片缺失］')
  }
})

test('a background that fails can be tried again, and clearing ends the wait for it', async ({
  board,
  page,
}) => {
  await board.show('missing photo')
  await board.button('重试').waitFor()
  // This handler never answers, which keeps the second try loading until 'clear' ends it. It has
  // to be in place before 重试 is clicked.
  await page.route('**/99.jpg', () => {})
  await board.button('重试').click()
  await expect(page.getByLabel('加载中')).toBeVisible()
  await board.button('clear').click()
  await expect(page.getByLabel('加载中')).toBeHidden()
  await board.draw([100, 100], [300, 100])
  await board.expectInk({ x: 200, y: 100 })
})
