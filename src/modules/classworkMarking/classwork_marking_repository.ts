/*
 * Asks how far a class is marked and which questions a machine marks. No state is kept: each
 * method builds a sender and hands it to ask with the reader for its reply. The two marking modes
 * use different requests but share one model.
 */
import type { QorId } from '../../json/qor_json'
import { kind, qorModel } from '../../json/qor_model'
import { ask, type QorAnswer } from '../../net/ask'
import { QorClassworkcenterNet } from '../../net/qor_classworkcenter_net'
import { silent } from '../../net/qor_sender'
import { recordsOf } from './models/classwork_kinds'
import type { ClassworkMarkingMode } from './models/classwork_marking_mode'
import { ClassworkMarkingOverview } from './models/classwork_marking_overview'

const AiQuestionInfo = qorModel({
  startedQuestionInfos: recordsOf(qorModel({ questionName: kind.lenient.text })),
})
/**
 * Missing info becomes an empty list, and blank names are dropped: the names "1", "" and "3" give
 * "1" and "3".
 */
const AiQuestionNames = kind.into(kind.optional(AiQuestionInfo), (info) =>
  (info?.startedQuestionInfos ?? []).map(({ questionName }) => questionName).filter(Boolean),
)

export class ClassworkMarkingRepository {
  /** How far a class is marked. */
  static load(
    classId: QorId,
    mode: ClassworkMarkingMode,
    classworkId: QorId,
    signal: AbortSignal,
  ): Promise<QorAnswer<ClassworkMarkingOverview>> {
    // Any mode other than byQuestion takes the request by student.
    const sender =
      mode === 'byQuestion'
        ? QorClassworkcenterNet.getTeacherMarkingV2GetByQuestion(classId, classworkId)
        : QorClassworkcenterNet.getTeacherMarkingV2GetByStudent(classId, classworkId)
    return ask(sender, ClassworkMarkingOverview, signal)
  }

  /** The names of the questions that are marked by a machine. */
  static loadAiQuestionNames(
    this: void,
    classworkId: QorId,
    signal: AbortSignal,
  ): Promise<QorAnswer<string[]>> {
    // Because of the this: void above, the method can be passed on as a plain function; it must
    // not start to use this.
    const sender = QorClassworkcenterNet.getClassworkAiQuestionInfo(classworkId)
    return ask(silent(sender), AiQuestionNames, signal)
  }
}
