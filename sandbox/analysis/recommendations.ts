// Staff and grade leaders audit them. The newest exam has three papers, a 月考 has none that may be
// opened, and a finished exam has no data version until it is published.

import type { QorId, QorJsonMap } from '../../src/json/qor_json'
import type { ExamPaper } from '../exams/exam_paper'
import { isStaff } from '../exams/task_record'
import type { Account } from '../school/account'
import { modulePermissions } from '../school/records'
import type { SandboxState } from '../school/sandbox_state'
import { type Classorg, gradeNames, subjectNames } from '../school/school'
import { Refusal } from '../server/refusal'
import { Chance } from '../sheets/chance'

/** Questions to practise with, which teachers choose after an exam. */
export interface RecommendTask {
  id: number
  type: 'EXAM' | 'MIXED' | 'CLASSIC'
  name: string
  /** The exam that it follows. It gives the task its grade, classes and date. */
  exam: ExamPaper
  /** One for each subject. A task without papers has its own id here. */
  parts: RecommendPart[]
}

export interface RecommendPart {
  id: number
  subjectCode: string
}

/** What teachers have put together themselves, by the place of the exam that it follows. */
const ownTasks: Record<number, Pick<RecommendTask, 'type' | 'name'>> = {
  1: { type: 'MIXED', name: '期中A&B卷#1 错题组合' },
  2: { type: 'CLASSIC', name: '二次函数典型题精选' },
}

const hour = 3600_000

/** The recommendation tasks of all schools, newest first. */
export class Recommendations {
  private readonly state: SandboxState
  private readonly tasks: RecommendTask[]

  constructor(state: SandboxState) {
    this.state = state
    const exams = state.exams.papers.filter(({ plan }) => plan.isScanned)
    this.tasks = exams.flatMap((exam, at) => {
      const id = 73_000 + at * 10
      const parts = exam.plan.subjectCodes.map((subjectCode, n) => ({
        id: id + n + 1,
        subjectCode,
      }))
      const task: RecommendTask = { id, type: 'EXAM', name: exam.plan.sheet.title, exam, parts }
      const own = ownTasks[at]
      if (!own) return [task]
      return [{ ...own, id: id + 9, exam, parts: [{ id: id + 9, subjectCode: 'MATH' }] }, task]
    })
  }

  of(user: Account): RecommendTask[] {
    if (!isStaff(user) && !modulePermissions(user).QUESTION_RECOMMEND) {
      throw new Refusal('NO_PERMISSION', '您没有资源审核权限')
    }
    return this.tasks.filter(({ exam }) => exam.plan.school === user.job.school)
  }

  find(user: Account, partId: QorId): { task: RecommendTask; part: RecommendPart } {
    for (const task of this.of(user)) {
      const part = task.parts.find(({ id }) => id === partId)
      if (part) return { task, part }
    }
    throw new Refusal('RECOMMEND_NOT_FOUND', '推题任务不存在')
  }

  /** 0 while the results are being worked in: from the end of an exam until it is published. */
  dataVersion({ exam }: RecommendTask): number {
    return exam.status === 'FINISHED' ? 0 : 1
  }

  classSummary(task: RecommendTask, part: RecommendPart) {
    return task.exam.plan.classes.map(({ classorg }) => ({
      id: classorg.id,
      name: classorg.name,
      grade: classorg.gradeCode,
      gradeName: gradeNames[classorg.gradeCode] ?? '',
      courseTeachers: this.teachersOf(classorg, part.subjectCode),
      ...figures(task, `${part.id} ${classorg.id}`),
    }))
  }

  schoolSummary(task: RecommendTask) {
    return task.parts.map(({ id, subjectCode }) => {
      const done = figures(task, String(id))
      const [first] = task.exam.plan.classes
      return {
        course: subjectCode,
        courseName: subjectNames[subjectCode] ?? '',
        recommenders:
          first && done.recommendCount > 0 ? this.teachersOf(first.classorg, subjectCode) : [],
        ...done,
      }
    })
  }

  private teachersOf(classorg: Classorg, subjectCode: string): string[] {
    const teaches = ({ jobs }: Account) =>
      jobs
        .flatMap(({ duties }) => duties)
        .some((duty) => duty.classorg === classorg && duty.subjectCode === subjectCode)
    return this.state.accounts.filter(teaches).map(({ name }) => name)
  }
}

function figures({ exam }: RecommendTask, seed: string) {
  const lots = new Chance(seed)
  const recommendCount = lots.pick(0, 6, 8, 12, 15)
  const time = exam.plan.startTime + Math.round(lots.between(6, 12) * hour)
  return { recommendCount, recommendTime: recommendCount > 0 ? time : null }
}

/** Of an exam in one subject, only when all classes have ended it. */
export function mayOpen({ type, exam, parts }: RecommendTask): boolean {
  return type !== 'EXAM' || parts.length > 1 || isOver(exam)
}

function isOver({ status }: { status: string }): boolean {
  return status === 'FINISHED' || status === 'SCOREPUBLISHED'
}

export function recommendTaskRecord(task: RecommendTask): QorJsonMap {
  const { id, type, name, exam, parts } = task
  const { gradeCode, subjectName, startTime, subjectLeader, classes } = exam.plan
  const isOffered = mayOpen(task) || classes.some(isOver)
  const papers = parts.map((part) => ({
    recommendId: part.id,
    course: part.subjectCode,
    courseName: subjectNames[part.subjectCode] ?? '',
    schoolRecommend: mayOpen(task),
    classRecommend: mayOpen(task),
  }))
  return {
    id,
    name,
    recommendType: type,
    grade: gradeCode,
    gradeName: gradeNames[gradeCode] ?? '',
    subject: parts[0]?.subjectCode ?? '',
    subjectName,
    createTime: startTime,
    createUser: subjectLeader?.name ?? '',
    schoolRecommend: isOffered,
    classRecommend: isOffered && type !== 'CLASSIC',
    showRecommendSummary: isOffered && type !== 'CLASSIC',
    ...(type === 'EXAM' && { examId: exam.plan.id, exampapers: papers, summaryExampapers: papers }),
  }
}
