import type { QorId } from '../../src/json/qor_json'
import type { Homework } from '../homework/homework'
import type { Account } from '../school/account'
import type { Classorg, Student } from '../school/school'

export type Pupil = Student & { classorg: Classorg }
/** Compare them by their ids: a pupil may be there twice. */
export type Person = Account | Pupil

export const isPupil = (person: Person): person is Pupil => 'classorg' in person

/** Of all the teacher's classes at the present school. */
export function pupilsOf({ job }: Account): Pupil[] {
  return [...new Set(job.duties.map(({ classorg }) => classorg))].flatMap((classorg) =>
    classorg.students.map((student) => ({ ...student, classorg })),
  )
}

export const reactions = ['APPROVE', 'FLOWER', 'THANKS', 'UNDERSTAND'] as const

export interface AttachedFile {
  type: 'IMAGE' | 'AUDIO' | 'VIDEO' | 'PDF'
  name: string
  /** 0 while no player has reported it. */
  totalSec: number
  /** `origin` is the platform's address as the client knows it. */
  address(origin: string): string
}

export interface Message {
  text?: string
  files?: AttachedFile[]
  action?: (typeof reactions)[number] | 'FINISH' | 'OPEN' | 'ROLLBACK'
}

export interface Entry extends Message {
  id: QorId
  author: Person
  time: number
  modifyTime: number
}

/** The question of a paper or a homework that a topic is about. */
export interface Subject {
  resourceType: 'EXAM' | 'HOMEWORK' | 'HOMEWORK_HOLIDAY'
  paperId: QorId
  paperName: string
  /** Within the paper; its id too. Empty for a homework as a whole. */
  seqName: string
}

export interface TopicPlan {
  id: QorId
  /** Who answers it, or leads the group. */
  teacher: Account
  /** With whom the teacher talks. A free group has nobody. */
  pupil: Pupil | undefined
  about?: Subject | undefined
  /** Of a holiday topic. */
  homework?: Homework | undefined
}

/** A question with its thread, or a discussion group. */
export class Topic {
  readonly plan: TopicPlan
  readonly question: Entry
  /** Oldest first. */
  readonly replies: Entry[] = []
  /** Set, it is a discussion group: a free one, or one that was made from the pupil's question. */
  group: { name: string; members: Pupil[] } | undefined
  isOpen = true
  /** Its pupil may not write. */
  isMuted = false
  /** How many entries each person has seen. */
  private readonly seen = new Map<QorId, number>()

  constructor(plan: TopicPlan, question: Entry) {
    this.plan = plan
    this.question = question
    this.read(question.author)
  }

  get id(): QorId {
    return this.plan.id
  }

  /** Oldest first, from the question on. */
  get entries(): Entry[] {
    return [this.question, ...this.replies]
  }

  get lastTime(): number {
    return (this.replies.at(-1) ?? this.question).time
  }

  /** The pupil has the last word, and it is more than thanks. */
  get isUnanswered(): boolean {
    const last = this.entries.findLast(
      ({ author, action }) => !action || (!isPupil(author) && action === 'APPROVE'),
    )
    return !this.group && this.isOpen && last !== undefined && isPupil(last.author)
  }

  /** The tab of the teacher's lists in which it stands. */
  get listStatus(): 'UN_DO' | 'DO' | 'CLOSED' {
    if (!this.isOpen) return 'CLOSED'
    return this.isUnanswered ? 'UN_DO' : 'DO'
  }

  roleStatus(viewer: Person): 'UN_DO' | 'UN_READ' | 'DO' {
    if (!isPupil(viewer) && this.isUnanswered) return 'UN_DO'
    return (this.seen.get(viewer.id) ?? 0) <= this.replies.length ? 'UN_READ' : 'DO'
  }

  read(viewer: Person): void {
    this.seen.set(viewer.id, this.replies.length + 1)
  }

  add(entry: Entry): void {
    this.replies.push(entry)
    this.read(entry.author)
  }

  mayWithdraw({ author, action }: Entry, viewer: Person): boolean {
    const isNotice = action === 'FINISH' || action === 'OPEN' || action === 'ROLLBACK'
    return this.isOpen && author.id === viewer.id && !isNotice
  }
}
