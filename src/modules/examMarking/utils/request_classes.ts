/*
 * Loads the class progress of one paper, either plainly or behind a loading overlay, with both
 * ways sharing one request.
 */
import type { QorId } from '../../../json/qor_json'
import { kind } from '../../../json/qor_model'
import { ZVLoading } from '../../../kit/feedback/zv_loading'
import { ask } from '../../../net/ask'
import { QorExamcenterNet } from '../../../net/qor_examcenter_net'
import { ClassProgressModel } from '../models/class_progress_model'

export function requestClasses(examPaperId: QorId, signal: AbortSignal) {
  const sender =
    QorExamcenterNet.post_examcenter_teacher_markingProgress_my_class_progress(examPaperId)
  return ask(sender, kind.whole(ClassProgressModel), signal)
}

/** For a page whose buttons must not act on the classes as they were. */
export function requestClassesBehindOverlay(examPaperId: QorId, signal: AbortSignal) {
  // The same signal goes to the request and to the overlay, so both are tied to the life of the
  // page.
  return ZVLoading.whileReading(requestClasses(examPaperId, signal), { signal })
}
