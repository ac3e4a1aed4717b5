/*
 * Keeps the positions of a class and their holders in two loads: the positions come from the
 * course database by grade, the holders from the server by class. Showing a class starts both, and
 * the query of the holders load then serves as the chosen class. Editing and clearing do not touch
 * the loaded holders; after a successful save they are read again through the list head.
 */
import { QorRefreshListHead } from '../../../common/list/qor_refresh_list_head'
import { QorLoad } from '../../../common/load/qor_load'
import { ZVConfirm } from '../../../kit/alerts/zv_confirm'
import { ZVLoading } from '../../../kit/feedback/zv_loading'
import { ZVToast } from '../../../kit/feedback/zv_toast'
import { Once } from '../../../kit/life/once'
import type { ScreenState } from '../../../kit/life/use_screen_state'
import { QorRouter } from '../../../kit/navigation/qor_router'
import type { RouteArguments } from '../../../kit/navigation/qor_routes'
import { QorUser } from '../../../model/qor_user'
import { ask, done, failed } from '../../../net/ask'
import { QorUsercenterNet } from '../../../net/qor_usercenter_net'
import { QorSQL } from '../../../sql/qor_sql'
import {
  ClassorgStuPositionDetailModel,
  type UserBaseModel,
} from '../model/classorg_stu_position_detail_model'
import type { UserClassBean } from '../model/user_class_bean'
import { type ClassPosition, saveClassPosition, studyMonitor } from './class_position'

/** The positions of one class, and who holds them. */
export class SetClassPositionsPageState implements ScreenState {
  readonly positions = new QorLoad(queryPositions)
  private readonly holders = new QorLoad(requestHolders)
  /**
   * Tied to the holders alone: a refresh does not query the courses again.
   */
  readonly head = new QorRefreshListHead(this.holders)
  private readonly clearing = new Once()
  private readonly classes: readonly UserClassBean[]
  private readonly firstIndex: number
  private signal: AbortSignal | undefined

  constructor({ info, index }: RouteArguments['/SetClassPositionsPage']) {
    this.classes = info
    this.firstIndex = index
  }

  /**
   * Found by identity, which works because show is only given members of this same list. Until a
   * class has been asked for, the index from the route counts.
   */
  get index(): number {
    return this.holders.query ? this.classes.indexOf(this.holders.query) : this.firstIndex
  }

  /** The picker's choice replaces the holders, so it has to begin with the present ones. */
  get canEdit(): boolean {
    return this.holders.status === 'ready'
  }

  /**
   * The signal is stored and both loads are tied to it before the first class is shown, so that
   * nothing started here outlives the screen.
   */
  open(signal: AbortSignal): void {
    this.signal = signal
    this.positions.endWith(signal)
    this.holders.endWith(signal)
    const first = this.classes[this.firstIndex]
    if (first) this.show(first)
  }

  /**
   * Before the answer is there both lists default to empty, so a card can ask at once. Should a
   * subject occur twice in the answer, its last entry counts.
   */
  holdersOf({ subjectCode }: ClassPosition): UserBaseModel[] {
    const { studyMonitors = [], subjectMonitors = [] } = this.holders.value ?? {}
    if (subjectCode === studyMonitor.subjectCode) return studyMonitors
    return subjectMonitors.findLast(({ subject }) => subject === subjectCode)?.subjectMonitors ?? []
  }

  /**
   * A count of 0 and an absent one are both turned away, and the class on screen stays.
   */
  selectClass(index: number): void {
    const chosen = this.classes[index]
    if (chosen?.stuCount) this.show(chosen)
    else ZVToast.show('当前班级暂无学生，请添加后设置')
  }

  async edit(position: ClassPosition): Promise<void> {
    const of = this.holders.query
    // Without the present holders the picker would begin with nobody ticked, and saving there
    // would remove them all.
    if (!of || !this.canEdit) return
    const isSaved = await QorRouter.jumpToPageWithNavigator('/StudentPickerPage', {
      arguments: {
        subject_name: position.title,
        subject_code: position.subjectCode,
        classorg_id: of.id,
        student_ids: this.holdersOf(position).map(({ id }) => id),
      },
    })
    // Only a picker that closed after saving gives true; leaving it by the back button reloads
    // nothing.
    if (isSaved) void this.head.refresh()
  }

  async clear({ subjectCode }: ClassPosition): Promise<void> {
    const { signal } = this
    // Taken before the question is asked, so the class cleared is the one that was on screen at
    // the tap.
    const of = this.holders.query
    // The run spans the question as well as the save, not just the request.
    await this.clearing.run(async () => {
      const message = '清空后学生将不可布置作业，是否确认清空？'
      if (!of || !(await ZVConfirm.ask({ message, left: '再想想', signal }))) return
      // The list sent replaces the holders, so an empty one leaves the position without any.
      const saved = saveClassPosition(of.id, subjectCode, [])
      if (await ZVLoading.during(saved, { signal })) void this.head.refresh()
    })
  }

  /**
   * The positions depend only on the grade and the holders on the class itself, so the two loads
   * run side by side. The head gets the promise of the holders.
   */
  private show(of: UserClassBean): void {
    void this.positions.start(of.gradeCode)
    void this.head.show(this.holders.start(of))
  }
}

/**
 * A load expects an answer, so an error of the database is turned into a failed one here instead
 * of being thrown. The study monitor comes first and is there even when the grade has no courses.
 */
async function queryPositions(gradeCode: string) {
  try {
    const schoolId = String(QorUser.instance.schoolId ?? '')
    const courses = await QorSQL.instance.queryAllCourse(gradeCode, schoolId)
    // The course 数学 becomes the position 数学课代表 and keeps its subject code, by which its holders
    // are found.
    const representatives = courses.map(({ subjectName, subjectCode }) => ({
      title: `${subjectName}课代表`,
      subjectCode,
    }))
    return done([studyMonitor, ...representatives])
  } catch (error) {
    return failed(error)
  }
}

function requestHolders({ id }: UserClassBean, signal: AbortSignal) {
  const sender = QorUsercenterNet.get_teacher_classorg_positions(id)
  return ask(sender, ClassorgStuPositionDetailModel, signal)
}
