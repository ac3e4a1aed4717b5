/*
 * Plays pointer events on a note board without any elements and checks the strokes and the zoom
 * that result. `boardOf` joins a real controller to a real state and feeds the zoom view directly,
 * with a clock of its own, so speed and pauses are exact. Tests then read the list of strokes, the
 * place of the viewer and what the callbacks heard. Animation frames are replaced by a mock that
 * never calls back, so a glide can be counted but moves nothing.
 */
import { beforeEach, describe, expect, test, vi } from 'vitest'
import { hands, playHands } from '../testing/recorded_hands'
import { QorStuNoteBoardController } from './qor_stu_note_board_controller'
import type { QorStuNoteBoardFrame } from './qor_stu_note_board_frame'
import { QorStuNoteBoardState } from './qor_stu_note_board_state'
import type { QorSNBGesterType } from './zoom/qor_snb_interactive_view'

const glide = vi.fn(() => 1)
beforeEach(() => {
  // The mock is shared by the whole file, so its count would otherwise carry over into the glide
  // tests.
  glide.mockClear()
  vi.stubGlobal('requestAnimationFrame', glide)
  vi.stubGlobal('cancelAnimationFrame', () => {})
})

/** A board of 800 by 1200 in a view of 800 by 600, and the hands on it. */
function boardOf(gesterType: QorSNBGesterType, frame: Partial<QorStuNoteBoardFrame> = {}) {
  const controller = new QorStuNoteBoardController()
  controller.set({ gesterType })
  controller.setFrame({
    board: { width: 800, height: 1200 },
    view: { width: 800, height: 600 },
    pixelRatio: 1,
    minScale: 1,
    maxScale: 2,
    allowScaleBelowViewport: false,
    ...frame,
  })
  const view = new QorStuNoteBoardState(controller).zoomView
  let time = 0
  // The last point is shared by all fingers: `up` lifts a finger where any finger was last seen,
  // not where that finger was.
  let last = { x: 0, y: 0 }
  const down = (id: number, x: number, y: number, kind = 'touch', size = 20) =>
    view.down({ id, point: (last = { x, y }), kind, size, time })
  const move = (id: number, x: number, y: number, size = 20) =>
    view.move(id, [(last = { x, y })], (time += 10), size)
  // The default of 500 ms lets the finger rest before it lifts, so a drag ends without a glide.
  const up = (id: number, after = 500) => view.up(id, last, (time += after))
  const drag = (kind: string, x: number, from: number, to: number, size = 20) => {
    down(1, x, from, kind, size)
    for (let step = 1; step <= 20; step++) move(1, x, from + ((to - from) * step) / 20, size)
    up(1)
  }
  const place = () => controller.transformationController.place
  // `traces` is fetched once and read after later events, which works only while the history
  // changes one list in place.
  return { controller, view, down, move, up, drag, place, traces: controller.getTracesData() }
}

describe('who draws', () => {
  test.each([
    ['touch', 'touch', 20, 'draws'],
    ['touch', 'pen', 1, 'draws'],
    ['touch', 'mouse', 1, 'pans'],
    ['touch', 'eraser', 1, 'pans'],
    ['touch', 'touch', 140, 'draws'],
    ['touch', 'touch', 141, 'does nothing'],
    ['stylus', 'pen', 1, 'draws'],
    ['stylus', 'touch', 20, 'pans'],
    ['stylus', 'touch', NaN, 'does nothing'],
    ['panOnly', 'pen', 1, 'pans'],
  ] as const)('with %s, a %s of size %d %s', (gesterType, kind, size, does) => {
    const { drag, traces, place } = boardOf(gesterType)
    drag(kind, 100, 400, 200, size)
    // The hand travels 200 in steps of 10, but the board is expected to follow for 190: one step
    // goes into starting the pan.
    expect([traces.length, place().y]).toEqual([
      does === 'draws' ? 1 : 0,
      does === 'pans' ? -190 : 0,
    ])
  })

  test('a stylus writes beside a palm, also one that has landed small', () => {
    const { down, move, drag, traces, place } = boardOf('stylus')
    // Contact 7 lands larger than the limit of 140. Contact 8 lands at 20 and grows to 200 while
    // it moves by 50, and that movement must not pan the board either.
    down(7, 500, 500, 'touch', 200)
    down(8, 600, 500)
    move(8, 600, 450, 200)
    drag('pen', 100, 400, 200)
    expect([traces.length, place().y]).toEqual([1, 0])
  })

  test('a tap leaves a dot; a touch that is taken away and the rest of a pinch leave none', () => {
    const { view, down, move, up, traces } = boardOf('touch')
    down(1, 100, 100)
    view.cancel(1)
    down(1, 100, 100)
    down(2, 400, 100)
    up(2)
    // The first finger is still down after the pinch, and its further movement must not start a
    // stroke.
    move(1, 100, 101)
    up(1)
    expect(traces).toEqual([])
    down(1, 100, 100)
    up(1)
    expect(traces.map(({ penPoints }) => penPoints.length)).toEqual([2])
  })

  test('a second finger ends the stroke, and what was drawn stays with the tool it began with', () => {
    const { controller, down, move, traces } = boardOf('touch')
    down(1, 100, 100)
    // The finger gives 17 samples, but 5 points are expected, so the many samples at 150 do not
    // each add one. The move after the second finger lands must not add any either.
    for (const x of [110, ...Array<number>(15).fill(150)]) move(1, x, 100)
    controller.setPainterType('eraser')
    down(2, 200, 200)
    move(1, 150, 50)
    expect(traces.map(({ type, penPoints }) => [type, penPoints.length])).toEqual([['pen', 5]])
  })

  test.each([
    ['a tap', [401, 400], 0],
    ['a stroke', [410, 450, 500], 1],
  ])('%s beside a picture ends the image tool and leaves %j', (_, ys, left) => {
    const { controller, down, move, up, traces } = boardOf('touch')
    controller.penResetCallBack = vi.fn()
    controller.setPainterType('image')
    down(1, 100, 400)
    for (const y of ys) move(1, 100, y)
    up(1)
    expect([controller.painterType, traces.length]).toEqual(['pen', left])
    // The stroke starts at 400, where the finger landed while the image tool was still chosen.
    expect(traces.map(({ path }) => path.start)).toEqual(left ? [{ x: 100, y: 400 }] : [])
    expect(controller.penResetCallBack).toHaveBeenCalledOnce()
  })
})

describe('zoom', () => {
  test('fingers zoom from the moment they are more than 180 apart, up to the limit', () => {
    const { down, move, place, traces } = boardOf('touch')
    down(1, 300, 300)
    down(2, 400, 300)
    // At 480 the fingers are exactly 180 apart, which is not enough. At 500 the zoom begins with a
    // distance of 200, so 600 gives 300 / 200 = 1.5, and 790 would give 2.45 but stops at 2.
    const scales = [480, 500, 600, 790].map((x) => (move(2, x, 300), place().scale))
    expect([scales, traces]).toEqual([[1, 1, 1.5, 2], []])
  })

  test('a locked zoom is only reported', () => {
    const { controller, view, down, move, up, place } = boardOf('touch')
    const heard: string[] = []
    controller.scaleUpdateCallBack = (scale) => heard.push(`update ${scale}`)
    controller.scaleEndCallBack = (scale) => heard.push(`end ${scale}`)
    controller.set({ scaleEnable: false })
    down(1, 200, 300)
    down(2, 400, 300)
    move(2, 600, 300)
    up(2)
    up(1)
    // The distance doubles from 200 to 400, yet the reported scale stays 1, and the end is
    // reported once although two fingers lift.
    expect(heard).toEqual(['update 1', 'end 1'])
    view.zoomBy(2, { x: 0, y: 0 })
    expect(place()).toEqual({ scale: 1, x: 0, y: 0 })
  })

  test('the board covers the view with 30 to spare below it, or is kept inside it', () => {
    const covering = boardOf('panOnly', { minScale: 0.25 })
    covering.view.zoomBy(0.1, { x: 0, y: 0 })
    covering.view.panBy(-50, -5000)
    // Covering the view raises the smallest scale from 0.25 to 1, and the lowest place is 600 -
    // (1200 + 30) = -630.
    expect(covering.place()).toEqual({ scale: 1, x: 0, y: -630 })
    const loose = boardOf('panOnly', { minScale: 0.25, allowScaleBelowViewport: true })
    loose.view.zoomBy(0.1, { x: 0, y: 0 })
    loose.view.panBy(5000, -5000)
    // At 0.25 the board is 200 wide, so it stops at 800 - 200 = 600, inside the right edge.
    expect(loose.place()).toEqual({ scale: 0.25, x: 600, y: 0 })
  })

  // The floating box leaves 740 - 346 = 394 above it. The low picture is 250 high when scaled and
  // lies in the middle of that, at 72. The long one can be moved until its end reaches 394. The
  // small one is narrow enough to pass beside the box, so it stays in the middle of the whole
  // view, at 325.
  test.each([
    { picture: 'low', board: { width: 2150, height: 420 }, top: 72, end: 322 },
    { picture: 'long', board: { width: 2150, height: 1700 }, top: 0, end: 394 },
    { picture: 'small', board: { width: 600, height: 90 }, top: 325, end: 415 },
  ])('an answer lies above what floats over it: a $picture one', ({ board, top, end }) => {
    const frame = {
      board,
      view: { width: 1280, height: 740 },
      floating: { width: 232, height: 346 },
      minScale: 0.5,
    }
    const { controller, view, place } = boardOf('panOnly', frame)
    const whole = Math.min(1, 1280 / board.width, 740 / board.height)
    // `place` is the corner of the zoomed content, and a board lower than the view begins further
    // down in it: for a height of 420, by 160 times the scale.
    const begin = () => place().y + Math.max(0, 370 - board.height / 2) * whole
    controller.restoreViewportState({ scale: whole, dx: 0, dy: 0 })
    expect(begin()).toBeCloseTo(top, 0)
    view.panBy(0, -5000)
    expect(begin() + board.height * whole).toBeCloseTo(end, 0)
  })

  test.each([
    [0.5, 1],
    [1.5, 1.5],
    [NaN, 2],
  ])('the restored scale %d becomes %d', (scale, applied) => {
    const { controller, place } = boardOf('touch')
    controller.restoreViewportState({ scale, dx: 0, dy: -4 })
    expect(place()).toMatchObject({ scale: applied, y: -4 })
  })

  test.each([
    ['panOnly', 5, 1],
    ['panOnly', 500, 0],
    ['touch', 5, 0],
  ] as const)('with %s, a finger lifted after %d ms starts %d glides', (type, after, glides) => {
    const { down, move, up } = boardOf(type)
    // The finger moves 20 every 10 ms, so the time before it lifts decides whether it still has
    // speed. With `touch` the same movement draws.
    down(1, 100, 400)
    for (const y of [380, 360, 340]) move(1, 100, y)
    up(1, after)
    expect(glide).toHaveBeenCalledTimes(glides)
  })
})

describe('strokes', () => {
  test('they are kept in the coordinates of a centred, zoomed board, and begin only on it', () => {
    const { controller, drag, traces } = boardOf('stylus', { board: { width: 600, height: 500 } })
    // The corner of the board is at 100, 50 in the content. A pen at 300, 300 is thus at (300 +
    // 100) / 2 - 100 = 100 across and 300 / 2 - 50 = 100 down. At 90 across it would be at -5,
    // beside the board, so the first drag leaves nothing.
    controller.restoreViewportState({ scale: 2, dx: -100, dy: 0 })
    drag('pen', 90, 300, 400)
    drag('pen', 300, 300, 20)
    expect(traces).toHaveLength(1)
    expect(traces[0]?.penPoints[0]).toEqual({
      x: expect.closeTo(100, 1),
      y: expect.closeTo(100, 1),
    })
    // A stroke that began on the board may leave it: the pen ends at 20 / 2 - 50 = -40.
    expect(traces[0]?.penPoints.at(-1)?.y).toBeLessThan(0)
  })

  test('an eraser that passes quickly takes what lies between its samples, on its sheet', () => {
    const { controller, down, move, up, drag, traces } = boardOf('stylus')
    const sizes = [250, 550].map((width) => ({ width, height: 900 }))
    controller.changeImagesSize(true, sizes)
    for (const x of [200, 300]) drag('pen', x, 100, 200)
    controller.setPainterType('eraser')
    down(1, 100, 150, 'pen')
    // A single move jumps over both strokes. The border of the sheets is at 250 and the eraser
    // began left of it, so the stroke at 300 stays.
    move(1, 400, 150)
    up(1)
    expect(traces.map(({ path }) => path.start.x)).toEqual([300])
  })

  test('a stroke ends at its first point on the next sheet, and none begins beside a sheet', () => {
    const { controller, drag, traces } = boardOf('stylus')
    const sizes = [300, 900].map((height) => ({ width: 700, height }))
    controller.changeImagesSize(false, sizes)
    drag('pen', 100, 250, 550)
    drag('pen', 750, 400, 500)
    drag('pen', 100, 400, 500)
    // The drag at 750 lies beside the sheets, which are 700 wide, and uses up no id.
    expect(traces.map(({ id, currentPage }) => [id, currentPage])).toEqual([
      [0, 0],
      [1, 1],
    ])
    // A `Set` compares points by identity: the end point past the border may be repeated, but no
    // second one may follow.
    expect(new Set(traces[0]?.penPoints.filter(({ y }) => y > 300)).size).toBe(1)
  })

  test.each([160, 290, 298])('a pinch over the border of a sheet, at %d, leaves none', (border) => {
    const { controller, view, traces } = boardOf('touch')
    const sizes = [border, 800 - border].map((width) => ({ width, height: 900 }))
    controller.changeImagesSize(true, sizes)
    for (const [name, events] of Object.entries(hands)) {
      playHands(view, events)
      expect(traces, name).toEqual([])
    }
  })

  test('a screenshot shows the stroke under the pen', async () => {
    const { controller, down, move, traces } = boardOf('stylus')
    down(1, 100, 100, 'pen')
    move(1, 200, 100)
    // there is no canvas here
    await controller.screenShot().catch(() => {})
    // The pen was never lifted: `screenShot` ends the stroke itself, before the painting that
    // fails here.
    expect(traces).toHaveLength(1)
  })

  test('the screen hears of each stroke and of the content, and of no loaded stroke', () => {
    const { controller, drag, traces } = boardOf('stylus')
    const heard: unknown[] = []
    controller.pathEndCallBack = (strokes) => heard.push(strokes.map(({ id }) => id))
    controller.dataChangeCallBack = (hasContent) => heard.push(hasContent)
    // Nothing to undo, so nothing is heard.
    controller.revoke()
    drag('pen', 100, 100, 200)
    controller.loadTraces([...traces])
    controller.setPainterType('eraser')
    drag('pen', 85, 150, 150)
    controller.clearTraces()
    controller.setSharpType('sharpDottedLine')
    drag('pen', 100, 100, 200)
    controller.revoke()
    // The eraser pass gives the second `true` without an id. `clearTraces` gives `false` and sets
    // the counter back, so the next stroke has id 0 again.
    expect(heard).toEqual([[0], true, true, false, [0], true, false])
  })
})
