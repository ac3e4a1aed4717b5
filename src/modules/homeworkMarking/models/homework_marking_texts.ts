/** Why an answer was reported as a problem paper, by the server's code. */
export const exceptionReasonMap: Partial<Record<string, string>> = {
  UPLOAD_ERROR: '图片上传错误',
  BLURRING: '字迹不清晰',
  IDENTICAL: '雷同卷',
  OTHER: '其他',
}

/** The verdict on a question without points, in words and as a picture. */
export function verdictOf(correctFlag: string): { name: string; mark: string } {
  if (correctFlag === '') return { name: '未批改', mark: 'score_right' }
  if (Number(correctFlag) === 0) return { name: '全错', mark: 'score_wrong' }
  if (Number(correctFlag) === 1) return { name: '全对', mark: 'score_right_red' }
  return { name: '半对', mark: 'score_half_right' }
}
