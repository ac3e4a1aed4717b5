import { kind, qorModel, type QorRead } from '../../../json/qor_model'
import { correctFlag, entriesOf, idOrZero, isTrue, recordsOf } from './classwork_kinds'
import { ClassworkMarkingAnswer } from './classwork_marking_answer'
import {
  ClassworkFullScores,
  ClassworkQuestionSection,
  isSupported,
} from './classwork_question_section'

const { text, int } = kind.lenient

/** One student's part in a group of questions. */
export const ClassworkMarkingDetailTask = qorModel({
  stuId: kind.named(['stuUserId', 'stuId'], idOrZero),
  stuName: text,
  missionDetailIds: kind.into(entriesOf(idOrZero), (ids) => ids.filter((id) => id > 0)),
  hasMarked: isTrue,
  /** Empty: there is none. */
  score: text,
  correctFlag,
})
export type ClassworkMarkingDetailTask = QorRead<typeof ClassworkMarkingDetailTask>

const Question = qorModel({
  totalSeq: int,
  name: kind.named(['questionName', 'name'], text),
  questionType: text,
  correctFlag,
})

/** One question of a student's work, with the answer. */
export const ClassworkMarkingDetailQuestion = kind.into(kind.any, (sent) => {
  const answer = ClassworkMarkingAnswer(sent)
  const marked = answer.itemScores.length > 0 && answer.itemScores.every(Boolean)
  return { ...Question(sent), ...ClassworkFullScores(sent), marked, answer }
})
export type ClassworkMarkingDetailQuestion = QorRead<typeof ClassworkMarkingDetailQuestion>

export function isToMark(question: ClassworkMarkingDetailQuestion): boolean {
  return !question.marked && isSupported(question)
}

const SectionQuestions = qorModel({ questions: recordsOf(ClassworkMarkingDetailQuestion) })

const StudentQuestions = qorModel({
  sections: kind.named('questionSections', recordsOf(ClassworkQuestionSection)),
  questions: kind.named(
    'questionSections',
    kind.into(recordsOf(SectionQuestions), (all) => all.flatMap(({ questions }) => questions)),
  ),
})

/** The questions to which the student has an answer, and in `paper` all of the classwork. */
export const ClassworkStudentQuestionsResult = kind.into(StudentQuestions, (sent) => {
  const questions = sent.questions.filter(({ answer }) => answer.missionId > 0)
  const names = new Map(questions.map(({ totalSeq, name }) => [totalSeq, name]))
  const sections = sent.sections.map((section) => ({
    ...section,
    // here a question goes by its own name first, in the class's progress by its short one
    questions: section.questions.flatMap((question) => {
      const name = names.get(question.totalSeq)
      return name === undefined ? [] : { ...question, name }
    }),
  }))
  return { sections, questions, paper: sent.sections }
})
export type ClassworkStudentQuestionsResult = QorRead<typeof ClassworkStudentQuestionsResult>
