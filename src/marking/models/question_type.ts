/** The answer is a word or a few. Such questions are marked in groups. */
export function isFillBlank(questionTypeCode: string): boolean {
  return questionTypeCode === 'FILLBLANK' || questionTypeCode === 'TEXT_COMPLETION'
}

export function isComposition(questionTypeCode: string): boolean {
  return questionTypeCode === 'ECOMPOSITION' || questionTypeCode === 'CCOMPOSITION'
}
