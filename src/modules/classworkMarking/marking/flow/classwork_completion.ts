import { runInAction } from 'mobx'
import type { QorId } from '../../../../json/qor_json'
import { ZVConfirm } from '../../../../kit/alerts/zv_confirm'
import { ZVToast } from '../../../../kit/feedback/zv_toast'
import { nextOpen } from '../../../../marking/flow/next_open'
import type { SubmitFates } from '../../../../marking/flow/submit_fates'
import { askAll, done, type QorAnswer } from '../../../../net/ask'
import type { ClassworkMarkingDetailRepository } from '../../classwork_marking_detail_repository'
import { ClassworkMarkingRepository } from '../../classwork_marking_repository'
import {
  type ClassworkStudentQuestionsResult,
  isToMark,
} from '../../models/classwork_marking_detail'
import { type ClassworkStudentProgress, studentsOf } from '../../models/classwork_marking_overview'
import { isSupported } from '../../models/classwork_question_section'
import type { ClassworkActivity } from './classwork_activity'
import type { ClassworkOutcome } from './classwork_outcome'
import type { ClassworkPlace } from './classwork_place'

interface Needs {
  repository: ClassworkMarkingDetailRepository
  place: ClassworkPlace
  activity: ClassworkActivity
  fates: SubmitFates
}

/** How the class stands when a student's last group is saved. */
interface ClassworkStudentCompletion {
  students: ClassworkStudentProgress[]
  /** The questions of this student that were passed over. Not those that can't be marked here. */
  pendingCount: number
}

/** Where the teacher goes at the end of a question or a student, or of work that was refused. */
export class ClassworkCompletion {
  private signal = AbortSignal.abort()
  /** The classwork has questions that can't be marked here. They keep their students open. */
  private hasUnsupported = false
  /** Nothing else is left of these students. */
  private readonly finished = new Set<QorId>()
  private readonly needs: Needs

  constructor(needs: Needs) {
    this.needs = needs
  }

  endWith(signal: AbortSignal): void {
    this.signal = signal
  }

  /** Students who were passed over, or have handed in since, come before the next question. */
  async refreshQuestionTasksBeforeCompletion(): Promise<ClassworkOutcome> {
    const { repository, place, activity } = this.needs
    const { currentGroupTotalSeqs: seqs, student } = place
    const reply = await activity.submit((signal) => repository.loadQuestionTasks(seqs, signal))
    if (reply.status === 'failed') ZVToast.show('提交成功，刷新批改任务失败，请返回列表后重试')
    if (reply.status !== 'done') return undefined
    // the list may not show the last result yet
    const tasks = reply.value.map((task) =>
      task.stuId === student.stuId ? { ...task, hasMarked: true } : task,
    )
    if (tasks.every(({ stuId, hasMarked }) => hasMarked || place.passedOver.has(stuId))) {
      return this.showQuestionCompletedDialog(tasks)
    }
    place.prepare((coming) => coming.takeTasks(tasks))
    return 'nextOffered'
  }

  /** Only later groups are offered, by the counts with which the screen was opened. */
  async showQuestionCompletedDialog(tasks = this.needs.place.tasks): Promise<ClassworkOutcome> {
    const { place } = this.needs
    const left = tasks.filter(({ hasMarked }) => !hasMarked).length
    const state = left > 0 ? `本题还有${left}名学生未批阅` : '您本题任务已完成'
    const later = place.groups.slice(place.groupPosition + 1).flat()
    const next = later.find((one) => one.markedCount < one.totalCount && isSupported(one))
    if (!next) return this.offerList(`${state}，是否返回任务列表`)
    if (!(await this.offer(`${state}，是否切换到下一题`, '下一题'))) return undefined
    place.prepare((coming) => coming.selectGroupOf(next.totalSeq))
    return 'workOffered'
  }

  async showStudentCompletedDialog(): Promise<ClassworkOutcome> {
    const { place, activity, fates } = this.needs
    const saved = fates.isRefused(place.missionIds) ? '' : '提交成功，'
    const reply = await activity.submit((signal) => this.loadCompletion(signal))
    if (reply.status === 'dropped') return undefined
    if (reply.status === 'failed') {
      const isWanted = await this.offer(`${saved}刷新批改进度失败，请重试`, '重试')
      return isWanted ? 'studentDone' : undefined
    }
    const { students, pendingCount } = reply.value
    const search = (signal: AbortSignal) => this.passFinished(students, signal)
    if (!(await activity.load(search, 'advancing'))) return undefined
    const next = this.nextOf(students)
    const right = next < 0 ? '返回任务列表' : '下一学生'
    if (!(await this.offer(studentMessage(pendingCount, next >= 0), right))) {
      this.stay()
      return undefined
    }
    if (next < 0) return 'leaveWanted'
    const known = students.map((one) => ({ ...one, marked: this.isDone(one) }))
    place.prepare((coming) => coming.selectStudent(known, next))
    return 'workOffered'
  }

  /** After a refusal by question. Whoever stays keeps the scores. */
  async offerToPass(message: string): Promise<ClassworkOutcome> {
    return (await this.offer(message, '下一学生')) ? 'passWanted' : undefined
  }

  async offerList(message: string, right = '返回任务列表'): Promise<ClassworkOutcome> {
    return (await this.offer(message, right)) ? 'leaveWanted' : undefined
  }

  private async loadCompletion(
    signal: AbortSignal,
  ): Promise<QorAnswer<ClassworkStudentCompletion>> {
    const { repository, place } = this.needs
    const { classId, classworkId } = place.entry
    const reply = await askAll([
      ClassworkMarkingRepository.load(classId, 'byStudent', classworkId, signal),
      repository.loadStudentQuestions(place.student.stuId, signal),
    ])
    if (reply.status !== 'done') return reply
    const [overview, { paper, questions }] = reply.value
    const pendingCount = questions.filter(isToMark).length
    if (!paper.flatMap((section) => section.questions).every(isSupported))
      this.hasUnsupported = true
    if (this.hasUnsupported && pendingCount === 0) this.finished.add(place.student.stuId)
    return done({ students: studentsOf(overview), pendingCount })
  }

  /**
   * What is left of the next student, only the own work tells. To read it may keep colleagues from it:
   * that is done for one student after the other, and the teacher can turn to something else.
   */
  private async passFinished(
    students: readonly ClassworkStudentProgress[],
    signal: AbortSignal,
  ): Promise<QorAnswer<unknown>> {
    const { passedOver } = this.needs.place
    const next = students[this.nextOf(students)]
    if (!this.hasUnsupported || !next || passedOver.has(next.stuId)) return done(undefined)
    const reply = await this.read(next.stuId, signal)
    const isFinished = reply.status === 'done' && !reply.value.questions.some(isToMark)
    const isRefused = reply.status === 'failed' && reply.response !== undefined
    if (!isFinished && !isRefused) return done(undefined)
    runInAction(() => (isFinished ? this.finished : passedOver).add(next.stuId))
    return this.passFinished(students, signal)
  }

  /** Some schools lend one student at a time: a correction needs this one again. */
  private stay(): void {
    if (this.hasUnsupported) void this.read(this.needs.place.student.stuId, this.signal)
  }

  private read(
    stuId: QorId,
    signal: AbortSignal,
  ): Promise<QorAnswer<ClassworkStudentQuestionsResult>> {
    return this.needs.repository.loadStudentQuestions(stuId, signal, { showToast: false })
  }

  private isDone({ stuId, marked }: ClassworkStudentProgress): boolean {
    return marked || this.finished.has(stuId)
  }

  /** Behind the finished one first. Those who were passed over come last. */
  private nextOf(students: readonly ClassworkStudentProgress[]): number {
    const { passedOver, student } = this.needs.place
    const at = students.findIndex(({ stuId }) => stuId === student.stuId)
    const next = nextOpen(students, at, (one) => !this.isDone(one) && !passedOver.has(one.stuId))
    return next < 0 ? nextOpen(students, at, (one) => !this.isDone(one)) : next
  }

  private offer(message: string, right: string): Promise<boolean> {
    return ZVConfirm.ask({ message, left: '留在本题', right, signal: this.signal })
  }
}

function studentMessage(pendingCount: number, hasNext: boolean): string {
  if (pendingCount === 0) {
    return hasNext ? '当前学生任务已批改完毕，切换到下一个学生' : '已无待批改学生'
  }
  const then = hasNext ? '。确定切换到下一个学生？' : '，确定后将返回任务列表'
  return `当前学生还有${pendingCount}题未批阅，这已是最后一道题${then}`
}
