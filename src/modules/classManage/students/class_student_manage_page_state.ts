/*
 * Holds what the class page shows: the right, the students and the class being looked at. Opening
 * ties the list to the screen's signal, checks the right, and only then asks for the first class's
 * students. The current class has no field of its own; it follows from the list's query.
 */
import type { ScreenState } from '../../../kit/life/use_screen_state'
import { QorRouter } from '../../../kit/navigation/qor_router'
import type { RouteArguments } from '../../../kit/navigation/qor_routes'
import { QorUser } from '../../../model/qor_user'
import { ClassManageRight } from '../class_manage_right'
import type { UserClassBean } from '../model/user_class_bean'
import { ClassStudents } from './class_students'

/** The students of one of a grade's classes. */
export class ClassStudentManagePageState implements ScreenState {
  readonly right = new ClassManageRight()
  readonly students = new ClassStudents()
  private readonly classes: readonly UserClassBean[]
  private readonly firstIndex: number

  constructor({ info, index }: RouteArguments['/ClassStudentManagePage']) {
    this.classes = info
    this.firstIndex = index
  }

  get index(): number {
    // While the list has no query, the index from the route stands in. indexOf compares by
    // identity, so a copy of a class would give -1 and leave no current class.
    const { query } = this.students.list
    return query ? this.classes.indexOf(query.of) : this.firstIndex
  }

  get canSetPositions(): boolean {
    return this.current !== undefined && maySetPositions(this.current)
  }

  private get current(): UserClassBean | undefined {
    return this.classes[this.index]
  }

  open(signal: AbortSignal): void {
    this.students.open(signal)
    void this.right.check(signal).then((isGranted) => isGranted && this.selectClass(this.index))
  }

  selectClass(index: number): void {
    const of = this.classes[index]
    if (of) void this.students.list.start({ of })
  }

  openSearch(): void {
    if (!this.current) return
    void QorRouter.jumpToPageWithNavigator('/ClassStudentSearchPage', { arguments: this.current })
  }

  async openPositions(): Promise<void> {
    const info = this.classes.filter(maySetPositions)
    // The index is looked up anew in the shorter list: with classes A, B, C and only B and C
    // allowed, C moves from 2 to 1. A class that isn't in it gives -1, which becomes 0.
    const index = Math.max(
      0,
      info.findIndex((one) => one === this.current),
    )
    const options = { arguments: { info, index } }
    if (await QorRouter.jumpToPageWithNavigator('/SetClassPositionsPage', options)) {
      this.students.renew()
    }
  }
}

function maySetPositions({ headTeacherList }: UserClassBean): boolean {
  const user = QorUser.instance
  return user.isManager() || headTeacherList.some(({ userId }) => userId === user.id)
}
