/*
 * Makes up three photos of handwritten sums for one hand-in, puts their descriptions into storage
 * and returns what a check of them reports. The work, its number of hand-ins and the photo's
 * number seed the sums, and the same list of sums feeds the drawn lines, the frames and the
 * verdicts, so the three agree.
 */
import { bookHeading, BookLayout, type BookPage } from '../sheets/book_page'
import { Chance } from '../sheets/chance'
import type { ObjectStorage } from '../storage/object_storage'
import type { StudentWork } from './student_work'

const sumsOnPage = 6
const [frameLeft, frameSide] = [1000, 68]

/**
 * What the check finds on the three photos of a punch-in, with a frame behind each sum. The first
 * has its answer box from the lower right, the second lies sideways in its file, the third has no box.
 */
export function checkedPhotos(storage: ObjectStorage, origin: string, work: StudentWork) {
  const verdicts: boolean[] = []
  const imgMarkInfo = [1, 2, 3].map((number) => {
    const sums = sumsOf(new Chance(`${work.id} ${work.handIns} ${number}`))
    const page = pageOf(
      work,
      number,
      sums.map(({ line }) => line),
    )
    const layout = new BookLayout(page)
    // The frame is 68 high and starts 80 above the line's position, so it ends 12 short of it.
    const tops = sums.map((_, at) => layout.answerLine(at) - 80)
    const path = `punch-ins/${work.student.id}/${work.id}-${work.handIns}/${number}.jpg`
    storage.photos.set(path, { ...page, frames: tops.map((y) => [frameLeft, y, frameSide]) })
    const [left, top, right, bottom] = [
      150,
      layout.answerLine(-2),
      1150,
      layout.answerLine(sumsOnPage),
    ]
    const boxes = [
      { x1: right, y1: bottom, x2: left, y2: top },
      { x1: left, y1: top, x2: right, y2: bottom },
    ]
    const box = boxes[number - 1] ?? null
    verdicts.push(...sums.map(({ correct }) => correct))
    const markInfo = sums.map(({ correct }, at) => {
      // Frames count from the upper left corner of the answer box, or from the photo's without a
      // box: x1 is 1000 - 150 = 850 with one and 1000 without.
      const [x1, y1] = [frameLeft - (box ? left : 0), (tops[at] ?? 0) - (box ? top : 0)]
      return {
        questionName: `(${at + 1})`,
        correct,
        box: { x1, y1, x2: x1 + frameSide, y2: y1 + frameSide },
      }
    })
    return { url: storage.address(origin, path), box, markInfo }
  })
  // Three photos of six sums give 18 verdicts, so the divisor is not zero; 15 right ones give
  // 0.8333.
  const rate = verdicts.filter(Boolean).length / verdicts.length
  return { aiCorrectRate: Number(rate.toFixed(4)), imgMarkInfo }
}

function sumsOf(chance: Chance): { line: string; correct: boolean }[] {
  return Array.from({ length: sumsOnPage }, (_, at) => {
    const [a, b] = [Math.round(chance.between(11, 39)), Math.round(chance.between(3, 19))]
    // Five of the six choices leave the product right; the sixth adds 10, as in 12×5＝70.
    const slip = chance.pick(0, 0, 0, 0, 0, 10)
    return { line: `(${at + 1}) ${a}×${b}＝${a * b + slip}`, correct: slip === 0 }
  })
}

function pageOf(
  { student, classorg, startedAt = 0, handedInAt = startedAt }: StudentWork,
  number: number,
  lines: string[],
): BookPage {
  const isSideways = number === 2
  return {
    ...bookHeading(student, classorg, handedInAt),
    number: `${number}.`,
    prompt: ['计算下列各题'],
    lines,
    degrees: isSideways ? 270 : 0,
    hasOrientation: isSideways,
    isBlurred: false,
  }
}
