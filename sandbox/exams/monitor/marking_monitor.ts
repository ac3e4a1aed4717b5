/*
 * Builds the figures with which an exam's marking is watched: progress by question, teacher and
 * class, and reviews of the scores. The constructor refuses users with no right to watch, and
 * `questions` narrows the view to what the user leads; a `Watched` from there is what the reports
 * on one question take. They make a new `Tally` from the paper's missions, cut it down to a
 * teacher where needed and turn it into rows. No tally is kept, so new marking shows at the next
 * call. Seeing everything doesn't imply the right to change it.
 */
import type { QorId, QorJsonMap } from '../../../src/json/qor_json'
import type { Account } from '../../school/account'
import type { School } from '../../school/school'
import { Refusal } from '../../server/refusal'
import { classRecord } from '../class_record'
import type { ExamPaper } from '../exam_paper'
import type { ExamQuestion, QuestionGroup } from '../exam_plan'
import type { MarkingMode } from '../mission'
import { isStaff } from '../task_record'
import { isDouble, ownerOf, Tally } from './tally'

/** A question, and where it stands in its group. */
export interface Watched {
  group: QuestionGroup
  question: ExamQuestion
  /**
   * Index within the group; it selects this question's scores from a tally of the whole group.
   */
  at: number
}

/** What a leader sees of an exam, or of one of its classes. */
export class MarkingMonitor {
  readonly paper: ExamPaper
  private readonly user: Account
  private readonly classId: QorId | undefined

  constructor(paper: ExamPaper, user: Account, classId?: QorId) {
    this.paper = paper
    this.user = user
    this.classId = classId
    // Must follow the assignments, because `seesAll` reads the user and the paper.
    if (!this.seesAll && !paper.plan.questionLeaders.has(user)) {
      throw new Refusal('NO_PERMISSION', '您没有阅卷监控的权限')
    }
  }

  /** The leader of some questions sees only those. */
  get questions(): Watched[] {
    return this.paper.plan.groups
      .filter((group) => this.seesAll || this.paper.leads(this.user, group))
      .flatMap((group) => group.questions.map((question, at) => ({ group, question, at })))
  }

  question(id: QorId | undefined): Watched {
    // Searches only the visible questions, so one that the user doesn't lead is refused like an
    // unknown id.
    const found = this.questions.find(({ question }) => question.id === id)
    if (!found) throw new Refusal('FAILURE', '题目不存在')
    return found
  }

  /** Who decides about the arbitrations or the problem papers of a question. */
  deciders(mode: MarkingMode, group: QuestionGroup): Account[] {
    const { subjectLeader, questionLeaders, reviewer } = this.paper.plan
    return [...new Set([subjectLeader, ...questionLeaders.keys(), reviewer])]
      .filter((one) => one !== undefined)
      .filter((one) => this.paper.mayWork(one, mode, group))
  }

  /** At the exam's school, unless the teacher is a guest there. */
  schoolOf({ jobs, job }: Account): School {
    return jobs.find(({ school }) => school === this.paper.plan.school)?.school ?? job.school
  }

  tally(mode: MarkingMode, group?: QuestionGroup): Tally {
    const missions = this.paper.missions(mode, { group, classId: this.classId })
    // arbitrations and problem papers are decided as a whole
    return new Tally(missions, group || mode !== 'exam' ? 'question' : 'paper')
  }

  /** Those too who wait for their answers to be scanned. */
  teachers(group?: QuestionGroup, classId = this.classId): Account[] {
    // A `classId` passed as undefined falls back to the monitor's own class, not to all classes.
    const scripts = this.paper.allScripts({ group, classId })
    const owners = new Set(scripts.flatMap(({ missions }) => missions.map(ownerOf)))
    // Planned markers come first in their own order and other owners follow; then missing owners
    // and markers without work are dropped.
    return [...new Set([...this.paper.plan.markers, ...owners])]
      .filter((one) => one !== undefined)
      .filter((one) => owners.has(one))
  }

  questionProgress({ group, question }: Watched, teacher?: Account): QorJsonMap {
    const all = this.tally('exam', group)
    const own = teacher ? all.of(teacher) : all
    // The mapped array keeps the order of the two modes, which is what the tuple assertion relies
    // on.
    const [arbitrations, problems] = (['arbitration', 'exception'] as const).map((mode) =>
      teacher ? this.tally(mode, group).of(teacher) : this.tally(mode, group),
    ) as [Tally, Tally]
    // The counts come from the whole group, so questions marked together show the same ones. The
    // last entry replaces the one from `disputes`, turning an undefined count into 0.
    return {
      questionId: question.id,
      seqName: question.onSheet.seqName,
      questionTotalCount: all.total,
      totalCount: own.total,
      missionCount: own.total,
      markingedCount: own.done,
      totalIssueCount: problems.total,
      totalMarkedIssueCount: problems.done,
      allArbitrationCount: arbitrations.total,
      arbitrationCount: arbitrations.waiting,
      markedArbitrationCount: arbitrations.done,
      doubleMarking: isDouble(group),
      ...disputes(own),
      causeArbitrationCount: own.disputed ?? 0,
    }
  }

  teachersOfQuestion({ group }: Watched): QorJsonMap[] {
    const all = this.tally('exam', group)
    return this.teachers(group).map((teacher) => {
      const own = all.of(teacher)
      // here the teacher's figures include it
      const automatic = all.automaticFor(teacher)
      // Automatic marks count as done work, so they go into both sums: 4 of 6 with 3 automatic
      // shows 7 of 9.
      return {
        tchUserId: teacher.id,
        tchName: teacher.name,
        schoolNames: [this.schoolOf(teacher).name],
        missionCount: own.total + automatic,
        markingedCount: own.done + automatic,
        autoMarkedCount: automatic,
        ...disputes(own),
      }
    })
  }

  teachersOfPaper(schoolId: QorId | undefined): QorJsonMap[] {
    const all = this.tally('exam')
    return this.teachers()
      .filter((teacher) => schoolId === undefined || this.schoolOf(teacher).id === schoolId)
      .map((teacher) => {
        const own = all.of(teacher)
        return {
          teacherId: teacher.id,
          teacherName: teacher.name,
          schoolNames: [this.schoolOf(teacher).name],
          markedTaskCount: own.done,
          totalTaskCount: own.total,
          missionCount: own.total,
          ...disputes(own),
          ...this.rights(own),
        }
      })
  }

  /**
   * Covers every class of the plan, also when the monitor is limited to one; for the teachers,
   * each class id is passed on to override that limit.
   */
  classes(): QorJsonMap[] {
    return this.paper.plan.classes.map((examClass) => ({
      ...classRecord(this.paper, examClass, this.user),
      classTeachers: this.teachers(undefined, examClass.classorg.id).map(({ name }) => name),
      markingProgress: examClass.status !== 'MARKINGSETTING',
    }))
  }

  totalReview(): QorJsonMap[] {
    return this.questions.map((watched) => ({
      seqName: watched.question.onSheet.seqName,
      ...this.review(watched, this.tally('exam', watched.group)),
    }))
  }

  questionReview(watched: Watched): QorJsonMap[] {
    const all = this.tally('exam', watched.group)
    const teachers = this.teachers(watched.group).map((teacher) => ({
      userId: teacher.id,
      userName: teacher.name,
      schoolName: this.schoolOf(teacher).name,
      ...this.review(watched, all.of(teacher)),
    }))
    // The first row's average divides all scores by their number and is not the mean of the
    // teachers' averages.
    return [{ userName: '全体平均', schoolName: '-', ...this.review(watched, all) }, ...teachers]
  }

  /** The reviewer only watches. */
  mayChange(group?: QuestionGroup): boolean {
    // Without a group only staff and the subject leader pass, so a mere question leader gets no
    // rights in the figures for the whole paper.
    const { user, paper } = this
    if (isStaff(user) || paper.plan.subjectLeader === user) return true
    return group !== undefined && paper.leads(user, group)
  }

  private get seesAll(): boolean {
    return this.mayChange() || this.paper.plan.reviewer === this.user
  }

  private review({ group, question, at }: Watched, tally: Tally): QorJsonMap {
    const scores = tally.scores(at)
    const sum = scores.reduce((before, score) => before + score, 0)
    // With no scores the spread adds nothing, which keeps the -Infinity of an empty `Math.max` and
    // a division by zero out of the row. Scores 3, 5 and 4 give highest 5, lowest 3 and average 4.
    return {
      questionId: question.id,
      markedCount: tally.done,
      totalCount: tally.total,
      missionCount: tally.total,
      arbitrateCount: tally.disputed,
      causeArbitrationRate: tally.disputedRate,
      doubleMarkedExceptionCount: tally.exceptions,
      ...(scores.length > 0 && {
        highestScore: Math.max(...scores),
        lowestScore: Math.min(...scores),
        avgScore: sum / scores.length,
      }),
      ...this.rights(tally, group),
    }
  }

  private rights(tally: Tally, group?: QuestionGroup): QorJsonMap {
    // A mere reviewer gets false twice; others need a scored answer to sample or a waiting one to
    // assign.
    const mayChange = this.mayChange(group)
    return { canSample: mayChange && tally.scored > 0, canAssign: mayChange && tally.waiting > 0 }
  }
}

function disputes({ disputed, disputedRate, exceptions }: Tally): QorJsonMap {
  return {
    causeArbitrationCount: disputed,
    causeArbitrationRate: disputedRate,
    doubleMarkedExceptionCount: exceptions,
  }
}
