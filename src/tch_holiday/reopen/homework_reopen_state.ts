/*
 * Holds what the reopening table needs: the rows of the chosen class, their order, the tip on late
 * submission and the synchronisation of students. `open` starts the sync check and the list; the
 * list gets its data through `requestClasses` and `requestStudents`, and the sync is given a
 * callback that refreshes it. Both ways of reopening end in `list.reopen`, which takes the
 * students, the question to confirm and a `sender` for the request. `reopenKind` decides only
 * which list of students is requested.
 */
import { action, makeObservable, observable } from 'mobx'
import { QorTableSort } from '../../common/table/qor_table_sort'
import { ReopenList } from '../../global/reopen/reopen_list'
import type { QorId } from '../../json/qor_json'
import { kind, qorModel } from '../../json/qor_model'
import { ZVToast } from '../../kit/feedback/zv_toast'
import type { ScreenState } from '../../kit/life/use_screen_state'
import { ask, done, type QorAnswer } from '../../net/ask'
import { QorHomeworkNet } from '../../net/qor_homework_net'
import type { HolidayReopenArguments } from '../homework_arguments'
import { ClassorgInfoModel } from '../models/classorg_info_model'
import { StudentSync } from '../sync/student_sync'
import {
  questionAbout,
  type ReopenStudent,
  RevertStudentInfoModel,
  StudentHomeworkScoreModel,
} from './reopen_student'

export type ReopenKind = 'onlineOrFreely' | 'scheduleOrReading'

const ReopenClass = kind.into(ClassorgInfoModel, (one) => ({
  id: one.classorgId,
  name: one.gradeClassName,
}))

/**
 * The two replies name their rows differently, `stuScores` here and `stuInfos` below. Both are
 * read into `students`, so `requestStudents` can treat them alike. `kind.whole` makes the list
 * fail when one row cannot be read, since a batch would otherwise pass that student over.
 */
const StudentScores = qorModel({
  allowFillDo: kind.flag,
  students: kind.named('stuScores', kind.whole(StudentHomeworkScoreModel)),
})

const RevertList = qorModel({
  allowFillDo: kind.flag,
  students: kind.named('stuInfos', kind.whole(RevertStudentInfoModel)),
})

/** Gives a homework, or one module of a holiday homework, back to one student or to many. */
export class HomeworkReopenState implements ScreenState {
  lateSubmitTip = ''
  readonly sort = new QorTableSort({
    stuNo: ({ stuNo }: ReopenStudent) => stuNo,
    answerSeconds: ({ answerSeconds }) => answerSeconds,
    submitDate: ({ submitDate }) => submitDate,
  })
  /**
   * The callbacks read `homeworkId`, `type` and `reopenKind`, which the constructor assigns only
   * after the field initialisers have run. They must not be called before it has finished.
   */
  readonly list = new ReopenList({
    classes: (signal) => this.requestClasses(signal),
    students: (classId, signal) => this.requestStudents(classId, signal),
    idOf: ({ id }) => id,
    canReopen: ({ canReopen }) => canReopen,
    // What a row becomes until the next load replaces it. `canReopen: false` keeps the student out
    // of a following batch, and `isShowTime` is cleared because `submitDate` itself stays in the
    // row.
    reopened: (one) => ({
      ...one,
      isShowTime: false,
      isHandedIn: false,
      isReopened: true,
      canReopen: false,
      buttonTitle: undefined,
    }),
  })
  readonly sync: StudentSync
  private readonly reopenKind: ReopenKind
  private readonly homeworkId: QorId
  private readonly type: string | undefined

  constructor(reopenKind: ReopenKind, args: HolidayReopenArguments) {
    const { homework_id: homeworkId, holiday_task_id: holidayTaskId, marking_type: type } = args
    this.reopenKind = reopenKind
    this.homeworkId = homeworkId
    this.type = type
    this.sync = new StudentSync(
      { homeworkId, holidayTaskId, type },
      () => void this.list.head.refresh(),
    )
    // `loaded` is private, so it has to be named in the second type argument. It is an action
    // because it changes state after an `await`, when no earlier action is still running.
    makeObservable<HomeworkReopenState, 'loaded'>(this, {
      lateSubmitTip: observable,
      loaded: action,
    })
  }

  open(signal: AbortSignal): void {
    void this.sync.check(signal)
    this.list.open(signal)
  }

  reopen(student: ReopenStudent): Promise<void> {
    const sender = () =>
      QorHomeworkNet.get_teacher_homework_marking_revert_stu_homework(
        this.homeworkId,
        student.id,
        this.type,
      )
    return this.list.reopen([student], { message: student.question }, sender)
  }

  /** All in the table who can be reopened, in the order in which they stand. */
  async reopenAll(): Promise<void> {
    // Undefined means that no list is there yet, as during a change of class. A loaded list in
    // which nobody can be reopened gets the other message below.
    const students = this.list.students.value
    if (!students) {
      ZVToast.show('学生列表尚未加载，请稍候')
      return
    }
    const shown = this.sort.sorted(students)
    // Filtering keeps the sorted order. The same array feeds the request and the question, so the
    // user confirms exactly the students who are sent.
    const chosen = shown.filter(({ canReopen }) => canReopen)
    if (chosen.length === 0) {
      ZVToast.show('暂无待重开的学生')
      return
    }
    const sender = () =>
      QorHomeworkNet.get_teacher_homework_marking_batch_revert_stu_homework(
        this.homeworkId,
        chosen.map(({ id }) => id),
        this.type,
      )
    await this.list.reopen(chosen, { message: questionAbout(chosen) }, sender)
  }

  private requestClasses(signal: AbortSignal) {
    const sender = QorHomeworkNet.get_teacher_homework_marking_revert_classOrgList(
      this.homeworkId,
      this.type,
    )
    return ask(sender, kind.list(ReopenClass), signal)
  }

  private async requestStudents(
    classId: QorId,
    signal: AbortSignal,
  ): Promise<QorAnswer<ReopenStudent[]>> {
    const of = [this.homeworkId, classId, this.type] as const
    const answer = await (this.reopenKind === 'onlineOrFreely'
      ? ask(
          QorHomeworkNet.post_teacher_homework_analysis_classstuscore(...of),
          StudentScores,
          signal,
        )
      : ask(QorHomeworkNet.get_teacher_holiday_marking_revert_list(...of), RevertList, signal))
    // Any other answer goes back as it came, before `loaded` runs, so the tip and the sorting stay
    // as they were.
    if (answer.status !== 'done') return answer
    this.loaded(answer.value.allowFillDo)
    return done(answer.value.students)
  }

  private loaded(allowFillDo: boolean): void {
    // New rows appear in the server's order, while the chosen column and direction stay marked.
    this.sort.suspend()
    this.lateSubmitTip = allowFillDo
      ? '当前练习已开启补交，练习截止后，学生仍可进入提交，无需重开'
      : '当前练习未开启补交，练习截止后，未提交学生【重开练习】按钮高亮'
  }
}
