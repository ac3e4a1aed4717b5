/*
 * Holds the one list of topics and finds, extends, closes and withdraws what is in it. A caller
 * first looks a topic up and then hands it to a method that changes it. Posting and withdrawing
 * check the topic's state and the person's rights before they write, and new entries get their id
 * and time in one private step.
 */
import type { QorId } from '../../src/json/qor_json'
import { IdSource } from '../exams/id_source'
import { type Homework, isFinished } from '../homework/homework'
import type { Account } from '../school/account'
import type { SandboxState } from '../school/sandbox_state'
import { FirstTopics } from './first_topics'
import { QuestionRefusal } from './question_refusal'
import { type Entry, isPupil, type Message, type Person, type Topic } from './topic'

export const sensitiveWords = ['笨蛋', '代写', '作弊器', '加微信']

/** When a homework's questions are answered: while one of its modules is open. */
export function answerWindows({ modules }: Homework): { start: number; end: number }[] {
  return modules.flatMap(({ plan }) => plan.period ?? [])
}

/** All questions and discussion groups, whichever path they are asked for on. */
export class Topics {
  readonly all: Topic[]
  /**
   * Shared with the first topics, so that later entries draw from the same source of ids.
   */
  private readonly entryIds = new IdSource(1846302517760000000n)

  constructor(state: SandboxState) {
    this.all = new FirstTopics(state, this.entryIds).topics
  }

  /** The teacher's at the present school, the last to be written in first. */
  of(user: Account): Topic[] {
    return this.all
      .filter(({ plan, group }) => {
        // A free group is placed by its first member's school; without members it shows at every
        // school.
        const pupil = plan.pupil ?? group?.members[0]
        return plan.teacher === user && (!pupil || pupil.classorg.school === user.job.school)
      })
      .toSorted((one, other) => other.lastTime - one.lastTime)
  }

  /**
   * Ids are compared as text, since one may arrive as a string. Unlike `of`, this also finds
   * topics of the teacher's other schools.
   */
  find(user: Account, id: QorId | string): Topic {
    const topic = this.all.find((one) => String(one.id) === String(id))
    if (!topic) throw new QuestionRefusal('TOPIC_NOT_PRESENT')
    if (topic.plan.teacher !== user) throw new QuestionRefusal('NO_AUTH')
    return topic
  }

  findEntry(user: Account, id: QorId): { topic: Topic; entry: Entry } {
    for (const topic of this.of(user)) {
      const entry = topic.entries.find((one) => one.id === id)
      if (entry) return { topic, entry }
    }
    throw new QuestionRefusal('TOPIC_NOT_PRESENT')
  }

  /** For tests and the host's page: the group of this name, or the question that begins so. */
  search(words: string): Topic | undefined {
    return this.all.find(
      ({ group, question }) => group?.name === words || question.text?.startsWith(words),
    )
  }

  named(words: string): Topic {
    const topic = this.search(words)
    if (!topic) throw new QuestionRefusal('TOPIC_NOT_PRESENT')
    return topic
  }

  /** Into all of the topics, or none. */
  post(author: Person, topics: readonly Topic[], message: Message): void {
    // All checks run before the first write. In a single loop, a refusal by the second topic would
    // leave the reply in the first.
    for (const topic of topics) refuseUnlessWritable(topic, author)
    for (const topic of topics) this.add(topic, author, message)
  }

  postAsPupil(topic: Topic, message: Message): void {
    // In a group the first member speaks, even if the plan names a pupil.
    const pupil = topic.group?.members[0] ?? topic.plan.pupil
    if (!pupil) throw new QuestionRefusal('NO_AUTH')
    this.post(pupil, [topic], message)
  }

  finish(user: Account, topic: Topic, finish: boolean): void {
    // Equal values mean there is something to change; otherwise a repeated call would add a second
    // notice.
    if (topic.isOpen !== finish) return
    topic.isOpen = !finish
    // Not through `post`, which would refuse the notice of a topic that has just been closed.
    this.add(topic, user, { action: finish ? 'FINISH' : 'OPEN' })
  }

  /** A reply leaves a notice in its place; a question takes its topic along. */
  withdraw(user: Person, topic: Topic, entry: Entry): void {
    if (!topic.isOpen) throw new QuestionRefusal('TOPIC_FINISH')
    if (!topic.mayWithdraw(entry, user)) throw new QuestionRefusal('NO_AUTH')
    // A reply is changed in place, so the number of entries stays in step with what people have
    // seen.
    if (entry === topic.question) this.remove(topic)
    else Object.assign(entry, { action: 'ROLLBACK', modifyTime: Date.now() })
  }

  remove(topic: Topic): void {
    this.all.splice(this.all.indexOf(topic), 1)
  }

  private add(topic: Topic, author: Person, message: Message): void {
    const time = Date.now()
    // The message is spread first, so that it cannot override the id, author or times.
    topic.add({ ...message, id: this.entryIds.next(), author, time, modifyTime: time })
  }
}

/**
 * The order decides which reason is given. Topics without a homework are done after the first two
 * checks.
 */
function refuseUnlessWritable(topic: Topic, author: Person): void {
  const { homework } = topic.plan
  if (!topic.isOpen || (homework && isFinished(homework))) throw new QuestionRefusal('TOPIC_FINISH')
  if (topic.isMuted && isPupil(author)) throw new QuestionRefusal('FORBIDDEN')
  if (!homework) return
  if (topic.entries.every(({ action }) => action === 'ROLLBACK')) {
    throw new QuestionRefusal('ALL_ROLLBACK')
  }
  // Only the ends count: one window that ends later is enough, even if it has not begun. Without
  // any window the reply is refused.
  if (answerWindows(homework).every(({ end }) => end < Date.now())) {
    throw new QuestionRefusal('QNA_TIME_OVER')
  }
}
