/*
 * Looks up the Chinese message for a sub code in one table and passes it with 'FAILURE' to the
 * base class, keeping the sub code.
 */
import { Refusal } from '../server/refusal'

const reasons = {
  TOPIC_NOT_PRESENT: '该问答已不存在',
  TOPIC_FINISH: '该问答已关闭',
  NO_AUTH: '没有操作权限',
  ALL_ROLLBACK: '学生已撤回全部提问',
  QUESTION_NOT_PRESENT: '题目不存在',
  QNA_TIME_OVER: '答疑时间已过，无法答疑',
  FORBIDDEN: '已被禁言，无法提问',
  SENSITIVE_WORD: '内容包含敏感词，请修改后再发送',
}

export class QuestionRefusal extends Refusal {
  override readonly subCode: string

  constructor(subCode: keyof typeof reasons) {
    super('FAILURE', reasons[subCode])
    this.subCode = subCode
  }
}
