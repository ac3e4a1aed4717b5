/*
 * Checks how the box in a picture's address is enlarged in two ways, and that an address without a
 * complete box comes back unchanged. The expected address is made by replacing the box alone, so a
 * change to any other part fails too.
 */
import { expect, test } from 'vitest'
import { MarkingUtils } from './marking_utils'

const cropped = 'https://f.test/a.jpg?x-oss-process=image/crop,'

// For the first box, 400 × 1.5 = 600 and x = 100 + 200 - 300 = 0; in an exam the margins are 40
// and 20, so y = 180 and h = 360. In the second, x would be -2 and is held at 0.
test.each([
  [`${cropped}x_100,y_200,w_400,h_300`, 'x_0,y_185,w_600,h_330', 'x_100,y_180,w_440,h_360'],
  [`${cropped}x_0,y_0,w_9,h_9`, 'x_0,y_0,w_13,h_9', 'x_0,y_0,w_9,h_9'],
  [
    // only the box changes, wherever else the same texts stand
    'https://f.test/w_400/h_300.jpg?modifyTime=400&x-oss-process=image/crop,x_100,y_200,w_400,h_300/resize,w_400&v=x_100',
    'x_0,y_185,w_600,h_330',
    'x_100,y_180,w_440,h_360',
  ],
  [
    'https://f.test/cut/x_100,y_200,w_400,h_300',
    'x_0,y_185,w_600,h_330',
    'x_100,y_180,w_440,h_360',
  ],
])('the box of %s grows', (url, wide, inExam) => {
  const box = /x_\d+,y_\d+,w_\d+,h_\d+/
  expect(MarkingUtils.getOriginImgUrl(url)).toBe(url.replace(box, wide))
  expect(MarkingUtils.getOriginImgUrlInExam(url)).toBe(url.replace(box, inExam))
})

test('an address without a whole box stays as it is', () => {
  for (const url of ['', 'https://f.test/a.jpg', `${cropped}x_1,y_2,w_3`]) {
    expect(MarkingUtils.getOriginImgUrl(url)).toBe(url)
    expect(MarkingUtils.getOriginImgUrlInExam(url)).toBe(url)
    expect(MarkingUtils.extractDimensions(url)).toEqual({ w: 0, h: 0 })
  }
  expect(MarkingUtils.extractDimensions(`${cropped}x_1,y_2,w_30,h_40`)).toEqual({ w: 30, h: 40 })
})
