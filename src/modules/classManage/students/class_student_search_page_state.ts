/*
 * Keeps the typed keyword and supplies it, together with the class, to the list's searches.
 */
import { makeAutoObservable } from 'mobx'
import type { ScreenState } from '../../../kit/life/use_screen_state'
import { ClassManageRight } from '../class_manage_right'
import type { UserClassBean } from '../model/user_class_bean'
import { ClassStudents } from './class_students'

/** Nothing is listed until a search is submitted. */
export class ClassStudentSearchPageState implements ScreenState {
  /** As it is typed. */
  keyword = ''
  readonly right = new ClassManageRight()
  readonly students = new ClassStudents()

  constructor(of: UserClassBean) {
    // A function is handed over instead of a value, so the keyword is read when the list calls it.
    this.students.list.searchedBy(() => ({ of, keyword: this.keyword }))
    makeAutoObservable(this, { right: false, students: false }, { autoBind: true })
  }

  open(signal: AbortSignal): void {
    this.students.open(signal)
    // Unlike on the class page nothing waits for the answer, since opening starts no list here.
    void this.right.check(signal)
  }

  type(keyword: string): void {
    this.keyword = keyword
  }
}
