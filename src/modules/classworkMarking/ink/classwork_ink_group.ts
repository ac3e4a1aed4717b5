import type { QorId } from '../../../json/qor_json'
import { QorUser } from '../../../model/qor_user'
import { loadStrokeFile } from '../../../whiteboard/zv_board_answer'
import type { ClassworkMarkingAnswer } from '../models/classwork_marking_answer'
import { ClassworkInkDocument } from './classwork_ink_document'
import { classworkInkKey } from './classwork_ink_store'

export type ClassworkInkAnswer = Pick<
  ClassworkMarkingAnswer,
  'totalSeq' | 'missionId' | 'tchMarkingDataUrl' | 'answerImageUrls' | 'itemAnswerImages'
>

/** One student's answers that are marked together. */
export interface ClassworkInkGroup {
  readonly classworkId: QorId
  readonly stuId: QorId
  /** Of all items, in their order. One may be there twice, and two may share a mission. */
  readonly answers: readonly ClassworkInkAnswer[]
}

/** Ink is kept for each mission, under the key of its last answer. */
export function groupAnswers({ classworkId, stuId, answers }: ClassworkInkGroup) {
  const missions = new Map(answers.map((answer) => [answer.missionId, answer]))
  const userId = QorUser.instance.id
  return [...missions].map(([missionId, answer]) => ({
    answer,
    imageUrls: answers.filter((one) => one.missionId === missionId).flatMap(imagesOf),
    inkKey: classworkInkKey(userId, classworkId, stuId, answer.totalSeq, missionId),
  }))
}

/** The missions that have one of these pictures in any of their answers. */
export function missionsOn(group: ClassworkInkGroup, imageUrls: readonly string[]) {
  const { imageIdentity } = ClassworkInkDocument
  const shown = new Set(imageUrls.map(imageIdentity))
  return groupAnswers(group).filter((mission) =>
    mission.imageUrls.some((url) => shown.has(imageIdentity(url))),
  )
}

function imagesOf({ answerImageUrls, itemAnswerImages }: ClassworkInkAnswer): string[] {
  return [answerImageUrls, ...itemAnswerImages].flat()
}

/** The ink that was submitted earlier. Throws when it does not come, or is no document. */
export async function loadTeacherInk(
  url: string,
  imageUrls: readonly string[],
  signal: AbortSignal,
): Promise<ClassworkInkDocument> {
  const text = await loadStrokeFile(url, signal)
  if (text === undefined) throw new Error('The earlier ink did not come.')
  return ClassworkInkDocument.fromJson(text, imageUrls).asSubmitted()
}
