/*
 * Keeps the picker's list, search text and selection apart from each other. Opening works out a
 * first filter from the user and the paper's course, and applying a filter loads the matching
 * teachers. Searching narrows the loaded list on the device without a request. Picked teachers
 * stay picked when a later filter or search no longer lists them.
 */
import { makeAutoObservable, observableRef } from 'mobx'
import { QorLoad } from '../../../common/load/qor_load'
import { allGrades } from '../../../global/filter/filter_choice'
import { kind } from '../../../json/qor_model'
import type { ScreenState } from '../../../kit/life/use_screen_state'
import type { RouteArguments } from '../../../kit/navigation/qor_routes'
import { QorUser } from '../../../model/qor_user'
import { ask } from '../../../net/ask'
import { QorUsercenterNet } from '../../../net/qor_usercenter_net'
import { QorSQL } from '../../../sql/qor_sql'
import { TeacherModel } from '../models/teacher_model'
import type { TeacherFilter } from './teacher_picker_sift_state'

type TeacherPickerArguments = RouteArguments['/TeacherPickerPage']

/** The teachers of a school, and those of any school who have been picked. */
export class TeacherPickerPageState implements ScreenState {
  readonly teachers = new QorLoad(requestTeachers)
  searchText = ''
  /** In the order of picking. No load changes it. */
  selected: readonly TeacherModel[]
  private readonly args

  constructor(args: TeacherPickerArguments) {
    this.args = args
    // Starts with the caller's array itself, which is safe to share because `toggle` replaces it
    // and never changes it.
    this.selected = args.teachers
    makeAutoObservable<TeacherPickerPageState, 'args'>(
      this,
      { selected: observableRef, args: false },
      { autoBind: true },
    )
  }

  open(signal: AbortSignal): void {
    this.teachers.endWith(signal)
    // The load is bound to the screen above, before this asynchronous step leads to its first
    // start.
    void firstFilter(this.args).then((filter) => this.apply(filter))
  }

  /** Undefined until the paper's subject has been looked up. */
  get filter(): TeacherFilter | undefined {
    // The filter is the query of the last load, so the two can't drift apart.
    return this.teachers.query
  }

  get shown(): TeacherModel[] {
    // Name or phone number may match, at any position; before the first load the result is empty.
    return (this.teachers.value ?? []).filter(({ name, phoneNumber }) =>
      [name, phoneNumber].some((text) => text.includes(this.searchText)),
    )
  }

  apply(filter: TeacherFilter): void {
    void this.teachers.start(filter)
  }

  search(text: string): void {
    this.searchText = text
  }

  isSelected(teacher: TeacherModel): boolean {
    return this.selected.some(({ id }) => id === teacher.id)
  }

  toggle(teacher: TeacherModel): void {
    // Filtering by id also works for a copy of the teacher. Someone removed and picked again goes
    // to the end: a, b becomes b, then b, a.
    const others = this.selected.filter(({ id }) => id !== teacher.id)
    this.selected = this.isSelected(teacher) ? others : [...others, teacher]
  }
}

/** The user's own school comes first, under its own name: the caller's may be a guest's. */
async function firstFilter(args: TeacherPickerArguments): Promise<TeacherFilter> {
  const { schoolId = 0, schoolName } = QorUser.instance
  // A failed lookup is turned into no course. Otherwise no filter would be applied, no teachers
  // would load and the drawer couldn't open.
  const course = await QorSQL.instance.queryCourseByCourseCode(args.course_code).catch(() => {})
  return {
    school: { schoolId, name: schoolName || args.school_name },
    grade: allGrades,
    subject: { code: course?.subjectCode ?? '', name: course?.subjectName ?? '' },
  }
}

function requestTeachers({ school, grade, subject }: TeacherFilter, signal: AbortSignal) {
  const sender = QorUsercenterNet.get_usercenter_common_schoolteacher_querySubjectTeacher(
    school.schoolId,
    grade.code,
    subject.code,
  )
  return ask(sender, kind.list(TeacherModel), signal)
}
