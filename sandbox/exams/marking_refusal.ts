import { Refusal } from '../server/refusal'

const reasons = {
  MARKING_QUESTION_NOT_PRESENT: '题目不存在或已被重置',
  MARKING_MISSION_NOT_PRESENT: '当前题目已重置，批阅任务将重新分配',
  MARKING_MISSION_MARKED: '任务已被其他教师批阅',
  MARKING_MISSION_ASSISTED: '任务已由其他教师协助批阅',
  MISSION_LOCKED_BY_OTHERS: '任务已被其他教师锁定',
  MARKING_STATUS_INVALID: '考试不在批阅状态',
  MARKING_ARBITRATION_REVOKE: '当前仲裁任务已被移除',
  MARKING_SCORE_INVALID: '分数有误',
}

/** The marking goes on differently after each of these. */
export class MarkingRefusal extends Refusal {
  override readonly subCode: string

  constructor(subCode: keyof typeof reasons, details = '') {
    super('FAILURE', reasons[subCode] + details)
    this.subCode = subCode
  }
}

/** For the checks of a score that is sent in. */
export function refuseUnless(isRight: boolean, fault: string): void {
  if (!isRight) throw new MarkingRefusal('MARKING_SCORE_INVALID', `：${fault}`)
}
