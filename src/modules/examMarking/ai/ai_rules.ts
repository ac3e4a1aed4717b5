import type { QorId } from '../../../json/qor_json'
import type { ClassProgressModel } from '../models/class_progress_model'
import type { AiClassProgressModel } from './ai_models'

const labels = new Map([
  ['FILLBLANK', '填空题'],
  ['SHORTANSWER', '汉译英'],
  ['ECOMPOSITION', '作文题'],
  ['CCOMPOSITION', '作文题'],
])

const compositionSubjects = new Map([
  ['CCOMPOSITION', '语文'],
  ['ECOMPOSITION', '英语'],
])

export function aiTypeLabel(questionType: string): string {
  return labels.get(questionType) ?? questionType
}

export function isAiComposition(questionType: string): boolean {
  return compositionSubjects.has(questionType)
}

/** A composition only in the subject of its language. */
export function shouldShowAiQuestionType(questionType: string, subjectName: string): boolean {
  return (compositionSubjects.get(questionType) ?? subjectName) === subjectName
}

/** The machine marks a question type in one class at a time. */
export function findAiMarkingConflictClassName(
  classes: readonly AiClassProgressModel[],
  classId: QorId,
  questionType: string,
): string | undefined {
  const isBusy = ({ questionInfoList }: AiClassProgressModel) =>
    questionInfoList.some((one) => one.questionType === questionType && one.status === 'MARKING')
  return classes.find((one) => one.classId !== classId && isBusy(one))?.className
}

/** Once teachers mark a class, the machine's work in it can't be changed. */
export function isOnlineMarkingStarted(
  classes: readonly ClassProgressModel[] | undefined,
  classId: QorId | undefined,
): boolean {
  const status = classes?.find((one) => one.classId === classId)?.status ?? ''
  return ['MARKINGPROCESS', 'FINISHED', 'SCOREPUBLISHED'].includes(status)
}
