import type { QorJsonValue } from '../../../json/qor_json'
import { kind, qorModel, type QorRead } from '../../../json/qor_model'
import { entriesOf, idOrZero, itemScore, urls } from './classwork_kinds'

const { text, int } = kind.lenient

const Answer = qorModel({
  totalSeq: kind.named(['totalSeq', 'totalSequence'], int),
  missionId: kind.named(['markingMissionId', 'homeWorkStudentAnswerId', 'missionId'], idOrZero),
  /** What each item was given. */
  itemScores: kind.named('stuItemScores', entriesOf(itemScore)),
  /** The address of the ink that was submitted earlier, or empty. */
  tchMarkingDataUrl: text,
  stuAnswerImgUrl: kind.any,
  modifyTime: text,
})

/** One student's answer to one question. */
export const ClassworkMarkingAnswer = kind.into(
  Answer,
  ({ stuAnswerImgUrl, modifyTime, ...answer }) => {
    const itemAnswerImages = itemImages(stuAnswerImgUrl).map((images) => [
      ...new Set(images.map((url) => withModifyTime(url, modifyTime))),
    ])
    return { ...answer, itemAnswerImages, answerImageUrls: itemAnswerImages[0] ?? [] }
  },
)
export type ClassworkMarkingAnswer = QorRead<typeof ClassworkMarkingAnswer>

function itemImages(sent: QorJsonValue | undefined): string[][] {
  return Array.isArray(sent) ? sent.map(urls) : [urls(sent)].filter(({ length }) => length > 0)
}

/** A picture that was handed in anew must not come from the cache. */
function withModifyTime(url: string, time: string): string {
  if (time === '' || url.includes('modifyTime=')) return url
  return `${url}${url.includes('?') ? '&' : '?'}modifyTime=${time}`
}
