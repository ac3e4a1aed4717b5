/*
 * Checks where pictures lie in the view after a new answer, a zoom, a pan or a turn of the board.
 * Each test builds a controller and a state of its own, shows images through them and moves the
 * viewer. The results are read as rounded view pixels, from the size of the layout and the place
 * of the viewer. The expected numbers follow from fitting the images into the view, less what
 * floats over its corner.
 */
import { runInAction } from 'mobx'
import { describe, expect, test } from 'vitest'
import type { Size } from '../board/board_geometry'
import { testImage } from '../testing/board_test_image'
import { ZVBoardController } from './zv_board_controller'
import type { ZVBoardImageFixType } from './zv_board_layout'
import { ZVWhiteBoardState } from './zv_white_board_state'

const phone = { width: 390, height: 700 }
const photo = { width: 1500, height: 2000 }
const screenshot = { width: 1080, height: 14_000 }

function boardOf(fixType: ZVBoardImageFixType, view = phone, floating = { width: 0, height: 0 }) {
  const controller = new ZVBoardController()
  const state = new ZVWhiteBoardState(controller, fixType, { size: floating })
  state.setSize(view, 1)
  const { viewer } = controller
  return {
    state,
    viewer,
    // Each call makes a new array, which `arrange` takes for a new answer even when the sizes are
    // the same. Nothing is mounted here, so `arrange` has to be called by hand.
    show: (...images: Size[]) => {
      const models = images.map(({ width, height }, index) => testImage(index, width, height))
      runInAction(() => (controller.images = models))
      state.arrange()
    },
    /** Of all pictures in the view: where they begin, and how large they are. */
    pictures: () => {
      const { size } = state.layout
      const { x, y, scale } = viewer.place
      return {
        left: Math.round(x),
        top: Math.round(y),
        width: Math.round(size.width * scale),
        height: Math.round(size.height * scale),
      }
    },
  }
}

// All at scale 3. The low crop is fitted to 390 by 19.5, so it is 58.5 high and begins at (700 -
// 58.5) / 2, about 321. The small one is not enlarged to fit: 100 becomes 300, which leaves 45 on
// each side.
test.each([
  { name: 'an upright photo', next: photo, begins: { left: 0, top: 0, width: 1170 } },
  { name: 'a low crop', next: { width: 1800, height: 90 }, begins: { left: 0, top: 321 } },
  { name: 'a small one', next: { width: 100, height: 80 }, begins: { left: 45, top: 230 } },
  { name: 'a long one', next: screenshot, begins: { left: 114, top: 0, width: 162 } },
])('after a magnified answer the next begins where its picture does: $name', (row) => {
  for (const fixType of ['maxCofFirst', 'portraitFirst'] as const) {
    if (row.next === screenshot && fixType === 'portraitFirst') continue
    const { viewer, show, pictures } = boardOf(fixType)
    show(photo)
    viewer.zoomBy(3, { x: 390, y: 700 })
    show(row.next)
    expect(viewer.place.scale).toBe(3)
    expect(pictures()).toMatchObject(row.begins)
  }
})

test('pictures are magnified until they can be read, and the next as far as it may be', () => {
  const { viewer, show, pictures } = boardOf('maxCofFirst')
  show(screenshot)
  viewer.zoomBy(99, { x: 195, y: 0 })
  // Fitted by its height the screenshot is only 54 wide, so its limit lies at 390 / 54, about 7.2,
  // and not at 3.
  expect(pictures()).toMatchObject({ left: 0, width: 390 })
  show(photo)
  expect(viewer.place.scale).toBe(3)
  show(photo, photo, photo, photo, photo)
  viewer.zoomBy(99, { x: 195, y: 0 })
  expect(pictures().width).toBe(390)

  const tablet = boardOf('maxCofFirst', { width: 1280, height: 700 })
  tablet.show(screenshot)
  tablet.viewer.zoomBy(99, { x: 640, y: 0 })
  // Here the limit is the picture's own 1080 pixels, at one for each logical pixel, though the
  // view is 1280 wide.
  expect(tablet.pictures().width).toBe(1080)
})

test('an answer that shows its beginning still does when the board is turned', () => {
  const { state, viewer, show, pictures } = boardOf('portraitFirst')
  const essay = { width: 2150, height: 5000 }
  const turn = () => {
    // The images stay the same array, so `arrange` keeps the corner and does not begin anew.
    state.setSize({ width: state.size.height, height: state.size.width }, 1)
    state.arrange()
  }
  show(essay)
  turn()
  expect(pictures()).toMatchObject({ left: 0, top: 0 })
  viewer.zoomBy(3, { x: 300, y: 300 })
  show({ ...essay })
  turn()
  expect(pictures()).toMatchObject({ left: 0, top: 0 })
})

test('a board that is turned, or moved too far, still shows its picture', () => {
  const { state, viewer, show, pictures } = boardOf('maxCofFirst')
  show(photo)
  viewer.zoomBy(3, { x: 195, y: 350 })
  state.setSize({ width: 844, height: 350 }, 1)
  state.arrange()
  // The corner lay 143.3 below the picture's top at scale 1. The new fit is 350 / 520 as large,
  // which makes it 96.5, and three times that is 289. The width of 787.5 is less than 844, so it
  // is centred.
  expect(pictures()).toMatchObject({ left: 28, top: -289, width: 788 })
  viewer.panBy(5000, 5000)
  expect(pictures()).toMatchObject({ left: 28, top: 0 })
})

describe('打分板 floats over the lower right corner', () => {
  // They leave 394 of the height of 740 free above them, and 1048 of the width beside them. The
  // crop is 250 high and is centred in the free height: (394 - 250) / 2 = 72. The photo, 555 wide
  // and centred, ends before 1048 and may use the full height.
  const keys = { width: 232, height: 346 }
  const crop = { width: 2150, height: 420 }
  const answers = [
    { name: 'a low crop of an exam', fixType: 'portraitFirst', image: crop, top: 72, end: 322 },
    { name: 'a low one of homework', fixType: 'maxCofFirst', image: crop, top: 72, end: 322 },
    {
      name: 'a long answer of an exam',
      fixType: 'portraitFirst',
      image: { width: 2150, height: 1700 },
      top: 0,
      end: 394,
    },
    {
      name: 'a large one of homework',
      fixType: 'maxCofFirst',
      image: { width: 2150, height: 1700 },
      top: 0,
      end: 394,
    },
    { name: 'a photo beside it', fixType: 'maxCofFirst', image: photo, top: 0, end: 740 },
  ] as const

  test.each(answers)('$name begins where it is seen, and its end can be pulled out', (row) => {
    const { viewer, show, pictures } = boardOf(row.fixType, { width: 1280, height: 740 }, keys)
    show(row.image)
    expect(pictures().top).toBe(row.top)
    viewer.panBy(0, -5000)
    expect(pictures().top + pictures().height).toBe(row.end)
    // also magnified, when each of them reaches under it
    viewer.zoomBy(3, { x: 640, y: 100 })
    viewer.panBy(-5000, -5000)
    expect(pictures().top + pictures().height).toBe(Math.min(394, row.end))
  })

  test.each(answers)('a pinch keeps the height of what is under the fingers: $name', (row) => {
    const { viewer, show } = boardOf(row.fixType, { width: 1280, height: 740 }, keys)
    show(row.image)
    // Halfway down the part that is seen, such as 197 for the crop.
    const fingers = { x: 500, y: (row.top + row.end) / 2 }
    const { y } = viewer.toScene(fingers)
    // The scale goes through 1.1, 1.43, 2.86, 2 and 1.2, so it crosses the widths at which a
    // picture starts to reach under the keys.
    for (const factor of [1.1, 1.3, 2, 0.7, 0.6]) {
      viewer.zoomBy(factor, fingers)
      expect(viewer.toScene(fingers).y).toBeCloseTo(y)
    }
  })
})
