/*
 * Takes click marks from a server document to the images and back. Sections pair with images by
 * their position in the list; an `imgIndex` of null makes `read` pass over one. Writing puts the
 * marks that the images hold by then in place of the scores.
 */
import { expect, test } from 'vitest'
import { testImage } from '../testing/board_test_image'
import { ZVClickInfo } from './zv_click_info'

const mark = { sub: 1, text: '+2', x: 100, y: 200 }

test('marks come back as they were written, with everything else that the server sent', () => {
  const sent = {
    id: 9007199254740993n,
    sections: [
      { imgIndex: 5, scores: [mark], note: 'a' },
      { imgIndex: null, scores: [mark] },
      { imgIndex: 0, scores: [mark] },
    ],
  }
  const images = [testImage(0), testImage(1)]
  ZVClickInfo.read(sent, images)
  expect(images.map((image) => image.clickTraces.length)).toEqual([1, 0])

  images[0]?.clickTraces[0]?.moveTo({ x: 300.9, y: 400 }, images[0])
  // The second image read nothing, so its section loses its mark; the third section has no image
  // and keeps its own.
  expect(ZVClickInfo.write(sent, images)).toEqual({
    id: 9007199254740993n,
    sections: [
      { imgIndex: 5, scores: [{ ...mark, x: 300, y: 400 }], note: 'a' },
      { imgIndex: null, scores: [] },
      { imgIndex: 0, scores: [mark] },
    ],
  })
})

test('an answer opens also when its marks can not be read', () => {
  const image = testImage()
  // Only the last one fits: the others fail on a fraction, a label without sign and digits, a null
  // and a bare number.
  const scores = [{ ...mark, x: 1.5 }, { ...mark, text: 'two' }, { ...mark, sub: null }, 7, mark]
  ZVClickInfo.read({ sections: [{ imgIndex: 0, scores }, 'none'] }, [image])
  expect(image.clickTraces).toHaveLength(1)
  ZVClickInfo.read({}, [image])
  expect(image.clickTraces).toHaveLength(1)
})

test('marks that the server has no sections for are kept', () => {
  const [before, after] = [testImage(), testImage()]
  ZVClickInfo.read({ sections: [{ imgIndex: 0, scores: [mark] }] }, [before])
  // `read` replaces the marks, so the second round does not double them.
  for (const clickInfo of [{}, { sections: [] }]) {
    ZVClickInfo.read(ZVClickInfo.write(clickInfo, [before]), [after])
    expect(after.clickTraces).toMatchObject([mark])
  }
})
