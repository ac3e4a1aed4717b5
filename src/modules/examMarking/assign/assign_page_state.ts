/*
 * Holds what the assignment page shows and sends: the chosen question, the receiving teachers with
 * their typed counts, and the limits derived from both. Questions load first, because only then is
 * it known whether the chosen one is double-marked and its present markers must be fetched. Each
 * row's limit is computed from the loaded question and all typed counts, so a change to any of
 * them moves the limits of the others. Confirming compares the teachers' task totals before and
 * after, so that a request whose answer got lost can be recognised as carried out.
 */
import { makeAutoObservable, observableRef } from 'mobx'
import { QorLoad } from '../../../common/load/qor_load'
import { type QorId, QorJson } from '../../../json/qor_json'
import { kind, qorModel, type QorRead } from '../../../json/qor_model'
import { ZVEventBus } from '../../../kit/events/zv_event_bus'
import { ZVLoading } from '../../../kit/feedback/zv_loading'
import { ZVToast } from '../../../kit/feedback/zv_toast'
import { Once } from '../../../kit/life/once'
import type { ScreenState } from '../../../kit/life/use_screen_state'
import { QorRouter } from '../../../kit/navigation/qor_router'
import type { RouteArguments } from '../../../kit/navigation/qor_routes'
import { ask, askAll, done, type QorAnswer, tellFailure, valueOf } from '../../../net/ask'
import { QorExamcenterNet } from '../../../net/qor_examcenter_net'
import type { ZVNetSender } from '../../../net/zv_net_sender'
import { shows, write } from '../../../net/write'
import type { TeacherModel } from '../models/teacher_model'
import { MarkingExceptionRuleChangeEvent } from '../monitor/exam_monitor_events'
import { type AssignLimit, countFault } from './zero_filter_formatter'

type AssignArguments = RouteArguments['/AssignPage']

/** A question, as seen from the tasks of the teacher who hands some over. */
type ExamPaperQuestionInfoModel = QorRead<typeof ExamPaperQuestionInfoModel>
const ExamPaperQuestionInfoModel = qorModel({
  questionId: kind.orElse(kind.id, 0),
  seqName: kind.text,
  unMarkedCount: kind.int,
  /** All that the teacher was given, marked or not. */
  missionCount: kind.int,
  doubleMarking: kind.flag,
})

const TaskInfo = qorModel({ markingTeacherIds: kind.whole(kind.id) })

interface Share {
  teacher: TeacherModel
  /** Undefined until it is typed. */
  count: number | undefined
}

/**
 * Carries its own limit, so a row can be handed as it is to `countFault` and to the input
 * formatter.
 */
export type AssignRow = Share & AssignLimit

/** Moves one teacher's unmarked tasks of one question to other teachers. */
export class AssignPageState implements ScreenState {
  readonly questions
  questionId
  questionLabel
  /**
   * Observed by reference: each change has to assign a new array, since altering this one in place
   * would not update the rows.
   */
  private shares: readonly Share[] = []
  private readonly taskInfo
  private readonly args
  /**
   * Keeps a second confirm from sending while the first is still under way.
   */
  private readonly once = new Once()
  /**
   * The last request without a known outcome, with the task totals from before its first try. It
   * outlives a single `confirm`, so that a retry compares with the same totals.
   */
  private tried: { request: string; missions: readonly number[] | undefined } | undefined
  private signal: AbortSignal | undefined

  constructor(args: AssignArguments) {
    this.args = args
    this.questionId = args.question_id
    this.questionLabel = args.question_seq_name ?? '请选择'
    this.questions = new QorLoad((_: void, signal) => requestQuestionInfo(args, signal))
    this.taskInfo = new QorLoad((questionId: QorId, signal) =>
      requestTeacherQuestionTaskInfo(args, questionId, signal),
    )
    // These three are plain fields: no view has to update when they change.
    makeAutoObservable<AssignPageState, 'shares' | 'args' | 'tried' | 'signal'>(
      this,
      { shares: observableRef, args: false, tried: false, signal: false },
      { autoBind: true },
    )
  }

  /**
   * Both loads are tied to the screen's signal before the first one starts.
   */
  open(signal: AbortSignal): void {
    this.signal = signal
    this.questions.endWith(signal)
    this.taskInfo.endWith(signal)
    void this.loadQuestions()
  }

  get question(): ExamPaperQuestionInfoModel | undefined {
    // Looked up anew in the loaded list, so a reload brings the current unmarked count. Undefined
    // before the list arrives or when the id isn't in it, and then nothing can be assigned.
    return this.questions.value?.find(({ questionId }) => questionId === this.questionId)
  }

  get assignableCount(): number {
    return this.question?.unMarkedCount ?? 0
  }

  get assignedCount(): number {
    return this.shares.reduce((sum, { count = 0 }) => sum + count, 0)
  }

  get rows(): AssignRow[] {
    // What nobody has claimed yet; negative when too much was typed. A row may take this plus its
    // own count: with 20 tasks and counts of 12 and 5, 3 are left and the limits are 15 and 8.
    const left = this.assignableCount - this.assignedCount
    const markers = this.taskInfo.value?.markingTeacherIds ?? []
    return this.shares.map(({ teacher, count }) => ({
      teacher,
      count,
      couldInputMax: left + (count ?? 0),
      isLocked: markers.includes(teacher.id),
    }))
  }

  /** Counts that were typed for another question may not fit this one. */
  get isConfirmEnable(): boolean {
    // A row without a count is treated as 0, which is a fault, so each row must be filled in.
    // While the markers load, nobody knows yet which rows are locked.
    const { rows, taskInfo } = this
    const isKnown = rows.length > 0 && taskInfo.status !== 'loading'
    return isKnown && rows.every((row) => !countFault(row.count ?? 0, row))
  }

  async loadQuestions(): Promise<void> {
    const answer = await this.questions.start()
    // A question id that came with the arguments says nothing of double marking; the loaded list
    // does.
    if (answer.status === 'done') this.loadMarkers()
  }

  chooseQuestion({ questionId, seqName }: ExamPaperQuestionInfoModel): void {
    // Has to be set before `loadMarkers`, which finds the question by this id. The typed counts
    // stay and are checked against the new question.
    this.questionId = questionId
    this.questionLabel = `第${seqName}题`
    this.loadMarkers()
  }

  async addTeachers(): Promise<void> {
    if (this.questionId === undefined) {
      ZVToast.show('请选择题目')
      return
    }
    const { exam_paper_id, school_name, course_code } = this.args
    const teachers = this.shares.map(({ teacher }) => teacher)
    const picked = await QorRouter.jumpToPageWithNavigator('/TeacherPickerPage', {
      arguments: { exam_paper_id, school_name, course_code, teachers },
    })
    // No answer leaves the rows as they are, while an empty list is an answer and removes them
    // all.
    if (picked) this.setTeachers(picked)
  }

  remove(teacher: TeacherModel): void {
    this.shares = this.shares.filter((one) => one.teacher.id !== teacher.id)
  }

  setCount(teacher: TeacherModel, count: number | undefined): void {
    this.shares = this.shares.map((one) =>
      one.teacher.id === teacher.id ? { teacher, count } : one,
    )
  }

  /** Whether the tasks have been moved. */
  async confirm(): Promise<boolean> {
    const { questionId, args, signal } = this
    // Past this check each row has a count above 0, so the default of 0 below is never what gets
    // sent.
    if (questionId === undefined || !this.isConfirmEnable) return false
    const sender = QorExamcenterNet.post_examcenter_teacher_marking_batch_assign_task_info(
      args.teacher_id,
      questionId,
      this.shares.map(({ teacher, count = 0 }) => ({ teacherId: teacher.id, count })),
      args.class_id,
    )
    // the monitor has to hear of it even when this page has been left meanwhile
    const answer = await this.once.run(() => ZVLoading.during(this.send(sender), { signal }))
    // There is no answer at all when another confirm was still running. The questions are reloaded
    // only if the server did respond, and the rows stay for another try.
    if (answer?.status !== 'done') {
      // the teacher may have marked on meanwhile
      if (answer?.status === 'failed' && answer.response) void this.questions.reload()
      return false
    }
    // Without rows the page can't be confirmed, so the same tasks don't go out again.
    this.setTeachers([])
    ZVEventBus.fire(new MarkingExceptionRuleChangeEvent())
    return true
  }

  /** The first try of a request remembers what there was: nothing on the page shows it. */
  private async send(sender: ZVNetSender) {
    // The serialised parameters tell whether this is the same request as last time; another
    // question, teacher or count makes it a new one.
    const [request, given] = [QorJson.stringify(sender.params ?? null), this.shares]
    // On a retry the old totals must stay: the earlier try may have moved the tasks already, and
    // totals read now would hide that.
    if (this.tried?.request !== request) {
      const missions = await this.requestMissions(given)
      // sent blindly, it could move the tasks twice
      if (missions.status === 'failed' && missions.isUnreached) return tellFailure(sender, missions)
      this.tried = { request, missions: valueOf(missions) }
    }
    const before = this.tried.missions
    // Without earlier totals there is nothing to compare, so the move is never taken as done.
    const isDone = () =>
      shows(this.requestMissions(given), (now) => before && haveMoved(given, before, now))
    const answer = await write(sender, kind.nothing, { isDone })
    // Once the server has responded the outcome is known, and the same request made later needs
    // fresh totals. With no response they are kept for the retry.
    if (answer.status === 'done' || (answer.status === 'failed' && answer.response))
      this.tried = undefined
    return answer
  }

  /** Of the giver first, then of each receiver. Marking doesn't change these counts. */
  private async requestMissions(given: readonly Share[]): Promise<QorAnswer<number[]>> {
    const { args, questionId } = this
    // `haveMoved` relies on this order: it takes the first total as the giver's and matches the
    // rest to the shares by position.
    const teachers = [args.teacher_id, ...given.map(({ teacher }) => teacher.id)]
    const answer = await askAll(
      teachers.map((teacher_id) => requestQuestionInfo({ ...args, teacher_id }, undefined, false)),
    )
    // One missing total would make the comparison useless, so a failure is passed on whole. A
    // teacher without this question counts as 0.
    if (answer.status !== 'done') return answer
    return done(
      answer.value.map(
        (questions) => questions.find((one) => one.questionId === questionId)?.missionCount ?? 0,
      ),
    )
  }

  private setTeachers(teachers: readonly TeacherModel[]): void {
    // The old rows are still readable while the new ones are built, so teachers who stay keep
    // their counts and new ones start without.
    this.shares = teachers.map((teacher) => ({
      teacher,
      count: this.shares.find((one) => one.teacher.id === teacher.id)?.count,
    }))
  }

  private loadMarkers(): void {
    const { question } = this
    // Clearing matters as much as loading: markers of the previous question would otherwise lock
    // rows of this one.
    if (question?.doubleMarking) void this.taskInfo.start(question.questionId)
    else this.taskInfo.clear()
  }
}

/** Other leaders may have moved some, too. */
function haveMoved(
  given: readonly Share[],
  [giver = 0, ...receivers]: readonly number[],
  [giverNow = 0, ...receiversNow]: readonly number[],
): boolean {
  // With shares of 12 and 5, totals going from 40, 3, 0 to 23, 15, 5 count as moved: the receivers
  // gained 12 and 5, and the giver lost 17.
  const counts = given.map(({ count = 0 }) => count)
  const sum = counts.reduce((all, count) => all + count, 0)
  const haveArrived = counts.every(
    (count, at) => (receiversNow[at] ?? 0) - (receivers[at] ?? 0) >= count,
  )
  return haveArrived && giver - giverNow >= sum
}

/**
 * Serves the page's list, and with another `teacher_id` and no toast also the totals around a
 * request.
 */
function requestQuestionInfo(args: AssignArguments, signal?: AbortSignal, showToast = true) {
  const sender = QorExamcenterNet.get_examcenter_teacher_marking_my_paper_task_question_info(
    args.exam_paper_id,
    args.teacher_id,
    args.class_id,
  )
  return ask({ ...sender, showToast }, kind.whole(ExamPaperQuestionInfoModel), signal)
}

function requestTeacherQuestionTaskInfo(
  { teacher_id }: AssignArguments,
  questionId: QorId,
  signal: AbortSignal,
) {
  const sender = QorExamcenterNet.get_examcenter_teacher_marking_teacher_question_task_info(
    teacher_id,
    questionId,
  )
  return ask(sender, kind.optional(TaskInfo), signal)
}
