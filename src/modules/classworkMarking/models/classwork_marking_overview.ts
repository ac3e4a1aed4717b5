/*
 * Reads the reply about one class's marking progress, with missing lists read as empty ones. The
 * question sections serve marking by question; the two student lists serve marking by student and
 * are joined when one sequence is needed.
 */
import { kind, qorModel, type QorRead } from '../../../json/qor_model'
import { idOrZero, isTrue, recordsOf } from './classwork_kinds'
import { ClassworkQuestionSection } from './classwork_question_section'

const { text, int } = kind.lenient

export const ClassworkStudentProgress = qorModel({
  stuId: idOrZero,
  stuName: text,
  marked: isTrue,
  errorCount: int,
})
export type ClassworkStudentProgress = QorRead<typeof ClassworkStudentProgress>

const ClassworkUnsubmittedStudent = qorModel({ stuName: text })

/** How far one class is marked: with sections by question, with students by student. */
export const ClassworkMarkingOverview = qorModel({
  className: text,
  gradeName: text,
  submitCount: int,
  unsubmittedStudents: kind.named('unCommitStuInfos', recordsOf(ClassworkUnsubmittedStudent)),
  questionSections: recordsOf(ClassworkQuestionSection),
  padStudents: kind.named('padStuDetailInfos', recordsOf(ClassworkStudentProgress)),
  paperStudents: kind.named('paperStuDetailInfos', recordsOf(ClassworkStudentProgress)),
})
export type ClassworkMarkingOverview = QorRead<typeof ClassworkMarkingOverview>

/**
 * Pad students come first. The overview page's state looks for the first unmarked student in this
 * order, and falls back to the last one.
 */
export function studentsOf(overview: ClassworkMarkingOverview): ClassworkStudentProgress[] {
  return [...overview.padStudents, ...overview.paperStudents]
}
