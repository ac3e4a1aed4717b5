export const goneText = '当前批改任务已失效'
const forbidden = '当前账号无此学生的批改权限，请返回列表刷新'

const lockTexts = new Map([
  ['MARKING_MISSION_ASSISTED', '当前学生正由其他教师批改，请返回列表刷新后重试'],
  ['MARKING_MISSION_MARKED', '当前题目已被其他教师批改，请返回列表刷新后重试'],
  ['MARKING_MISSION_NOT_PRESENT', `${goneText}，请返回列表刷新后重试`],
  ['MARKING_STATUS_INVALID', '作业当前不可批改，请返回列表刷新后重试'],
  ['NO_PERMISSION', forbidden],
  ['PERMISSION_DENIED', forbidden],
])

const submitTexts = new Map([
  ['MARKING_MISSION_MARKED', '任务已被其他教师批改，请返回刷新'],
  ['MARKING_MISSION_NOT_PRESENT', `${goneText}，请返回刷新后重试`],
  ['MARKING_STATUS_INVALID', '作业当前不可批改'],
])

/** Refusals after which the other students can still be marked. */
const ofOneStudent = new Set([
  'MARKING_MISSION_ASSISTED',
  'MARKING_MISSION_MARKED',
  'MARKING_MISSION_NOT_PRESENT',
])

/** Why a student's work can't be marked now. Undefined: the code says nothing of the kind. */
export function studentLockErrorText(code: string): string | undefined {
  return lockTexts.get(code)
}

export function submitErrorText(code: string): string {
  return submitTexts.get(code) ?? lockTexts.get(code) ?? '提交失败，请稍后重试'
}

export function isOfOneStudent(code: string): boolean {
  return ofOneStudent.has(code)
}
