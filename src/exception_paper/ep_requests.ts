/*
 * Reads the classes, the abnormal students of a class and the questions of a card, each under the
 * caller's signal. The class list brings its own overlay; for the other two the caller decides
 * whether to show one.
 */
import type { QorId } from '../json/qor_json'
import { kind } from '../json/qor_model'
import { ZVLoading } from '../kit/feedback/zv_loading'
import { ask } from '../net/ask'
import { type EPClassListParams, EPNet } from '../net/exception_paper_net'
import { EPClassModel } from './models/ep_class_model'
import { EPStudentModel } from './models/ep_student_model'
import { EPQuestions } from './models/ep_student_question_model'

/**
 * Students without an exception are dropped as the answer is read, so an empty list means that the
 * class has nobody to correct.
 */
const AbnormalStudents = kind.into(kind.list(EPStudentModel), (all) =>
  all.filter(({ hasException }) => hasException),
)

/** Behind the overlay. */
export function requestClasses(params: EPClassListParams, signal: AbortSignal | undefined) {
  const sender = EPNet.get_teacher_answercardexceptiondeal_classlist(params)
  return ZVLoading.whileReading(ask(sender, kind.list(EPClassModel), signal), { signal })
}

export function requestStudents(
  classId: QorId,
  exampaperId: string,
  signal: AbortSignal | undefined,
) {
  const sender = EPNet.get_teacher_answercardexceptiondeal_stulist(classId, exampaperId)
  return ask(sender, AbnormalStudents, signal)
}

export function requestQuestions(
  { stuExampaperId }: EPStudentModel,
  signal: AbortSignal | undefined,
) {
  // The update request without entries is used as a read. Its answer becomes the questions still
  // to correct, possibly none.
  const sender = EPNet.put_teacher_answercardexceptiondeal_stuquestions_update(stuExampaperId, [])
  return ask(sender, EPQuestions, signal)
}
