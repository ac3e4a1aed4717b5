/*
 * Keeps the videos in which teachers explain exams, classworks and homework. `papersOf` brings the
 * three sources into one shape, on which both the constructor and `paper` build. The constructor
 * fills the list for the account `teacher` from `firstQuestions`; further explanations come in
 * through `add`. The list stays in the order of adding, which `videoSeq` needs for its numbers,
 * while `of` returns a sorted copy.
 */
import type { QorId } from '../../src/json/qor_json'
import { Classworks } from '../classwork/classworks'
import { isStaff } from '../exams/task_record'
import { moduleOf } from '../homework/homework'
import type { Account } from '../school/account'
import type { SandboxState } from '../school/sandbox_state'
import type { Classorg } from '../school/school'
import { semesterStart } from '../school/school_years'
import { Refusal } from '../server/refusal'
import { clipPath, shortClips } from './clips'

export const explainSources = ['EXAM_CENTER', 'CLASSWORK_CENTER', 'HOMEWORK_CENTER'] as const
export type ExplainSource = (typeof explainSources)[number]

/** An exam, a classwork or a homework. */
interface ExplainedPaper {
  id: QorId
  source: ExplainSource
  name: string
  gradeCode: string
  subjectCode: string
  classes: Classorg[]
  /**
   * In milliseconds: the creation time for a homework, the planned start for the others.
   */
  start: number
  /** As they are printed, from the first on. */
  questionNames: string[]
}

export interface Explanation {
  id: QorId
  author: Account
  paper: ExplainedPaper
  /** The question's place in the paper, from 1, whatever is printed. None: the paper as a whole. */
  totalSeq: number | undefined
  /** In the storage. */
  path: string
  time: number
}

/** Of each of a source's newest papers: the questions that `teacher` has explained. 0 is the whole. */
const firstQuestions: Record<ExplainSource, number[][]> = {
  EXAM_CENTER: [
    [4, 5, 5, 9, 11],
    [3, 5, 6],
    [2, 4],
    [1, 3],
    [2, 3],
    [4],
    [3],
    [1, 2],
    [2],
    [1],
    [3],
  ],
  CLASSWORK_CENTER: [[5, 6, 8], [6], [2, 3]],
  HOMEWORK_CENTER: [[0, 0, 3], [2], [0]],
}

/** The explanations that teachers have recorded. */
export class Explanations {
  private readonly all: Explanation[] = []
  private lastId = 1846302517790000000n
  private readonly state: SandboxState

  constructor(state: SandboxState) {
    this.state = state
    const author = state.account('teacher')
    const [begin, now] = [semesterStart(Date.now()), Date.now()]
    for (const source of explainSources) {
      // Places in `firstQuestions` count only the papers left by this filter, so a maths paper
      // that hasn't started yet takes none.
      const papers = this.papersOf(author, source).filter(
        ({ subjectCode, start }) => subjectCode === 'MATH' && start < now,
      )
      papers.forEach((paper, place) => {
        // A number that occurs twice makes two videos of the same question, as 5 does in the first
        // exam. Papers beyond the end of the table get none.
        firstQuestions[source][place]?.forEach((seq, at) => {
          // The first video is made 30 hours after the paper's start, each further one 24 minutes
          // later. For a recent paper that would lie in the future, so the times are capped at 60,
          // 51, 42 minutes before now and so on. None is earlier than the start of the semester.
          const evening = paper.start + (30 + at * 0.4) * 3600_000
          const time = Math.max(begin, Math.min(evening, now - (60 - at * 9) * 60_000))
          // `add` lengthens the list by one each time, so the clips take turns across all papers
          // and sources.
          const path = clipPath(shortClips[this.all.length % shortClips.length] ?? 'fractions')
          this.add({ author, paper, totalSeq: seq || undefined, path, time })
        })
      })
    }
  }

  /** At the present school, newest first: the user's own, or for staff everybody's. */
  of(user: Account): Explanation[] {
    return this.all
      .filter(
        ({ author, paper }) =>
          (author === user || isStaff(user)) &&
          paper.classes.some(({ school }) => school === user.job.school),
      )
      .toSorted((one, other) => other.time - one.time)
  }

  add(explanation: Omit<Explanation, 'id'>): void {
    this.all.push({ ...explanation, id: ++this.lastId })
  }

  paper(user: Account, source: ExplainSource, id: QorId): ExplainedPaper {
    // Only the user's own papers are searched, so one that exists but isn't theirs is refused like
    // an unknown one.
    const found = this.papersOf(user, source).find((paper) => paper.id === id)
    if (!found) throw new Refusal('PAPER_NOT_FOUND', '试卷不存在')
    return found
  }

  questionName({ paper, totalSeq }: Explanation): string {
    return totalSeq === undefined
      ? '全卷'
      : (paper.questionNames[totalSeq - 1] ?? `第${totalSeq}题`)
  }

  /** Videos are numbered only where a question has several. */
  videoSeq(video: Explanation): number | undefined {
    // Papers are compared by id because `papersOf` builds new objects on every call; authors are
    // compared by identity.
    const same = this.all.filter(
      ({ author, paper, totalSeq }) =>
        author === video.author && paper.id === video.paper.id && totalSeq === video.totalSeq,
    )
    // The video must be the very object from the list: for a copy `indexOf` gives -1, and the
    // result would be 0.
    return same.length > 1 ? same.indexOf(video) + 1 : undefined
  }

  private papersOf(user: Account, source: ExplainSource): ExplainedPaper[] {
    const { state } = this
    const paper = (
      {
        id,
        name,
        gradeCode,
        subjectCode,
      }: Pick<ExplainedPaper, 'id' | 'name' | 'gradeCode' | 'subjectCode'>,
      classes: readonly { classorg: Classorg }[],
      start: number,
      questionNames: string[],
    ) => ({
      id,
      source,
      name,
      gradeCode,
      subjectCode,
      classes: classes.map((one) => one.classorg),
      start,
      questionNames,
    })
    if (source === 'HOMEWORK_CENTER') {
      return state.homework.of(user).map((one) => {
        const names = moduleOf(one).plan.questions.map(({ name }) => name)
        return paper(one, one.classes, one.createdAt, names)
      })
    }
    if (source === 'CLASSWORK_CENTER') {
      return state
        .part(Classworks)
        .of(user)
        .map(({ plan }) => {
          const names = plan.worksheet.questions.map(({ seq }) => `第${seq}题`)
          return paper(plan, plan.given, plan.start, names)
        })
    }
    return state.exams.of(user).map(({ plan }) => {
      // An exam may cover several subjects. The first that the user teaches is taken, else the
      // exam's first: with Chinese and maths, a maths teacher gets maths. The constructor's filter
      // for `MATH` therefore depends on the teacher's duties.
      const subjectCode =
        plan.subjectCodes.find((code) =>
          user.job.duties.some((duty) => duty.subjectCode === code),
        ) ??
        plan.subjectCodes[0] ??
        ''
      const facts = { ...plan, name: plan.sheet.title, subjectCode }
      // Flattened across the groups, so that a question's index is its `totalSeq` less one, as
      // `questionName` expects.
      const names = plan.groups.flatMap(({ questions }) =>
        questions.map(({ onSheet }) => `第${onSheet.seqName}题`),
      )
      return paper(facts, plan.classes, plan.startTime, names)
    })
  }
}
