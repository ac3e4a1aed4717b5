import { kind, qorModel, type QorRead } from '../../../json/qor_model'
import { isFillBlank } from '../../../marking/models/question_type'
import { entriesOf, itemScore, recordsOf, upperText } from './classwork_kinds'

const { text, int } = kind.lenient

/** What a question is worth. An item without a full score is only right or wrong. */
export const ClassworkFullScores = kind.into(
  qorModel({ questionScore: text, questionItemScores: entriesOf(itemScore) }),
  ({ questionScore, questionItemScores: items }) => {
    const whole = questionScore === '' || questionScore === 'null' ? [] : [questionScore]
    return {
      hasScore: whole.length > 0 || items.some((one) => one !== undefined),
      itemScores: items.length > 0 ? items : whole,
    }
  },
)

const Progress = qorModel({
  name: kind.named(['name', 'questionName'], text),
  totalSeq: int,
  markedCount: int,
  totalCount: int,
  questionType: text,
})

/** A question, and how far the class's answers to it are marked. */
export const ClassworkQuestionProgress = kind.into(kind.any, (sent) => ({
  ...Progress(sent),
  ...ClassworkFullScores(sent),
}))
export type ClassworkQuestionProgress = QorRead<typeof ClassworkQuestionProgress>

export const ClassworkQuestionSection = qorModel({
  name: text,
  groupType: upperText,
  questions: recordsOf(ClassworkQuestionProgress),
})
export type ClassworkQuestionSection = QorRead<typeof ClassworkQuestionSection>

/** The questions that are marked on one screen: all blanks of a section, and any other alone. */
export function markingGroups(section: ClassworkQuestionSection): ClassworkQuestionProgress[][] {
  const { groupType, questions } = section
  const marksAsOneGroup = isFillBlank(groupType) && questions.length > 0
  return marksAsOneGroup ? [questions] : questions.map((question) => [question])
}

/** Whether this app can show and mark such answers. */
export function isSupported({ questionType }: { questionType: string }): boolean {
  return !['UNKNOWN', 'UNSUPPORTED'].includes(questionType)
}

/** "5", or "5~8". */
export function groupName(group: readonly { name: string }[]): string {
  const names = group.map(({ name }) => name)
  return (names.length > 1 ? [names[0], names.at(-1)] : names).join('~')
}
