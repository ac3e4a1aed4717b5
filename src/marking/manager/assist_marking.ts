import type { QorAnswer } from '../../net/ask'
import type { StuAnswers } from '../models/stu_question_info'
import type { MarkingRequests } from './marking_requests'

export type Students = readonly StuAnswers[]

/** Gets students from the remaining work of others, for a teacher who has finished. */
export class AssistMarking {
  private readonly requests: Pick<MarkingRequests, 'assistAnswers'>
  /** The next student, asked for while this one is marked. */
  private ahead: Promise<QorAnswer<Students>> | undefined = undefined

  constructor(requests: Pick<MarkingRequests, 'assistAnswers'>) {
    this.requests = requests
  }

  /** An empty list: there are none. */
  async load(): Promise<QorAnswer<Students>> {
    const reply = await this.ahead
    const hasStudents = reply?.status === 'done' && reply.value.length > 0
    return hasStudents ? reply : this.requests.assistAnswers(false)
  }

  fetchAhead(): void {
    this.ahead = this.requests.assistAnswers(true)
  }

  forget(): void {
    this.ahead = undefined
  }
}
