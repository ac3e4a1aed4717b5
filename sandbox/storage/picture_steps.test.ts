/*
 * Checks the sizes that chains of steps produce, and which instructions throw, on blank canvases.
 */
import { createCanvas } from '@napi-rs/canvas'
import { expect, test } from 'vitest'
import { pictureOf, runSteps } from './picture_steps'

test.each([
  ['crop,x_200,y_100,w_300,h_150', [100, 100]],
  ['rotate,90', [200, 300]],
  ['crop,w_100,h_50/rotate,270/crop,x_10,w_90', [40, 100]],
  ['resize,w_150', [150, 100]],
  ['resize,w_600', [300, 200]],
  ['resize,w_600,limit_0', [600, 400]],
  ['resize,w_60,h_20', [30, 20]],
  ['resize,m_fill,h_200,w_200,limit_0', [200, 200]],
])('%s of a picture with 300 by 200 points', (steps, size) => {
  // The third row is cropped to 100 by 50, turns into 50 by 100, and has 40 columns left after
  // x_10.
  const { width, height } = runSteps(pictureOf(createCanvas(300, 200)), `image/${steps}`)
  expect([width, height]).toEqual(size)
})

test('what the storage does not know is an error', () => {
  const picture = pictureOf(createCanvas(30, 20))
  for (const wrong of [
    'image/blur',
    'video/crop',
    'image/crop,x_a',
    'image/crop,x_31',
    'image/resize,w_5000,limit_0',
    'image/resize,m_fill,w_1,h_4000,limit_0',
  ]) {
    // The last one fills a box one point wide, yet the scale of 200 gives a width of 6000 before
    // the cut, above 4096.
    expect(() => runSteps(picture, wrong)).toThrow()
  }
})
