/*
 * Checks where inserted pictures and their menu end up when they are added, dragged, turned,
 * deleted or scrolled, and how large a photo is decoded. Expected places are in board units and
 * follow from the frame: the board is 1000 wide, and the inset of 5 on both sides leaves 990 for a
 * picture. The menu is judged together with the pictures, as its place depends on the selected
 * one's box and on the visible part of the board.
 */
import { expect, test } from 'vitest'
import { overlap } from '../../board/board_geometry'
import { pageLimits, QorInteractiveViewer } from '../../board/qor_interactive_viewer'
import { screenLife } from '../../testing/screen_life'
import { QorStuNoteBoardController } from '../qor_stu_note_board_controller'
import { QorStuNoteBoardState } from '../qor_stu_note_board_state'
import { ImageUtils } from './image_utils'
import { QNSBImageModel } from './qnsb_image_model'
import { QNSBInsertedImages } from './qnsb_inserted_images'
import { calculatePaintBoardRect } from './qsnb_image_view_menu_controller'

/**
 * An empty object will do, because the models only carry the element and nothing here draws it.
 */
const element = {} as HTMLCanvasElement
const board = { width: 1000, height: 2000 }
const frame = {
  board,
  view: { width: 1000, height: 600 },
  pixelRatio: 1,
  minScale: 1,
  maxScale: 2,
  allowScaleBelowViewport: false,
}
const placeOf = ({ left, top, width, height }: QNSBImageModel) => [left, top, width, height]

// Each row gives handle, movement, width, and the resulting left, top, width and height. At a
// corner only the horizontal movement counts: 20 inwards at the top left takes 20 off the width
// and 40 off the height, whatever the 99 says. A refused drag leaves all four as they were. Moved
// by −240, only 60 of 200 would remain on the board, less than a third; growing past the edge to
// the right or downwards is allowed.
test.each([
  ['the middle', [0, 0], [30, -20], 200, [130, 80, 200, 400]],
  ['the middle, too far', [0, 0], [-240, 0], 200, [100, 100, 200, 400]],
  ['top left', [-1, -1], [20, 99], 200, [120, 140, 180, 360]],
  ['top right', [1, -1], [20, 0], 200, [100, 60, 220, 440]],
  ['bottom right, past the edge', [1, 1], [3800, 0], 200, [100, 100, 4000, 8000]],
  ['the top', [0, -1], [9, 50], 200, [100, 150, 200, 350]],
  ['the right, through the picture', [1, 0], [-300, 0], 200, [100, 100, 200, 400]],
  ['top left of a small one, inwards', [-1, -1], [5, 5], 90, [100, 100, 90, 180]],
  ['top left of a small one, outwards', [-1, -1], [-10, 0], 90, [90, 80, 100, 200]],
] as const)('a picture dragged by %s', (_name, [x, y], [dx, dy], width, place) => {
  const image = new QNSBImageModel(element, { x: 100, y: 100 }, { width, height: 2 * width })
  image.drag({ x, y }, { x: dx, y: dy }, board)
  expect(placeOf(image)).toEqual(place)
})

test('a picture comes into view with its menu; only the selected one is turned and deleted', () => {
  const viewer = new QorInteractiveViewer()
  viewer.setBounds({ limits: pageLimits(frame.view, board) })
  const images = new QNSBInsertedImages(viewer)
  const menu = () => images.menu.show && [images.menu.menuLeft, images.menu.menuTop]
  images.add({ element, width: 1980, height: 495 }, frame)
  // The box is 1000 by 257.5, so the menu, 130 wide, is centred at 435 and begins 10 below it.
  expect(menu()).toEqual([435, 267.5])
  // Shows the board from 250 to 750 across and from 500 to 800 down, so the next picture begins at
  // 500.
  viewer.reset({ scale: 2, x: -500, y: -1000 })
  images.add({ element, width: 200, height: 100 }, frame)
  // At scale 2 the menu takes 65 by 20 board units. It lies left of the box, ending 10 before its
  // edge at 395, level with its middle at 555.
  expect(menu()).toEqual([320, 545])
  images.privateRevolveAddImage(frame)
  expect(images.list.map(placeOf)).toEqual([
    [0, 0, 990, 247.5],
    [445, 450, 100, 200],
  ])
  images.privateDeleteAddImage()
  // Adding the second picture deselected the first, so nothing is selected any more and this call
  // removes nothing.
  images.privateDeleteAddImage()
  expect([images.list.length, menu()]).toEqual([1, false])
})

test('a wide picture that is turned begins on the board, and its own turn stays about its middle', () => {
  const images = new QNSBInsertedImages(new QorInteractiveViewer())
  images.add({ element, width: 1980, height: 495 }, frame)
  images.privateRevolveAddImage(frame)
  // Turning about the middle puts the top at −371.25. The view alone would allow that, as enough
  // of the picture is seen; the 0 comes from the rule that it begins on the board.
  expect(images.list.map(placeOf)).toEqual([[371.25, 0, 247.5, 990]])
  const image = new QNSBImageModel(element, { x: 0, y: 0 }, { width: 200, height: 100 })
  image.revolve()
  expect(placeOf(image)).toEqual([50, -50, 100, 200])
  // The box is 210 high and fits the view, so it is moved just far enough: down to begin at 300,
  // then up to end at 500.
  image.comeIn({ left: 0, top: 300, right: 1000, bottom: 800 })
  expect(image.box).toMatchObject({ top: 300, bottom: 510 })
  image.comeIn({ left: 0, top: 0, right: 1000, bottom: 500 })
  expect(image.box).toMatchObject({ top: 290, bottom: 500 })
})

test.each([
  [1440, 1920],
  [148, 1920],
  [1080, 211],
  [20, 12],
])(
  'on a phone, the menu of a picture of %d by %d is in view as long as that is',
  (width, height) => {
    const phone = {
      ...frame,
      view: { width: 794, height: 290 },
      board: { width: 794, height: 2246 },
    }
    const controller = new QorStuNoteBoardController()
    controller.setFrame(phone)
    new QorStuNoteBoardState(controller).open(screenLife().signal)
    const { images, transformationController: viewer } = controller
    images.add({ element, width, height }, phone)
    const visible = () => calculatePaintBoardRect(viewer.place, phone)
    const isSeen = () => images.list.some(({ box }) => overlap(box, visible()))
    // At scale 2 the board is 1588 wide, so −794 is its right end. Some of these places leave the
    // picture out of view, which the check below needs as well.
    const places = [0, -400, -794].flatMap((x) => [0, -120, -800].map((y) => ({ scale: 2, x, y })))
    for (const place of [...places, { scale: 1, x: 0, y: -150 }, { scale: 1, x: 0, y: 0 }]) {
      // Nothing here asks the menu to follow; with the state open it has to do so by itself.
      viewer.reset(place)
      const { menuLeft: left, menuTop: top } = images.menu
      const seen = visible()
      // The smallest distance from the menu to the edges of the view, negative when it sticks out.
      // Its 130 by 40 are screen pixels, hence the division by the scale.
      const room = Math.min(
        left - seen.left,
        top - seen.top,
        seen.right - left - 130 / place.scale,
        seen.bottom - top - 40 / place.scale,
      )
      // Holds both ways: the menu is wholly in view if the picture shows at all, and not
      // otherwise.
      expect(room >= 0, JSON.stringify(place)).toBe(isSeen())
    }
    images.privateRevolveAddImage(phone)
    expect(isSeen()).toBe(true)
  },
)

test.each([
  [4000, 3000, 1080, 810],
  [1000, 4000, 480, 1920],
  [3000, 4000, 1080, 1440],
  [540, 540, 1080, 1080],
])('a photo of %d by %d is decoded to %d by %d', (across, down, width, height) => {
  // The last row is enlarged, from 540 to 1080. 1000 by 4000 is bound by its height instead: 1920
  // × 1000 / 4000 gives 480.
  expect(ImageUtils.calculateNewSize(across, down)).toEqual({ width, height })
})
