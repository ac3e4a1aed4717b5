/*
 * Finds or makes the pictures that belong to the answers of a classwork, and the ink that lies on
 * them. The way of the hand-in decides: for 'PAD' a photographed page is described and stored,
 * otherwise the pictures are cut from the scanned sheets. `cut` is the one place where this is
 * settled; the addresses of the items and the earlier ink both come from it, so they agree on
 * number and order of pictures. Asking for an address also writes to the storage what a photo or
 * generated ink needs.
 */
import { schoolTime } from '../exams/school_time'
import type { SandboxState } from '../school/sandbox_state'
import { gradeNames } from '../school/school'
import { BookLayout, type BookPage } from '../sheets/book_page'
import { ring, tick } from '../sheets/earlier_marking'
import { sheetHeight, sheetWidth, type Question } from '../sheets/paper'
import type { Classwork } from './classwork'
import type { ClassworkAnswer, HandIn, Mission } from './hand_in'
import type { Cutting } from './worksheet'

/**
 * Size and correctness serve the ink; the items need the address alone.
 */
interface Picture {
  url: string
  w: number
  h: number
  isRight: boolean
}

/** The pictures of one classwork's answers, for a client that knows the platform by `origin`. */
export class AnswerPictures {
  private readonly state: SandboxState
  private readonly origin: string
  private readonly classwork: Classwork

  constructor(state: SandboxState, origin: string, classwork: Classwork) {
    this.state = state
    this.origin = origin
    this.classwork = classwork
  }

  /** Item by item. */
  ofItems({ question, mission }: ClassworkAnswer): string[][] {
    return question.cuttings.map((cuttings) =>
      cuttings.flatMap((cutting) => this.cut(mission.handIn, cutting)).map(({ url }) => url),
    )
  }

  /** The whole scan. Photos have none. */
  sheets({ way, student }: HandIn): string[] {
    const { paper } = this.classwork.plan.worksheet
    return way === 'PAPER' ? this.state.sheets.addresses(this.origin, student, paper) : []
  }

  /** The address of the ink file, or empty. */
  ink(mission: Mission): string {
    // Ink that was saved with the marking wins; even an empty text counts as saved, and only a
    // missing one leads to generated ink.
    return mission.markingDataUrl ?? this.earlierInk(mission)
  }

  private cut(handIn: HandIn, cutting: Cutting): Picture[] {
    // Whole sheets are not judged by question, so they pass as right and get a tick.
    if (cutting === 'sheets') {
      const size = { w: sheetWidth, h: sheetHeight }
      return this.sheets(handIn).map((url) => ({ url, ...size, isRight: true }))
    }
    // One mistake among the questions on a picture makes the whole picture wrong.
    const isRight = cutting.every((one) => handIn.written(one).mistake === undefined)
    if (handIn.way === 'PAD') return [{ ...this.photo(handIn, cutting), isRight }]
    const { sheets } = this.state
    const { paper } = this.classwork.plan.worksheet
    // Addresses and boxes are paired by position, so both calls must get the same paper and the
    // same cutting.
    const urls = sheets.answerImages(this.origin, handIn.student, paper, cutting)
    return sheets
      .boxes(paper, cutting)
      .map(({ w, h }, at) => ({ url: urls[at] ?? '', w, h, isRight }))
  }

  /** "-question-" in an address tells the app that the answer was photographed. */
  private photo(handIn: HandIn, printed: readonly Question[]) {
    // "13(1)" and "13(2)" become "13.1_13.2", which keeps brackets out of the address.
    const numbers = printed.map(({ seqName }) => seqName.replace(/\((\d)\)/, '.$1')).join('_')
    // The id of the hand-in is part of the path, so a later hand-in does not overwrite the photos
    // of an earlier one.
    const path = `classwork/${handIn.student.id}/${handIn.id}-question-${numbers}.jpg`
    const page = this.page(handIn, printed)
    // What is stored is the description of the page. The size comes from a layout of the same
    // page, which keeps the ink in proportion to the photo.
    this.state.storage.photos.set(path, page)
    const { width: w, height: h } = new BookLayout(page)
    return { url: this.state.storage.address(this.origin, path), w, h }
  }

  private page(handIn: HandIn, printed: readonly Question[]): BookPage {
    const { student, time } = handIn
    const classorg = this.state.classorgs.find(({ students }) => students.includes(student))
    // The first question has its number and prompt in fields of their own; those after it are
    // added as lines, each before what the student wrote for it.
    const lines = printed.flatMap((one, at) => [
      ...(at === 0 ? [] : [`${one.seqName}. ${one.prompt.join('')}`]),
      ...handIn.written(one).lines,
    ])
    return {
      student: { id: String(student.id), name: student.name },
      classorg: `${gradeNames[this.classwork.plan.gradeCode]}${classorg?.name}`,
      date: schoolTime(time).slice(5, 10).replace('-', '.'),
      number: `${printed[0]?.seqName}.`,
      prompt: printed[0]?.prompt ?? [],
      lines,
      degrees: 0,
      isBlurred: false,
    }
  }

  /** One stroke on each picture: a tick, or a ring. */
  private earlierInk({ id, answers, handIn }: Mission): string {
    // Flattened in the order of the answers, their items and the cuttings. Addresses, sizes and
    // `imageIndex` all come from this one list, so a stroke finds its picture by position.
    const cuttings = answers.flatMap(({ question }) => question.cuttings.flat())
    const pictures = cuttings.flatMap((cutting) => this.cut(handIn, cutting))
    const histories = pictures.map(({ w, h, isRight }, imageIndex) => {
      // On a strip of 1000 by 300 the tick is placed at (750, 165) and the ring at (550, 165).
      // From a height of 400 on, the ring is placed at x 450, whatever the width.
      const points = isRight ? tick(0.75 * w, 0.55 * h) : ring(h < 400 ? 0.55 * w : 450, 0.55 * h)
      const pen = { type: 'LINE', color: 'FFCB1A1A', width: 4, sharpType: 'SHARPLINE' }
      return { imageIndex, ...pen, points: points.map((point) => point.map(Math.trunc)) }
    })
    const imageUrls = pictures.map(({ url }) => url)
    const file = { imageUrls, sizes: pictures.map(({ w, h }) => ({ w, h })), histories }
    // The path depends on the mission alone, so asking again replaces the file and does not add
    // another.
    const path = `marking/classwork/${id}.json`
    this.state.storage.put(path, Buffer.from(JSON.stringify(file)), 'application/json')
    return this.state.storage.address(this.origin, path)
  }
}
