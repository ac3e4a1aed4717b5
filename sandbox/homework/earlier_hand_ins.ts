import { schoolTime } from '../exams/school_time'
import type { Account } from '../school/account'
import { Chance } from '../sheets/chance'
import { AnswerPile } from './answer_pile'
import type { HomeworkClass, HomeworkModule } from './homework_module'
import type { StudentWork } from './student_work'
import type { Problem } from './written_answer'

/** What happened in a module before the sandbox started. Counts are for each class. */
export interface Past {
  /** The first so many students have handed in. Without a count, all but three. */
  handedIn?: number
  /** The last so many of them are marked. */
  marked?: number
  /** Under a quota: for each question, how much each marker has left. */
  left?: readonly (readonly number[])[]
  /** What else is special. */
  besides?: (module: HomeworkModule, time: number) => void
}

const minute = 60_000
const comments = [
  '完成得很认真，继续保持！',
  '思路清楚，注意书写格式。',
  '有进步，再细心一些。',
  '请按要求完成全部内容。',
]

const players = {
  ANDROID: { os: 'Android', browser: '1.0.0' },
  IOS: { os: 'iOS', browser: '1.0.0' },
  BROWSER: { os: 'Windows 11', browser: 'Edge' },
}

/** Plays the students and teachers of a module up to `now`. */
export class EarlierHandIns {
  private readonly module: HomeworkModule
  private readonly now: number
  private readonly chance: Chance

  constructor(module: HomeworkModule, now: number) {
    this.module = module
    this.now = now
    this.chance = new Chance(String(module.plan.id))
  }

  play(past: Past): void {
    const { period, classes, type } = this.module.plan
    if (!period || period.start > this.now || type === 'MATERIALS') return
    const [from, to] = [period.start, Math.min(period.end, this.now)]
    for (const one of classes) this.playClass(one, past, from, to)
    for (const [at, left] of past.left?.entries() ?? []) this.markQuotas(at + 1, left)
    past.besides?.(this.module, to)
  }

  private playClass(
    { classorg, teacher }: HomeworkClass,
    past: Past,
    from: number,
    to: number,
  ): void {
    const { chance } = this
    const { type, questions } = this.module.plan
    const works = this.module.works.filter((work) => work.classorg === classorg)
    const { handedIn = works.length - 3, marked = 0 } = past
    const count = Math.min(handedIn, works.length)
    // one more has begun, and has not finished
    for (const [at, work] of works.slice(0, count && count + 1).entries()) {
      const seconds = Math.round(chance.between(8, 45) * 60)
      const start = this.wakingTime(from, Math.max(from, to - 50 * minute))
      work.start(start, chance.pick('ANDROID', 'ANDROID', 'IOS', 'BROWSER'))
      if (type === 'VIDEO') this.watch(work, start, to)
      else if (at < count) work.handIn(start + seconds * 1000, questions)
      if (work.isHandedIn && at >= count - marked) this.mark(work, teacher, to)
    }
  }

  /** What would fall between 22:30 and 7:30 took place the afternoon or evening before. */
  private wakingTime(from: number, to: number): number {
    const time = Math.round(this.chance.between(from, to))
    const clock = schoolTime(time).slice(11)
    return clock >= '07:30' && clock < '22:30' ? time : Math.max(from, time - 9 * 60 * minute)
  }

  private watch(work: StudentWork, from: number, to: number): void {
    const { chance } = this
    const sittings = chance.pick(1, 1, 2, 3)
    for (let time = from; work.watched.length < sittings; time = this.wakingTime(time, to)) {
      const seconds = Math.round(chance.between(2, 12) * 60)
      work.watched.push({ time, seconds, ...players[work.device ?? 'ANDROID'] })
    }
  }

  private mark(work: StudentWork, teacher: Account, time: number): void {
    for (const answer of work.answers) answer.markAsDeserved(teacher, time)
    const { type } = this.module.plan
    if (type === 'READING' || type === 'SCHEDULING')
      review(work, teacher, this.chance.pick(1, 1, 2, 2, 3, 4))
  }

  private markQuotas(seq: number, left: readonly number[]): void {
    const pile = AnswerPile.unified(this.module, seq)
    for (const [at, marker] of this.module.markers.entries()) {
      const count = pile.quotaOf(marker) - (left[at] ?? 0)
      for (let done = 0; done < count; done++)
        pile.handOut(marker)?.markAsDeserved(marker, this.now)
    }
  }
}

function review(work: StudentWork, teacher: Account, level: number): void {
  const comment = comments.at(level > 0 ? level - 1 : -1) ?? ''
  work.review = { teacher, level, comment, voiceUrls: [], markedImageUrls: [] }
}

/** The first student left out question 1 and the second question 4; the third held the phone askew. */
export function carelessStudents({ works }: HomeworkModule): void {
  const [first, second, third] = works
  first?.answers.splice(0, 1)
  second?.answers.splice(3, 1)
  for (const photo of third?.answers[2]?.photos ?? []) photo.degrees = 270
}

/**
 * The phones were held upright, and two of three say so in the files alone. In each class the third
 * student answered question 1 by a long screenshot, and the fifth by a drawing without a background.
 */
export function uprightPhones({ works }: HomeworkModule): void {
  for (const { answers, student, classorg } of works) {
    const place = classorg.students.indexOf(student)
    const turned = ([undefined, 270, 90] as const)[place % 3]
    for (const answer of answers) answer.camera = { shape: 'upright', ...(turned && { turned }) }
    const [first] = answers
    if (first && place === 2) first.camera = { shape: 'screenshot' }
    if (first && place === 4) first.camera = { shape: 'drawing' }
  }
}

/** Two were sent back, of whom one has handed in again. The last student does not take part. */
export function secondTries(module: HomeworkModule, time: number): void {
  const {
    works,
    plan,
    markers: [teacher],
  } = module
  for (const work of works.slice(3, 5)) {
    if (teacher && plan.questions.length === 0) review(work, teacher, -1)
    work.sendBack()
  }
  works[4]?.handIn(time, plan.questions)
  outsider(module)
}

/** The last student of the first class does not take part. */
export function outsider({ works, plan }: HomeworkModule): void {
  const last = works.findLast(({ classorg }) => classorg === plan.classes[0]?.classorg)
  if (last) last.takesPart = false
}

/** The last student of the first class has only just come to it. */
export function newcomer(module: HomeworkModule): void {
  const first = module.plan.classes[0]?.classorg
  const last = module.works.findLast(({ classorg }) => classorg === first)
  if (last) module.joinedLater(last)
}

/** The system itself gave full marks to the faultless answers to question 1. */
export function systemMarks(module: HomeworkModule): void {
  for (const { marking } of module.answersTo(1)) {
    if (marking?.verdict === 1) marking.teacher = undefined
  }
}

/** Twelve wait, three of them at question 1; two more are dealt with. */
export function problemPapers(module: HomeworkModule, time: number): void {
  const reasons: Problem['reason'][] = [
    'UPLOAD_ERROR',
    'BLURRING',
    'IDENTICAL',
    'OTHER',
    'BLURRING',
  ]
  const seqs = [1, 1, 1, 2, 2, 4, 4, 4, 4, 4, 4, 4, 2, 5]
  const [reporter] = module.markers
  if (!reporter) return
  for (const [at, seq] of seqs.entries()) {
    const { answers = [] } = module.works.filter(({ isHandedIn }) => isHandedIn)[at] ?? {}
    const [answer, other] = [answers[seq - 1], answers[2]]
    const reason = reasons[at % reasons.length] ?? 'OTHER'
    if (!answer || !other) continue
    answer.report(reason, reporter)
    // the student mixed up the photos of this question and of question 3
    if (reason === 'UPLOAD_ERROR') [answer.photos, other.photos] = [other.photos, answer.photos]
    if (at >= 12) answer.markAsDeserved(reporter, time)
  }
}
