export const recommendGeneralDownloadOptions = [
  { label: '典例精练学生版', userType: 'student' },
  { label: '典例精练教师版', userType: 'teacher' },
] as const

export const recommendPersonalizedDownloadOptions = [
  { label: '举一反三题目', partKey: 'extraContents', mandatory: true },
  { label: '举一反三解析', partKey: 'extraAnswers', mandatory: true },
  { label: '原题', partKey: 'wrongs', mandatory: false },
  { label: '原题解析', partKey: 'explains', mandatory: false },
] as const

export type HandbookEdition = (typeof recommendGeneralDownloadOptions)[number]['userType']

/** The edition of a general handbook, or the parts of a personalized one in their fixed order. */
export type HandbookChoice = { userType: HandbookEdition } | { personalParts: string[] }
