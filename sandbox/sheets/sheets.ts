import { type Classorg, gradeClassName, type Student } from '../school/school'
import type { ObjectStorage } from '../storage/object_storage'
import { EarlierMarking } from './earlier_marking'
import { firstPaper } from './first_paper'
import { cropOf, PaperLayout, type Answer, type Frame, type Paper, type Question } from './paper'
import { answerOf, sheetQuestion, type SheetPage } from './sheet_page'

/** The scanned answer sheets of the school. They are drawn when somebody asks for them. */
export class Sheets {
  private readonly classorgs: readonly Classorg[]
  private readonly storage: ObjectStorage
  private readonly papers = new Map<string, { paper: Paper; layout: PaperLayout }>()

  constructor(classorgs: readonly Classorg[], storage: ObjectStorage) {
    this.classorgs = classorgs
    this.storage = storage
    this.add(firstPaper)
  }

  add(paper: Paper): void {
    this.papers.set(paper.id, { paper, layout: new PaperLayout(paper) })
  }

  /** Of a whole sheet. `origin` is the platform's address as the client knows it. */
  address(origin: string, student: Student, paper: Paper, page: number): string {
    return this.storage.address(origin, pathOf(student, paper, page))
  }

  /** All sheets of a student. */
  addresses(origin: string, student: Student, paper: Paper): string[] {
    const pages = Array.from({ length: this.layout(paper).pages }, (_, at) => at + 1)
    return pages.map((page) => this.address(origin, student, paper, page))
  }

  /** The pictures of an answer, one for each page: the sheet with the box around these questions. */
  answerImages(
    origin: string,
    student: Student,
    paper: Paper,
    questions: readonly Question[],
  ): string[] {
    return this.boxes(paper, questions).map(({ page, x, y, w, h }) => {
      const sheet = this.address(origin, student, paper, page)
      return `${sheet}?x-oss-process=image/crop,x_${x},y_${y},w_${w},h_${h}`
    })
  }

  /** Where these questions stand, one box for each page. */
  boxes(paper: Paper, questions: readonly Question[]): Frame[] {
    const frames = questions.flatMap((question) =>
      (this.layout(paper).frames.get(question) ?? []).map((frame) => cropOf(question, frame)),
    )
    const pages = [...new Set(frames.map(({ page }) => page))]
    return pages.map((page) => {
      const own = frames.filter((frame) => frame.page === page)
      const x = Math.min(...own.map((frame) => frame.x))
      const y = Math.min(...own.map((frame) => frame.y))
      const right = Math.max(...own.map((frame) => frame.x + frame.w))
      const bottom = Math.max(...own.map((frame) => frame.y + frame.h))
      return { page, x, y, w: right - x, h: bottom - y }
    })
  }

  /** What the student wrote, and what a careful teacher gives for it. */
  answer(student: Student, question: Question): Answer {
    return answerOf(question, String(student.id))
  }

  /** What an earlier marking left on an answer: its strokes, now in the storage, and click marks. */
  earlierMarking(origin: string, student: Student, paper: Paper, questions: readonly Question[]) {
    const marking = new EarlierMarking(this.boxes(paper, questions))
    for (const question of questions) {
      const frames = this.layout(paper).frames.get(question) ?? []
      marking.mark(question, frames, this.answer(student, question))
    }
    const path = `marking/${paper.id}/${student.id}/${questions.map((one) => one.seqName).join()}.json`
    const file = marking.strokeFile(this.answerImages(origin, student, paper, questions))
    this.storage.put(path, Buffer.from(JSON.stringify(file)), 'application/json')
    return {
      markingDataUrl: this.storage.address(origin, path),
      clickInfo: marking.clickInfo(),
    }
  }

  /** What is to be seen on the sheet at this path; undefined when it is not one. */
  page(path: string): SheetPage | undefined {
    const [match, paperId = '', studentId, number] =
      /^sheets\/([^/]+)\/(\d+)\/(\d+)\.jpg$/.exec(path) ?? []
    const known = this.papers.get(paperId)
    const [place] = this.classorgs.flatMap((classorg) =>
      classorg.students
        .filter(({ id }) => String(id) === studentId)
        .map((student) => ({ classorg, student })),
    )
    const page = Number(number)
    if (!match || !known || !place || page < 1 || page > known.layout.pages) return undefined
    const { classorg, student } = place
    return {
      school: classorg.school.name,
      title: known.paper.title,
      student: {
        name: student.name,
        number: String(classorg.id).slice(-5) + student.stuNo.slice(-2).padStart(2, '0'),
        classorg: gradeClassName(classorg),
      },
      page,
      pages: known.layout.pages,
      boxes: this.printedBoxes(student, known.paper, page),
    }
  }

  private printedBoxes(student: Student, paper: Paper, page: number): SheetPage['boxes'] {
    const onPage = (question: Question) => {
      const frames = this.layout(paper).frames.get(question) ?? []
      return frames
        .filter((frame) => frame.page === page)
        .map((frame) => sheetQuestion(question, frames, frame, this.answer(student, question)))
    }
    return paper.boxes.map((box) => box.flatMap(onPage)).filter((box) => box.length > 0)
  }

  private layout(paper: Paper): PaperLayout {
    const known = this.papers.get(paper.id)
    if (!known) throw new Error(`The school has no paper ${paper.id}`)
    return known.layout
  }
}

function pathOf(student: Student, paper: Paper, page: number): string {
  return `sheets/${paper.id}/${student.id}/${page}.jpg`
}
