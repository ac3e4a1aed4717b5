import type { ScreenState } from '../../../kit/life/use_screen_state'
import { ClassManageRight } from '../class_manage_right'
import { ClassStudents } from './class_students'

/** Nothing is listed until a search is submitted. */
export class ClassStudentSearchPageState implements ScreenState {
  readonly right = new ClassManageRight()
  readonly students = new ClassStudents()

  open(signal: AbortSignal): void {
    this.students.open(signal)
    void this.right.check(signal)
  }
}
