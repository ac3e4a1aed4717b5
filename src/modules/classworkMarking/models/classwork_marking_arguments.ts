import type { QorId } from '../../../json/qor_json'
import type { ClassworkMarkingMode } from './classwork_marking_mode'
import type { ClassworkStudentProgress } from './classwork_marking_overview'
import type {
  ClassworkQuestionProgress,
  ClassworkQuestionSection,
} from './classwork_question_section'

/** What the overview of a class hands to the marking screen. */
export interface ClassworkMarkingArguments {
  classworkId: QorId
  classId: QorId
  mode: ClassworkMarkingMode
  /** They hold the questions. */
  sections: readonly ClassworkQuestionSection[]
  students: readonly ClassworkStudentProgress[]
  /** Where to start: the one by question, the other by student. */
  question?: ClassworkQuestionProgress | undefined
  student?: ClassworkStudentProgress | undefined
  /** That student is marked again, from the first question on. */
  reMark?: boolean | undefined
}
