import { compareStructural } from 'mobx'
import { unsignedAddress } from '../../../common/media/unsigned_address'
import type { QorJsonMap } from '../../../json/qor_json'
import { kind, qorModel } from '../../../json/qor_model'

const records = kind.whole(kind.required(kind.map))
const Lists = qorModel({
  imageUrls: kind.whole(kind.lenient.text),
  sizes: records,
  histories: records,
})

/** The JSON of each stroke's points, so that a new stroke does not write out all the others again. */
const pointTexts = new WeakMap<object, string>()

/**
 * A teacher's ink on some pictures. Each stroke lies on one of them, in its pixels. Neither a
 * document nor its records ever change, so documents share them.
 */
export class ClassworkInkDocument {
  readonly imageUrls: readonly string[]
  readonly sizes: readonly QorJsonMap[]
  readonly histories: readonly QorJsonMap[]

  constructor(lists: Pick<ClassworkInkDocument, 'imageUrls' | 'sizes' | 'histories'>) {
    this.imageUrls = lists.imageUrls
    this.sizes = lists.sizes
    this.histories = lists.histories
  }

  /** Throws when the text is no document. One that names no pictures is about `imageUrls`. */
  static fromJson(text: string, imageUrls: readonly string[] = []): ClassworkInkDocument {
    const sent = kind.required(kind.map)(JSON.parse(text) as QorJsonMap)
    return new ClassworkInkDocument(Lists({ imageUrls: [...imageUrls], ...sent }))
  }

  /** Two addresses show the same picture when their identities are equal. */
  static imageIdentity(this: void, url: string): string {
    const [, place = '', query, fragment = ''] =
      /^([^?#]*)(\?[^#]*)?(.*)$/s.exec(unsignedAddress(url)) ?? []
    const parameters = new Map(new URLSearchParams(query))
    parameters.delete('modifyTime')
    return `${place}?${new URLSearchParams([...parameters])}${fragment}`
  }

  /** Of those that are there, each merged into the ones before it. */
  static mergeAll(this: void, documents: (ClassworkInkDocument | undefined)[]) {
    return documents.reduce((all, one) => (all && one ? all.merge(one) : (all ?? one)), undefined)
  }

  get identities(): string[] {
    return this.imageUrls.map(ClassworkInkDocument.imageIdentity)
  }

  /** The pictures of both. Where both have one, it keeps only the strokes of `other`. */
  merge(other: ClassworkInkDocument): ClassworkInkDocument {
    const [own, others] = [this.identities, other.identities]
    // also a picture that is listed twice keeps the ink of both places
    if (compareStructural(own, others)) return other
    const images = [...new Set([...own, ...others])].map((identity) =>
      others.includes(identity)
        ? { from: other, at: others.indexOf(identity) }
        : { from: this, at: own.indexOf(identity) },
    )
    return new ClassworkInkDocument({
      imageUrls: images.map(({ from, at }) => from.imageUrls[at] ?? ''),
      sizes: images.map(({ from, at }) => from.sizes[at] ?? {}),
      histories: images.flatMap(({ from, at }, imageIndex) =>
        from.histories
          .filter((stroke) => imageIndexOf(stroke) === at)
          .map((stroke) => ({ ...stroke, imageIndex })),
      ),
    })
  }

  /** Whether the strokes on these pictures were drawn over the ink that is submitted at `url`. */
  isOver(url: string, imageUrls: readonly string[]): boolean {
    const { identities, sizes } = this
    return imageUrls.every((image) =>
      has(sizes[identities.indexOf(ClassworkInkDocument.imageIdentity(image))], url),
    )
  }

  /**
   * This draft together with what is submitted at `url`. A picture that was drawn on over that ink is as
   * in the draft. Where the ink is newer than the draft, only the draft's own strokes lie over it.
   */
  over(submitted: ClassworkInkDocument, url: string): ClassworkInkDocument {
    const { identities, sizes } = this
    const isSameList = compareStructural(identities, submitted.identities)
    const histories = this.imageUrls.flatMap((_, imageIndex) => {
      const own = this.histories.filter((stroke) => imageIndexOf(stroke) === imageIndex)
      if (has(sizes[imageIndex], url)) return own
      const place = submitted.identities.indexOf(identities[imageIndex] ?? '')
      const at = isSameList ? imageIndex : place
      const newer = submitted.histories.filter((stroke) => imageIndexOf(stroke) === at)
      const known = new Set(newer.map(strokeKey))
      const added = own.filter((one) => !one.isSubmitted && !known.has(strokeKey(one)))
      return [...newer.map((stroke) => ({ ...stroke, imageIndex })), ...added]
    })
    return submitted.merge(this.with(histories))
  }

  /** All of its strokes are the server's. */
  asSubmitted(): ClassworkInkDocument {
    return this.with(this.histories.map((stroke) => ({ ...stroke, isSubmitted: true })))
  }

  private with(histories: readonly QorJsonMap[]): ClassworkInkDocument {
    const { imageUrls, sizes } = this
    return new ClassworkInkDocument({ imageUrls, sizes, histories })
  }

  /** The form of a draft. */
  toJson(): string {
    const head = JSON.stringify({ imageUrls: this.imageUrls, sizes: this.sizes }).slice(0, -1)
    return `${head},"histories":[${this.histories.map(strokeText).join()}]}`
  }

  /** The form that the server's readers expect: whole numbers, and no stroke without points. */
  toUpload(): string {
    const { int } = kind.lenient
    return JSON.stringify({
      imageUrls: this.imageUrls,
      sizes: this.sizes.map(({ w, h }) => ({ w: int(w), h: int(h) })),
      histories: this.histories.flatMap((stroke) => {
        const points = pointsOf(stroke)?.map(([x, y]) => [int(x), int(y)])
        const { isSubmitted: _, ...record } = stroke
        return points ? { ...record, width: int(stroke.width ?? 2), points } : []
      }),
    })
  }
}

/** Of a picture: the submitted ink that a draft's strokes were drawn over, and which it includes. */
function has(picture: QorJsonMap | undefined, url: string): boolean {
  return Array.isArray(picture?.inkUrls) && picture.inkUrls.includes(unsignedAddress(url))
}

/** A stroke that has been submitted has the same, though its points are whole numbers by then. */
export function strokeKey(stroke: QorJsonMap): string {
  return (pointsOf(stroke) ?? []).flat().map(Math.trunc).join()
}

export function imageIndexOf({ imageIndex }: QorJsonMap): number {
  return kind.lenient.int(imageIndex)
}

/** Undefined when they can't be read. */
export function pointsOf({ points }: QorJsonMap): [number, number][] | undefined {
  return Array.isArray(points) && points.every(isPoint) ? points : undefined
}

function isPoint(value: unknown): value is [number, number] {
  return Array.isArray(value) && typeof value[0] === 'number' && typeof value[1] === 'number'
}

function strokeText(stroke: QorJsonMap): string {
  const { points, ...style } = stroke
  if (!Array.isArray(points) || Object.keys(style).length === 0) return JSON.stringify(stroke)
  const text = pointTexts.get(points) ?? JSON.stringify(points)
  pointTexts.set(points, text)
  return `${JSON.stringify(style).slice(0, -1)},"points":${text}}`
}
