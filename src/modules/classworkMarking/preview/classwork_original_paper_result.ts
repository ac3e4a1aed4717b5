import type { QorJsonValue } from '../../../json/qor_json'
import { kind, type QorKind, qorModel } from '../../../json/qor_model'
import { recordsOf, urls } from '../models/classwork_kinds'

/** A student's whole paper, or the photos in which they handed in one answer. */
export interface ClassworkOriginalPaperResult {
  imageUrls: string[]
  isPhotographed: boolean
}

const Question = qorModel({
  totalSeq: kind.lenient.int,
  isPhotographed: kind.named('stuAnswerImgUrl', containsPhotoUpload),
  originImgUrl: urls,
})

const Paper = qorModel({
  paperOriginUrl: urls,
  questionSections: recordsOf(qorModel({ questions: recordsOf(Question) })),
})

/** Reads, from all questions of a student, what lies behind the answer to one. */
export function originalPaperOf(totalSeq: number): QorKind<ClassworkOriginalPaperResult> {
  return kind.into(Paper, ({ paperOriginUrl, questionSections }) => {
    const question = questionSections
      .flatMap(({ questions }) => questions)
      .find((one) => one.totalSeq === totalSeq)
    return question?.isPhotographed
      ? { imageUrls: question.originImgUrl, isPhotographed: true }
      : { imageUrls: paperOriginUrl, isPhotographed: false }
  })
}

function containsPhotoUpload(value: QorJsonValue | undefined): boolean {
  if (Array.isArray(value)) return value.some(containsPhotoUpload)
  return kind.lenient.text(value).includes('-question-')
}
