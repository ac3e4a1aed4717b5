import { bookHeading, BookLayout, type BookPage } from '../sheets/book_page'
import { ring, tick } from '../sheets/earlier_marking'
import type { ObjectStorage } from '../storage/object_storage'
import type { Homeworks } from './homeworks'
import type { Photo, WrittenAnswer } from './written_answer'

/** The photos of the students' exercise books. They are drawn when somebody asks for them. */
export class ExerciseBooks {
  private readonly homework: Homeworks
  private readonly storage: ObjectStorage

  constructor(homework: Homeworks, storage: ObjectStorage) {
    this.homework = homework
    this.storage = storage
  }

  /** `origin` is the platform's address as the client knows it. */
  addresses(origin: string, { photos }: WrittenAnswer): string[] {
    return photos.map((photo) => this.storage.address(origin, pathOf(photo)))
  }

  /** The address of the strokes on an answer, or empty. */
  strokes(origin: string, answer: WrittenAnswer): string {
    if (!answer.marking) return ''
    return answer.marking.markingDataUrl ?? this.earlierStrokes(origin, answer)
  }

  /** What is to be seen on the photo at this path; undefined when it is not one. */
  page(path: string): BookPage | undefined {
    const [, id, part, degrees] =
      /^books\/\d+\/(\d+)-\d+\/(\d)-(0|90|180|270)\.(?:jpg|png)$/.exec(path) ?? []
    if (id === undefined) return undefined
    const modules = this.homework.all.flatMap(({ modules }) => modules)
    const answers = modules.find((module) => module.holds(BigInt(id)))?.answers
    const of = answers?.find((answer) => answer.id === BigInt(id))
    const photo = of && { of, part: Number(part) - 1, degrees: Number(degrees) }
    return photo && pathOf(photo) === path ? pageOf(photo) : undefined
  }

  /** A ring around each mistake, or a tick. */
  private earlierStrokes(origin: string, answer: WrittenAnswer): string {
    const layouts = answer.photos
      .flatMap((photo) => pageOf(photo) ?? [])
      .map((page) => new BookLayout(page))
    const histories = layouts.map((layout, imageIndex) => {
      const { mistake, lines = [] } = answer.written[imageIndex] ?? {}
      const y = layout.answerLine(mistake ?? lines.length - 1) - 20
      const points = mistake === undefined ? tick(layout.width - 520, y) : ring(450, y)
      return { imageIndex, type: 'LINE', points: points.map((point) => point.map(Math.trunc)) }
    })
    const sizes = layouts.map(({ width, height }) => ({ w: width, h: height }))
    const file = { histories, imageUrls: this.addresses(origin, answer), sizes }
    const path = `marking/books/${answer.id}-${answer.writer.handIn}.json`
    this.storage.put(path, Buffer.from(JSON.stringify(file)), 'application/json')
    return this.storage.address(origin, path)
  }
}

function pathOf({ of: { id, writer, camera }, part, degrees }: Photo): string {
  const type = camera.shape === 'drawing' ? 'png' : 'jpg'
  return `books/${writer.student.id}/${id}-${writer.handIn}/${part + 1}-${degrees}.${type}`
}

function pageOf({
  of: { question, writer, written, problem, camera },
  part,
  degrees,
}: Photo): BookPage | undefined {
  const [asked, answer] = [question.parts[part], written[part]]
  if (!asked || !answer) return undefined
  const { student, classorg, time } = writer
  // whoever turns the picture stores it without the camera's notes
  const turned = degrees === 0 ? camera.turned : undefined
  return {
    ...bookHeading(student, classorg, time),
    number: `${question.seq}.${question.parts.length > 1 ? `(${part + 1})` : ''}`,
    prompt: asked.prompt,
    lines: answer.lines,
    degrees: turned ?? degrees,
    hasOrientation: turned !== undefined,
    shape: camera.shape,
    isBlurred: problem?.reason === 'BLURRING',
  }
}
