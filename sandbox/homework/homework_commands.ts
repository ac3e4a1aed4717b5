import type { QorId } from '../../src/json/qor_json'
import type { SandboxState } from '../school/sandbox_state'
import { moduleOf, type Homework } from './homework'
import type { HomeworkModule } from './homework_module'
import type { WorkState } from './student_work'
import type { WrittenAnswer } from './written_answer'

/** A homework by its name, and in a holiday topic the type of one of its modules. */
export type Named = { name: string; type?: string }

/** Unmarked answers: to the question `seq` or to all, the first `count` or all. */
export type ColleaguesWork = Named & { by: string; seq?: number; count?: number }

export type StoredAnswer = {
  id: QorId
  seq: number
  score: number | null
  verdict: number | null
  /** The username. */
  marker: string | null
  /** How often a client has saved it. */
  saves: number
  markingDataUrl: string
  pictures: string[]
  problem: string | null
}

export type StoredHomework = {
  id: QorId
  students: { id: QorId; name: string; classId: QorId; state: WorkState; answers: StoredAnswer[] }[]
}

/** What a test can do to homework beside the app. */
export class HomeworkCommands {
  private readonly state: SandboxState
  private readonly origin: string

  constructor(state: SandboxState, origin: string) {
    this.state = state
    this.origin = origin
  }

  stored(named: Named): StoredHomework {
    const students = this.module(named).works.map(({ student, classorg, state, answers }) => ({
      id: student.id,
      name: student.name,
      classId: classorg.id,
      state,
      answers: answers.map((answer) => this.storedAnswer(answer)),
    }))
    return { id: this.homework(named).id, students }
  }

  /** Also what somebody else has on the screen; that comes first. */
  mark({ by, count, ...which }: ColleaguesWork): void {
    const answers = this.unmarked(which).toSorted(
      (one, other) => Number(one.isFree) - Number(other.isFree),
    )
    for (const answer of answers.slice(0, count))
      answer.markAsDeserved(this.state.account(by), Date.now())
  }

  /** Only what is lent to nobody. */
  lease({ by, count, ...which }: ColleaguesWork): void {
    const free = this.unmarked(which).filter(({ isFree }) => isFree)
    for (const answer of free.slice(0, count)) answer.lendTo(this.state.account(by))
  }

  /** Without a name, the first student who has yet to. Answers the name. */
  handIn({ student, ...named }: Named & { student?: string }): string {
    const { works, plan, isClosed } = this.module(named)
    const due = works.filter(
      (one) => one.takesPart && !one.isHandedIn && (one.isReopened || !isClosed),
    )
    const work = due.find((one) => one.student.name === (student ?? one.student.name))
    if (!work) throw new Error(`${student ?? 'Everybody'} has nothing to hand in`)
    work.handIn(Date.now(), plan.questions)
    return work.student.name
  }

  private unmarked({ seq, ...named }: Named & { seq?: number }): WrittenAnswer[] {
    const module = this.module(named)
    return (seq === undefined ? module.answers : module.answersTo(seq)).filter(
      (one) => !one.marking,
    )
  }

  private storedAnswer(answer: WrittenAnswer): StoredAnswer {
    const { id, question, marking, saves, problem } = answer
    return {
      id,
      seq: question.seq,
      score: marking?.score ?? null,
      verdict: marking?.verdict ?? null,
      marker: marking?.teacher?.username ?? null,
      saves,
      markingDataUrl: this.state.books.strokes(this.origin, answer),
      pictures: this.state.books.addresses(this.origin, answer),
      problem: problem?.reason ?? null,
    }
  }

  private module(named: Named): HomeworkModule {
    return moduleOf(this.homework(named), named.type)
  }

  private homework({ name }: Named): Homework {
    const found = this.state.homework.all.find((one) => one.name === name)
    if (!found) throw new Error(`No homework is named ${name}`)
    return found
  }
}
