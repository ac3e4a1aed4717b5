/*
 * Holds the draft of a teacher filter with the lists to choose from. The schools belong to the
 * exam paper and load once on opening; the courses belong to the chosen school and load again
 * whenever another is chosen. The applied filter isn't touched, as the draft is replaced by a new
 * object on each change.
 */
import { makeAutoObservable, observableRef } from 'mobx'
import { QorLoad } from '../../../common/load/qor_load'
import type { FilterOption } from '../../../global/filter/filter_choice'
import { subjectsOfCourses } from '../../../global/filter/grade_and_subjects'
import type { QorId } from '../../../json/qor_json'
import { kind, qorModel, type QorRead } from '../../../json/qor_model'
import type { ScreenState } from '../../../kit/life/use_screen_state'
import { QorUser } from '../../../model/qor_user'
import { ask } from '../../../net/ask'
import { QorExamcenterNet } from '../../../net/qor_examcenter_net'
import { QorUsercenterNet } from '../../../net/qor_usercenter_net'
import { QorCourse } from '../../../sql/qor_course'

export type PaperSchool = QorRead<typeof PaperSchool>
const PaperSchool = qorModel({ schoolId: kind.id, name: kind.text })
/**
 * The answer is an object; the schools are the list under its `schoolInfoList` key.
 */
const PaperSchools = kind.into(kind.map, (info) => kind.list(PaperSchool)(info['schoolInfoList']))

/** Whose teachers are listed. */
export interface TeacherFilter {
  school: PaperSchool
  grade: FilterOption
  subject: FilterOption
}

/** The choices in the teacher picker's drawer, until they are applied. */
export class TeacherPickerSiftState implements ScreenState {
  readonly schools = new QorLoad(getSchoolList)
  /** Of the chosen school. */
  readonly courses = new QorLoad(getGradeAndSubjectAll)
  /**
   * Observed by reference, so setting a field of it directly would not redraw the drawer.
   */
  filter: TeacherFilter
  private readonly examPaperId

  constructor(examPaperId: QorId, filter: TeacherFilter) {
    this.examPaperId = examPaperId
    this.filter = filter
    makeAutoObservable(this, { filter: observableRef }, { autoBind: true })
  }

  open(signal: AbortSignal): void {
    // `endWith` returns the load itself, which lets it be bound to the screen before it starts.
    void this.schools.endWith(signal).start(this.examPaperId)
    void this.courses.endWith(signal).start(this.filter.school.schoolId)
  }

  /** What is not named stays chosen, also where the new school or grade lacks it. */
  choose(change: Partial<TeacherFilter>): void {
    // Choosing a grade, for instance, carries school and subject over unchanged.
    this.filter = { ...this.filter, ...change }
    // Grade and subject are picked from courses already loaded, so only a new school needs a
    // request.
    if (change.school) void this.courses.start(change.school.schoolId)
  }
}

function getSchoolList(examPaperId: QorId, signal: AbortSignal) {
  return ask(QorExamcenterNet.get_examcenter_teacher_exam_info(examPaperId), PaperSchools, signal)
}

/** Between two semesters the server chooses one. */
function getGradeAndSubjectAll(schoolId: QorId, signal: AbortSignal) {
  const user = QorUser.instance
  const semester = user.getCurrentSemester()?.semester
  // Semester and year go together: without a current semester neither is sent.
  const when = semester ? { semester, year: String(user.getCurrentYearInt()) } : {}
  const sender = QorUsercenterNet.get_usercenter_common_school_course_list(schoolId, when)
  return ask(sender, kind.into(kind.list(QorCourse), subjectsOfCourses), signal)
}
