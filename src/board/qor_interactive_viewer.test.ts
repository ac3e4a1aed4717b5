/*
 * Checks where drags and pinches leave a page in a 400 by 500 view, reading the place
 * synchronously after the gesture.
 */
import { expect, test } from 'vitest'
import { pageLimits, QorInteractiveViewer } from './qor_interactive_viewer'

function viewerOf(width: number, height: number) {
  const viewer = new QorInteractiveViewer()
  viewer.setBounds({ limits: pageLimits({ width: 400, height: 500 }, { width, height }) })
  return viewer
}

const drag = (viewer: QorInteractiveViewer, x: number, y: number, scale = 1) => {
  viewer.startGesture({ x: 200, y: 250 })
  viewer.updateGesture({ x: 200 + x, y: 250 + y }, scale)
  // A release without speed starts no glide, so the place is already final.
  viewer.endGesture({ x: 0, y: 0 })
  return viewer.place
}

test('the page moves as far as it goes on', () => {
  expect(drag(viewerOf(400, 500), 50, -50)).toEqual({ scale: 1, x: 0, y: 0 })
  expect(drag(viewerOf(400, 900), 50, -50)).toEqual({ scale: 1, x: 0, y: -50 })
  // The page is 900 high in a view of 500, so y stops at 500 - 900 = -400.
  expect(drag(viewerOf(400, 900), 0, -700)).toEqual({ scale: 1, x: 0, y: -400 })
})

test('a pinch magnifies once to three times and keeps what is under the fingers', () => {
  const viewer = viewerOf(400, 900)
  expect(drag(viewer, 0, 0, 0.5)).toEqual({ scale: 1, x: 0, y: 0 })
  // The held point stays put: 200 - 200 * 2 = -200 and 250 - 250 * 2 = -250.
  expect(drag(viewer, 0, 0, 2)).toEqual({ scale: 2, x: -200, y: -250 })
  // The scale is still 2 here, so 2 * 9 = 18 is cut to 3.
  expect(drag(viewer, 0, 0, 9).scale).toBe(3)
})

test('fingers that turn back at the border move the page at once', () => {
  const viewer = viewerOf(400, 900)
  viewer.startGesture({ x: 0, y: 0 })
  viewer.updateGesture({ x: 0, y: 300 }, 1)
  // The move to 300 was held at 0 and renewed the grip there, so 290 - 300 gives -10; the first
  // grip would give 290, cut to 0.
  viewer.updateGesture({ x: 0, y: 290 }, 1)
  expect(viewer.place.y).toBe(-10)
})
