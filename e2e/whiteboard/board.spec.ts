/*
 * Drives the drawing board in a browser with touches, mouse and held-back requests, and checks
 * strokes, marks, loading and export. Each test gets a board of its own from the fixture, which
 * also looks for errors at the end. Positions are mostly given as points of a picture, and
 * `board.at` turns them into places on the screen. Results are read in two ways: `board.strokes()`
 * for what is stored, by page, stroke and point, and `isRed` or `picture()` for what is painted.
 */
import type { BoardWindow } from '../../sandbox/board/board_page'
import { hands } from '../../src/testing/recorded_hands'
import { expect, test as base } from '../fixtures'
import { tapUntil } from '../pages/touch'
import { between } from '../pages/trial_page'
import { Board } from './board'

declare const window: Window & BoardWindow

const test = base.extend<{ board: Board }>({
  board: async ({ page, sandbox }, run) => {
    const board = await Board.open(page, sandbox.url)
    await run(board)
    // Runs after the body of each test, so an error in the page fails a test whose own checks have
    // passed.
    expect(board.errors).toEqual([])
  },
})

test('a stroke stays where the pen was, and undo brings the old picture back', async ({
  board,
}) => {
  await board.show('earlier strokes', 2)
  const before = await board.picture()
  await board.button('pen').click()
  const start = await board.at(600, 800)
  const turn = await board.at(900, 1100)
  await board.touch('touchStart', start)
  await board.drag(start, turn)
  // Checked while the pen is still down: the line has to show during the stroke and not only after
  // it.
  await expect.poll(() => board.isRed(between(start, turn))).toBe(true)
  await board.drag(turn, await board.at(1500, 600))
  await board.touch('touchEnd')
  expect(before.equals(await board.picture())).toBe(false)
  // The first half is looked at again after the pen is up, since the finished stroke must lie
  // where the unfinished one did.
  expect(await board.isRed(between(start, turn))).toBe(true)

  await board.button('undo').click()
  // Compares whole pictures, so undo may leave no trace, not even at the soft edge of a line.
  expect(before.equals(await board.picture())).toBe(true)
})

test('the same line is stored at every magnification, and lies where it was drawn', async ({
  board,
}) => {
  // Draws through the same three points of the picture each time. Their places on the screen are
  // asked for after the click on the pen, because they are right only for a page at rest. The
  // second click turns the pen off, so that the two fingers that follow can zoom.
  const trace = async () => {
    // the pen stops a page that glides on after the pinch
    await board.button('pen').click()
    const corners = [
      await board.at(400, 900),
      await board.at(1000, 900),
      await board.at(1000, 1300),
    ]
    await board.swipe(...corners)
    await board.button('pen').click()
    return corners
  }
  await trace()
  const [left, right] = [await board.at(600, 1000), await board.at(900, 1000)]
  await board.touch('touchStart', left, right)
  // Each finger moves 20 pixels outwards in ten steps.
  for (let step = 1; step <= 10; step++) {
    await board.touch(
      'touchMove',
      { ...left, x: left.x - step * 2 },
      { ...right, x: right.x + step * 2 },
    )
  }
  await board.touch('touchEnd')
  const zoom = await board.page.evaluate(() => window.board.viewer.place.scale)
  // Without a real change of scale the comparison below would prove nothing.
  expect(zoom).toBeGreaterThan(1.5)
  const [start, corner] = await trace()

  const [[first, second] = []] = await board.strokes()
  expect(first?.length).toBeGreaterThan(2)
  // The points become a flat row of numbers, x and y in turn, and are compared one by one. If the
  // second stroke has fewer of them the difference is NaN, and the limit of 1 is missed.
  const far = first?.flat().map((value, index) => Math.abs(value - (second?.flat()[index] ?? NaN)))
  expect(Math.max(...(far ?? [NaN]))).toBeLessThanOrEqual(1)
  if (start && corner) expect(await board.isRed(between(start, corner))).toBe(true)
})

test('a dot is still there when its answer comes back', async ({ board, page }) => {
  await board.button('pen').click()
  await page.evaluate(() => window.board.setLineWidth(8))
  const place = await board.at(400, 900)
  // A tenth of a pixel is a movement, but too small to leave two different points in the store.
  await board.write(place, { ...place, x: place.x + 0.1 })
  await page.evaluate(() => {
    const { images } = window.board
    // The strokes make the whole way through the file: written, put into a data URL and loaded
    // with the same pictures as a new answer.
    const file = window.strokeFile.write(images, [], 'whole') ?? ''
    const traceUrl = `data:application/json,${encodeURIComponent(file)}`
    window.board.changeImageData(
      images.map(({ image }) => image.src),
      { traceUrl },
    )
  })
  await board.isReady(1)
  const [[[start, end] = []] = []] = await board.strokes()
  // Both ends are one point, so the line has no length and must be painted all the same.
  expect(end).toEqual(start)
  await expect.poll(() => board.isRed(place)).toBe(true)
})

test('undo takes strokes back in the order in which they were drawn, over all pages', async ({
  board,
}) => {
  await board.show('two pages', 2)
  await board.button('pen').click()
  for (const [page, left] of [
    [0, 400],
    [1, 800],
    [0, 1200],
  ] as const) {
    // the second page begins below the first
    const y = page === 0 ? 3300 : 200
    // Drawn on the first page, the second and the first again, so that the order in time differs
    // from the order by page.
    await board.swipe(await board.at(left, y, page), await board.at(left + 300, y, page))
  }
  expect((await board.strokes()).map((strokes) => strokes.length)).toEqual([2, 1])
  await board.button('undo').click()
  await board.button('undo').click()
  const [[first, ...more] = [], second] = await board.strokes()
  // Two undos take the stroke at 1200 and then the one on the second page. What is left begins at
  // x 400.
  expect([first?.[0]?.[0], more.length, second?.length]).toEqual([400, 0, 0])
})

test('only a tap places a click mark, which nothing selects yet', async ({ board, page }) => {
  const marks = page.getByRole('button', { name: '+1', exact: true })
  const drag = async () => {
    await page.mouse.move(100, 300)
    await page.mouse.down()
    await page.mouse.move(180, 260, { steps: 8 })
    // the page does not glide on
    await page.waitForTimeout(200)
    await page.mouse.up()
  }
  await board.page.getByLabel('click').selectOption('+1')
  // The first drag has the pen on and draws the one stroke counted below. The second has it off
  // and moves the page. Neither may place a mark.
  await board.button('pen').click()
  await drag()
  await board.button('pen').click()
  await drag()
  await expect(marks).toHaveCount(0)
  expect((await board.strokes())[0]).toHaveLength(1)
  await page.mouse.click(200, 400)
  await expect(marks).toHaveCount(1)

  // the browser's click comes after a finger has placed its mark, and would select it
  for (const y of [300, 500]) await page.touchscreen.tap(200, y)
  await expect(marks).toHaveCount(3)
  // The delete button belongs to a selected mark, so its absence shows that nothing is selected.
  await expect(board.button('删除')).toHaveCount(0)
})

test('click marks are selected, dragged, changed and deleted', async ({ board, page }) => {
  await board.show('click marks', 1)
  const mark = page.getByRole('button', { name: '+2', exact: true })
  const before = await mark.boundingBox()
  if (!before) throw new Error('no mark')
  const centre = { x: before.x + before.width / 2, y: before.y + before.height / 2 }
  await board.touch('touchStart', centre)
  // slower than a pixel of the picture at a time
  for (let step = 1; step <= 100; step++) {
    // Steps of 0.3 add up to 30 pixels in the end. A board that rounded each step by itself would
    // leave the mark where it was.
    await board.touch('touchMove', { x: centre.x + step * 0.3, y: centre.y })
  }
  await board.touch('touchEnd')
  // Zero digits allow a deviation of less than half a pixel.
  expect((await mark.boundingBox())?.x).toBeCloseTo(before.x + 30, 0)

  // right after a drag a click counts as its end
  await tapUntil(mark, board.button('加一分'))
  await board.button('加一分').click()
  // The new value changes the name of the button, so `mark` no longer finds it. `pressed` shows
  // that the mark is still selected after the change.
  await expect(page.getByRole('button', { name: '+3', exact: true, pressed: true })).toBeVisible()
  await board.button('删除').click()
  await expect(board.button('删除')).toHaveCount(0)
  await expect(board.button('+0.5')).toBeVisible()
})

test('a pinch with the pen on leaves no line, nor does a palm when the stylus comes', async ({
  board,
}) => {
  await board.button('pen').click()
  const [start, end, other] = [{ x: 100, y: 300 }, { x: 200, y: 300 }, await board.at(900, 1500)]
  // Both fingers come down in one event, which makes this a pinch from the start.
  await board.touch('touchStart', start, other)
  await board.touch('touchMove', end, { ...other, x: other.x + 50 })
  await board.touch('touchEnd')
  const slow = hands['a slow pinch'] ?? []
  // up and down, where an upright phone has room for it
  await board.play(slow.map((one) => ({ ...one, point: { x: one.point.y, y: one.point.x } })))
  expect(await board.strokes()).toEqual([[]])

  // This touch is the palm. Its line is seen first, so that its absence at the end means it was
  // taken away and not that it never came.
  await board.touch('touchStart', start)
  await board.drag(start, end)
  await expect.poll(() => board.isRed(between(start, end))).toBe(true)
  await board.write(other, { ...other, x: other.x + 50 })
  await board.touch('touchEnd')
  // Exactly one stroke is left, and its y near 1500 is that of the stylus. The precision of -1
  // allows less than 5 either way.
  expect(await board.strokes()).toEqual([
    [[[expect.any(Number), expect.closeTo(1500, -1)], expect.anything()]],
  ])
  await expect.poll(() => board.isRed(between(start, end))).toBe(false)
})

test.describe('no stroke is lost', () => {
  test('when the system takes the pointer away, or a second finger comes', async ({
    board,
    page,
  }) => {
    await board.button('pen').click()
    const [start, end, other] = [
      await board.at(400, 900),
      await board.at(900, 900),
      await board.at(1500, 2000),
    ]
    await board.touch('touchStart', start)
    await board.drag(start, end)
    // The stroke already reaches x 900 when it is cancelled, and has to be kept to that point.
    await board.touch('touchCancel')

    await board.touch('touchStart', start)
    await board.drag(start, between(start, end))
    // sooner it would be a pinch
    await page.waitForTimeout(200)
    await board.touch('touchStart', between(start, end), other)
    // The first finger goes on to the end after the second has come. A stroke cut off at the
    // second finger would end near x 650 instead of 900.
    await board.touch('touchMove', end, { ...other, x: other.x + 50 })
    await board.touch('touchEnd')
    const [strokes = []] = await board.strokes()
    expect(strokes.map((points) => points.at(-1)?.[0])).toEqual([
      expect.closeTo(900, -1),
      expect.closeTo(900, -1),
    ])
  })

  test('when the device is turned', async ({ board, page }) => {
    await board.button('pen').click()
    const [start, end] = [await board.at(400, 900), await board.at(900, 900)]
    await board.touch('touchStart', start)
    await board.drag(start, end)
    await page.setViewportSize({ width: 844, height: 390 })
    // Asked before the finger is lifted: turning the device alone must already have stored the
    // stroke.
    await expect.poll(async () => (await board.strokes())[0]?.[0]?.at(-1)?.[0]).toBeCloseTo(900, -1)
    await board.touch('touchEnd')
  })

  test('when the next answer comes: it belongs to the one on which it was begun', async ({
    board,
    page,
  }) => {
    await board.button('pen').click()
    const [start, end] = [await board.at(400, 900), await board.at(900, 900)]
    await board.touch('touchStart', start)
    await board.drag(start, between(start, end))
    // The handle keeps hold of the old pictures in the page, as `window.board.images` belongs to
    // the next answer once that is shown.
    const old = await page.evaluateHandle(() => {
      const { images } = window.board
      window.showAnswer('two pages')
      return images
    })
    await board.isReady(2)
    // The pen goes on over the new answer without having been lifted, which is where a stroke
    // could land on the wrong one.
    await board.drag(between(start, end), end)
    await board.touch('touchEnd')
    expect(await old.evaluate((images) => images.map((image) => image.lineTraces.length))).toEqual([
      1,
    ])
    // The new answer has two pages, and neither may have got a part of the stroke.
    expect(await board.strokes()).toEqual([[], []])
  })
})

test('of two answers asked for in quick succession exactly the second is shown', async ({
  board,
  page,
}) => {
  // Held back for half a second, the picture arrives after the second answer has been asked for at
  // 100 ms.
  await page.route('**/sheets/4.jpg', async (route) => {
    await new Promise((later) => setTimeout(later, 500))
    await route.continue()
  })
  await page.evaluate(() => {
    window.showAnswer('earlier strokes')
    setTimeout(() => window.showAnswer('two pages'), 100)
  })
  // Long enough for the late picture to come. A check before that would pass even if it replaced
  // the second answer afterwards.
  await page.waitForTimeout(1000)
  await board.isReady(2)
  const shown = page.locator('.zv-white-board img[src*=sheets]')
  expect(
    await shown.evaluateAll((images) => images.map((image) => image.getAttribute('src'))),
  ).toEqual(['/board/sheets/2.jpg', '/board/sheets/3.jpg'])
  expect(await board.strokes()).toEqual([[], []])
})

test('an answer that was fetched ahead is there with the next frame, at its corner and as large', async ({
  board,
}) => {
  const { page } = board
  const urls = ['/board/sheets/2.jpg', '/board/sheets/3.jpg']
  await page.evaluate((next) => window.board.fetchAhead(next), urls)
  // An entry appears when the picture has been fetched. The pause after it leaves time for what
  // the board does with the picture before it is shown.
  await expect
    .poll(() =>
      page.evaluate(
        () =>
          performance.getEntriesByType('resource').filter(({ name }) => /sheets.[23]/.test(name))
            .length,
      ),
    )
    .toBe(2)
  await page.waitForTimeout(500)
  // Moves the view away from its first scale, so that the check at the end can tell a kept
  // magnification from a reset one.
  await page.evaluate(() => window.board.viewer.zoomBy(2, { x: 200, y: 300 }))
  const frames = await page.evaluate(async (next) => {
    window.board.changeImageData(next)
    let count = 0
    // Counts the frames that pass until the picture is in the document: none if it is put there at
    // once, one if it waits for the next frame.
    while (!document.querySelector('.zv-white-board img[src*="2.jpg"]')) {
      await new Promise((frame) => requestAnimationFrame(frame))
      count++
    }
    return count
  }, urls)
  expect(frames).toBeLessThanOrEqual(1)
  // The magnification of 2 stays, while the position goes back to the corner.
  expect(await page.evaluate(() => window.board.viewer.place)).toEqual({ scale: 2, x: 0, y: 0 })
})

test('a page that can not be loaded can be asked for again', async ({ board, page }) => {
  let isDown = true
  // `isDown` is read at each request, so the same route fails first and lets the retry through.
  await page.route('**/sheets/3.jpg', (route) => (isDown ? route.abort() : route.continue()))
  await page.getByLabel('answer').selectOption('two pages')
  await expect(board.button('重试')).toBeVisible()
  isDown = false
  await board.button('重试').click()
  await board.isReady(2)
  await expect(board.button('重试')).toHaveCount(0)
})

test('a page that never answers fails in time, hides the answer before, and is asked for again', async ({
  board,
  page,
}) => {
  let asked = 0
  // The first request gets no answer at all, neither data nor an error, so only the board's own
  // time limit can end it.
  await page.route('**/sheets/3.jpg', (route) => (++asked > 1 ? route.continue() : undefined))
  // Installed before the answer is chosen, because a time limit started on the real clock would
  // not follow `fastForward`.
  await page.clock.install()
  await page.getByLabel('answer').selectOption('two pages')
  // The request has to be out before the clock is moved, or the time would pass before the wait
  // has begun.
  await expect.poll(() => asked).toBe(1)
  await expect(page.locator('.zv-white-board img[src*=sheets]')).toHaveCount(0)
  await page.clock.fastForward(30_000)
  await board.button('重试').click()
  await board.isReady(2)
  // One request by the choice and one by the button: the board does not ask again by itself.
  expect(asked).toBe(2)
})

test('a board that is left gives up the pictures that it waits for', async ({ board, page }) => {
  const asked: string[] = []
  // Notes the address and gives no answer, so both pictures are still waited for when the board is
  // left.
  await page.route(/sheets.[34]/, (route) => void asked.push(route.request().url()))
  const visit = await page.evaluateHandle(() => {
    const screen = new AbortController()
    window.board.open(screen.signal)
    window.board.changeImageData(['/board/sheets/3.jpg'])
    window.board.fetchAhead(['/board/sheets/4.jpg'])
    return screen
  })
  await expect.poll(() => asked.length).toBe(2)
  // The route added last is asked first, so requests from here on go through while the two old
  // ones stay unanswered.
  await page.route(/sheets.[34]/, (route) => route.continue())
  await visit.evaluate((screen) => screen.abort())
  await page.waitForTimeout(100)
  // Asks for the very pictures that were given up. They can only become ready through new
  // requests, not by waiting for the old ones.
  await page.evaluate(() =>
    window.board.changeImageData(['/board/sheets/3.jpg', '/board/sheets/4.jpg']),
  )
  await board.isReady(2)
})

test('without its stroke file an answer is shown, and takes no stroke until it is there', async ({
  board,
  page,
}) => {
  let asked = 0
  const points = [
    [10, 20],
    [30, 40],
  ]
  // The index counts from 0, so the stroke belongs to the second page, as the last check shows.
  const json = { histories: [{ type: 'LINE', imageIndex: 1, points }] }
  await page.route('**/ink.json', (route) =>
    ++asked > 1 ? route.fulfill({ json }) : route.abort(),
  )
  await page.evaluate(() => {
    const urls = ['/board/sheets/2.jpg', '/board/sheets/3.jpg']
    window.board.changeImageData(urls, { traceUrl: '/ink.json' })
  })
  await expect(page.getByText('批注加载失败')).toBeVisible()
  await expect(page.locator('.zv-white-board img[src*=sheets]')).toHaveCount(2)
  // The pen can be chosen, but the stroke drawn with it must not be kept while the stored ones are
  // unknown.
  await board.button('pen').click()
  const [start, end] = [await board.at(100, 100), await board.at(300, 100)]
  await board.touch('touchStart', start)
  await board.drag(start, end)
  await board.touch('touchEnd')
  expect(await board.strokes()).toEqual([[], []])
  await board.button('重试').click()
  await board.isReady(2)
  // After the retry the stroke from the file is there alone, with its points unchanged.
  expect(await board.strokes()).toEqual([[], [points]])
})

test('the export is one picture of all pages with their strokes', async ({ board, page }) => {
  await board.show('earlier strokes', 2)
  const size = await page.evaluate(async () => {
    const file = await window.board.exportImage()
    // Decoding the bytes in the page proves that they are a picture. Without a file the blob is
    // empty, and the decoding fails the test.
    const picture = await createImageBitmap(new Blob([new Uint8Array(file ?? [])]))
    return [picture.width, picture.height]
  })
  expect(size).toEqual([459, 1300])
})
