/*
 * Turns each address by 90 degrees, covering an empty address, one without processing steps, and
 * steps before or after an existing turn.
 */
import { expect, test } from 'vitest'
import { rotateImageUrl } from './rotate_image_url'

const image = 'x-oss-process=image'

// An existing turn is changed where it stands, so its place among the steps is kept; 270 wraps
// round to 0.
test.each([
  ['', ''],
  ['photo.jpg', `photo.jpg?${image}/rotate,90`],
  ['photo.jpg?a=1', `photo.jpg?a=1&${image}/rotate,90`],
  [`photo.jpg?${image}/rotate,90`, `photo.jpg?${image}/rotate,180`],
  [`photo.jpg?${image}/rotate,270`, `photo.jpg?${image}/rotate,0`],
  [`photo.jpg?${image}/resize,w_200&a=1`, `photo.jpg?${image}/resize,w_200/rotate,90&a=1`],
  [`photo.jpg?${image}/rotate,90/resize,w_200`, `photo.jpg?${image}/rotate,180/resize,w_200`],
])('"%s" turned to the right', (url, turned) => {
  expect(rotateImageUrl(url, 90)).toBe(turned)
})
