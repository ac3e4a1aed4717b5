import type { QorId } from '../../json/qor_json'
import { ask, type QorAnswer } from '../../net/ask'
import { QorClassworkcenterNet } from '../../net/qor_classworkcenter_net'
import type { ClassworkMarkingMode } from './models/classwork_marking_mode'
import { ClassworkMarkingOverview } from './models/classwork_marking_overview'

export class ClassworkMarkingRepository {
  /** How far a class is marked. */
  static load(
    classId: QorId,
    mode: ClassworkMarkingMode,
    classworkId: QorId,
    signal: AbortSignal,
  ): Promise<QorAnswer<ClassworkMarkingOverview>> {
    const sender =
      mode === 'byQuestion'
        ? QorClassworkcenterNet.getTeacherMarkingV2GetByQuestion(classId, classworkId)
        : QorClassworkcenterNet.getTeacherMarkingV2GetByStudent(classId, classworkId)
    return ask(sender, ClassworkMarkingOverview, signal)
  }
}
