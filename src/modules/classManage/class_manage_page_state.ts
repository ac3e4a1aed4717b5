/*
 * Runs the class list as a chain: the right is checked, a granted right starts the grades, and the
 * grades start the classes of the first one. The chosen grade is not stored apart; it is the query
 * of the classes load. In summer some users also get grades that stand for next year's first
 * years, which are translated back when their classes are requested.
 */
import { TimeUtils } from '../../common/format/time_utils'
import { QorRefreshListHead } from '../../common/list/qor_refresh_list_head'
import { QorLoad } from '../../common/load/qor_load'
import { kind } from '../../json/qor_model'
import { ZVToast } from '../../kit/feedback/zv_toast'
import type { ScreenState } from '../../kit/life/use_screen_state'
import { QorRouter } from '../../kit/navigation/qor_router'
import { QorUser } from '../../model/qor_user'
import { ask, valueOf } from '../../net/ask'
import { QorClassManageNet } from '../../net/qor_class_manage_net'
import { ClassManageRight } from './class_manage_right'
import { UserClassBean } from './model/user_class_bean'

/** The first years of the coming school year, each with the grade that it will be. */
const comingGrades = new Map([
  ['J00', 'J01'],
  ['S00', 'S01'],
])

/** The classes of one of the grades that the user manages. */
export class ClassManagePageState implements ScreenState {
  readonly right = new ClassManageRight()
  /**
   * Bound, because the load calls it as a plain function while it needs this.classes.
   */
  readonly grades = new QorLoad(this.requestGrades.bind(this))
  readonly classes = new QorLoad(requestClasses)
  /**
   * Has to come after classes, which it takes when the fields are set up.
   */
  readonly head = new QorRefreshListHead(this.classes)

  /**
   * With the grades J00, J01, J02 and J01 asked for last, this is 1. Before the grades have come
   * it is 0.
   */
  get gradeIndex(): number {
    return this.grades.value?.indexOf(this.classes.query ?? '') ?? 0
  }

  /**
   * Both loads are tied to the signal before anything starts, so a request begun later in the
   * chain ends with the screen too.
   */
  open(signal: AbortSignal): void {
    this.grades.endWith(signal)
    this.classes.endWith(signal)
    void this.right.check(signal).then((isGranted) => isGranted && void this.grades.start())
  }

  /**
   * An index without a grade changes nothing.
   */
  selectGrade(index: number): void {
    const code = this.grades.value?.[index]
    if (code !== undefined) void this.classes.start(code)
  }

  openClass(index: number): void {
    const info = this.classes.value ?? []
    // An index without a class ends here as well. Otherwise the whole list goes along with the
    // index, so that the next screen can switch between classes.
    if (info[index]?.stuCount === undefined) ZVToast.show('当前班级没有学生')
    else
      void QorRouter.jumpToPageWithNavigator('/ClassStudentManagePage', {
        arguments: { info, index },
      })
  }

  /**
   * The first grade's classes are started before the grades are returned, so they are already
   * under way when the grades show. An empty or failed answer has no first grade: no classes are
   * requested, and the answer itself goes to the view.
   */
  private async requestGrades(_: void, signal: AbortSignal) {
    const read = kind.into(kind.list(kind.text), withComingGrades)
    const grades = await ask(QorClassManageNet.get_user_grade_list(), read, signal)
    const [first] = valueOf(grades) ?? []
    if (first !== undefined) void this.classes.start(first)
    return grades
  }
}

/** The platform's staff set up the new classes during the summer. */
function withComingGrades(codes: string[]): string[] {
  if (!QorUser.instance.isManager() || !TimeUtils.isSummer()) return codes
  // Each coming grade is put right before the one it will be: J01, J02, S01 become J00, J01, J02,
  // S00, S01.
  return codes.flatMap((code) => {
    const coming = [...comingGrades.keys()].filter((one) => comingGrades.get(one) === code)
    return [...coming, code]
  })
}

/**
 * J00 is not sent as such: it becomes J01 with the first semester and the current year. A grade
 * without an entry in the map goes out alone.
 */
function requestClasses(code: string, signal: AbortSignal) {
  const coming = comingGrades.get(code)
  const query = coming
    ? { gradeCode: coming, semester: 'FIRST', year: TimeUtils.getYearStr(Date.now()) }
    : { gradeCode: code }
  const sender = QorClassManageNet.get_user_class_list(query, QorUser.instance.schoolId)
  return ask(sender, kind.list(UserClassBean), signal)
}
