import type { QorJsonMap, QorJsonValue } from '../json/qor_json'
import { ZVBoardClickTrace } from './zv_board_click_trace'
import type { ZVBoardImageModel } from './zv_board_image_model'

/**
 * The document that keeps the click marks of an answer. The server makes it, with one section for
 * each image; the app only fills in the marks and hands everything else back. Where the server has no
 * sections, those that are made here keep the marks until the answer is submitted.
 */
export class ZVClickInfo {
  /** The marks of a picture that is not on the board stay as they came. */
  static write(clickInfo: QorJsonMap, images: readonly ZVBoardImageModel[]): QorJsonMap {
    const sections = images.map((_, imgIndex) => ({ imgIndex }))
    const whole = this.hasSections(clickInfo) ? clickInfo : { ...clickInfo, sections }
    return changeSections(whole, (section, index) => {
      const image = images[index]
      return image ? { ...section, scores: scoresOf(image) } : section
    })
  }

  /** The server keeps click marks. */
  static hasSections(clickInfo: QorJsonMap): boolean {
    return listOf(clickInfo['sections']).length > 0
  }

  static clear(clickInfo: QorJsonMap): QorJsonMap {
    return changeSections(clickInfo, (section) => ({ ...section, scores: [] }))
  }

  /** The labels of its marks, in order. */
  static texts(clickInfo: QorJsonMap): string[] {
    const sections = listOf(clickInfo['sections']).filter(isMap)
    return sections.flatMap(({ scores }) => listOf(scores).flatMap(traceOf)).map(({ text }) => text)
  }

  /** Passes over what it can't read, so that a marked answer always opens. */
  static read(clickInfo: QorJsonMap, images: readonly ZVBoardImageModel[]): void {
    for (const [index, section] of listOf(clickInfo['sections']).entries()) {
      if (!isMap(section) || (section['imgIndex'] ?? null) === null) continue
      images[index]?.clickTraces.replace(listOf(section['scores']).flatMap(traceOf))
    }
  }
}

function changeSections(
  clickInfo: QorJsonMap,
  change: (section: QorJsonMap, index: number) => QorJsonMap,
): QorJsonMap {
  if (!('sections' in clickInfo)) return clickInfo
  const sections = listOf(clickInfo['sections'])
  return {
    ...clickInfo,
    sections: sections.map((one, index) => (isMap(one) ? change(one, index) : one)),
  }
}

function scoresOf({ clickTraces }: ZVBoardImageModel): QorJsonValue[] {
  return clickTraces.map(({ sub, text, x, y }) => ({ sub, text, x, y }))
}

function traceOf(score: QorJsonValue): ZVBoardClickTrace[] {
  if (!isMap(score)) return []
  const { sub, text, x, y } = score
  const isMark = typeof text === 'string' && /^[+-]\d+(\.\d+)?$/.test(text)
  return isMark && isInteger(sub) && isInteger(x) && isInteger(y)
    ? [new ZVBoardClickTrace({ sub, text, x, y })]
    : []
}

function isInteger(value: QorJsonValue | undefined): value is number {
  return Number.isSafeInteger(value)
}

function isMap(value: QorJsonValue): value is QorJsonMap {
  return typeof value === 'object' && value !== null && !Array.isArray(value)
}

function listOf(value: QorJsonValue | undefined): QorJsonValue[] {
  return Array.isArray(value) ? value : []
}
