import { makeAutoObservable } from 'mobx'
import type { ExamMarkingReply } from '../../net/exam_marking_net'
import { Newest } from './newest'
import type { Outcome } from './outcome'

/** What the teacher waits for. The screen draws its overlay from it. */
export class MarkingActivity {
  status: 'none' | 'loading' | 'submitting' = 'none'
  private readonly requests = new Newest()

  constructor() {
    makeAutoObservable<MarkingActivity, 'requests'>(this, { requests: false })
  }

  /** Of several loads only the newest counts. */
  load<T>(reply: Promise<Outcome<T>>): Promise<Outcome<T>> {
    return this.run('loading', reply)
  }

  /** One submission at a time, and none while something loads. */
  async submit(send: () => Promise<ExamMarkingReply>): Promise<Outcome> {
    return this.status === 'none' ? this.run('submitting', send()) : { status: 'outdated' }
  }

  /** What is under way no longer counts. */
  cancel(): void {
    this.requests.cancel()
    this.status = 'none'
  }

  private async run<T>(
    status: 'loading' | 'submitting',
    reply: Promise<Outcome<T>>,
  ): Promise<Outcome<T>> {
    const isNewest = this.requests.begin()
    this.status = status
    const result = await reply
    if (!isNewest()) return { status: 'outdated' }
    this.cancel()
    return result
  }
}
