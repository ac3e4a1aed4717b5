import { QorJson, type QorId } from '../../../src/json/qor_json'
import { id, int, list, map, oneOf, optional, text, type Kind } from '../../server/kinds'
import { WrongRequest } from '../../server/refusal'

/** An id that travels as a text. */
export const idText: Kind<QorId> = {
  ...text,
  read: (value, key) => {
    const digits = text.read(value, key)
    if (!/^\d+$/.test(digits)) throw new WrongRequest(`参数 ${key} 应为数字文本`)
    return QorJson.id(digits)
  },
}

/** The class of a task. An empty text means that none was chosen. */
export const classText: Kind<QorId | undefined> = {
  ...text,
  read: (value, key) => (value === undefined || value === '' ? undefined : idText.read(value, key)),
}

/** Ids in one text, with commas between them. */
export const idList: Kind<QorId[]> = {
  ...text,
  read: (value, key) =>
    text
      .read(value, key)
      .split(',')
      .map((part) => idText.read(part, key)),
}

const clickInfo = map({
  sections: list(map({ imgIndex: int, scores: list(map({ sub: int, text, x: int, y: int })) })),
})

const entry = {
  markingMissionDetailId: id,
  markingDataUrl: text,
  correctFlag: oneOf('0', '1', '2'),
  stuScore: text,
  itemScores: list(text),
  stuQuestionTag: optional(
    map({ stuQuestionId: id, answerFlag: oneOf('', 'EXCELLENT', 'TYPICAL_MISTAKE') }),
  ),
  clickInfo: optional(clickInfo),
}

export const markingEntry = map(entry)
export const arbitrationEntry = map({ ...entry, arbitrationMissionDetailId: id })
