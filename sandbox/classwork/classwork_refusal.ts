/*
 * Turns a fixed set of refusal codes into errors that carry the code as `subCode` and its Chinese
 * message.
 */
import { Refusal } from '../server/refusal'

const reasons = {
  MARKING_MISSION_ASSISTED: '当前学生正由其他教师批改',
  MARKING_MISSION_MARKED: '任务已被其他教师批改',
  MARKING_MISSION_NOT_PRESENT: '批改任务不存在或已失效',
  MARKING_STATUS_INVALID: '作业当前不可批改',
  MARKING_SCORE_INVALID: '分数有误',
  NO_PERMISSION: '没有该班级的作业权限',
  PERMISSION_DENIED: '当前账号不能进行此操作',
}

/** The app has its own words for most of these. */
export class ClassworkRefusal extends Refusal {
  override readonly subCode: string

  constructor(subCode: keyof typeof reasons, details = '') {
    // Details follow the reason after a full-width colon; without them the reason stands alone.
    super('FAILURE', reasons[subCode] + (details && `：${details}`))
    this.subCode = subCode
  }
}
