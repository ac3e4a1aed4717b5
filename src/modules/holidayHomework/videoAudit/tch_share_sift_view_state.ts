/*
 * Keeps a draft of the audit filter and derives the selectable grades and subjects from one server
 * reply. open starts the request; the two getters follow its value and the chosen grade. Before
 * the reply, or after a failed one, they still offer the entries that stand for all.
 */
import { makeAutoObservable, observableRef } from 'mobx'
import { QorLoad } from '../../../common/load/qor_load'
import { DictionaryUtils } from '../../../global/dictionary_utils'
import { allGrades, allSubjects, type FilterOption } from '../../../global/filter/filter_choice'
import { subjectOptions } from '../../../global/filter/grade_and_subjects'
import { kind, qorModel } from '../../../json/qor_model'
import { ask } from '../../../net/ask'
import { QorHolidayvideoNet } from '../../../net/qor_holidayvideo_net'
import { HDListCourse } from '../../homework/hd_list_course'

/** Codes; an empty one means all. */
export interface AuditFilter {
  gradeCode: string
  subject: string
}

const Grades = kind.list(qorModel({ gradeCode: kind.text, subjectInfo: kind.list(HDListCourse) }))

/** The drawer's own copy of the filter, and the grades and subjects that have plans. */
export class TchShareSiftViewState {
  filter: AuditFilter
  readonly offered = new QorLoad(getHolidayVideoGradeAndCourse)

  constructor(filter: AuditFilter) {
    this.filter = filter
    // The filter is observed by reference, so a change is seen when the whole object is replaced.
    // Changing a field in place would go unnoticed and would also alter the caller's object.
    makeAutoObservable(this, { filter: observableRef, offered: false }, { autoBind: true })
  }

  open(signal: AbortSignal): void {
    void this.offered.endWith(signal).start()
  }

  get grades(): FilterOption[] {
    // The Set drops grades that are named twice and keeps the order of their first appearance.
    // Without a loaded value it is empty, which leaves just allGrades.
    const codes = new Set(this.offered.value?.map(({ gradeCode }) => gradeCode))
    const named = [...codes].map((code) => ({
      code,
      name: DictionaryUtils.getNameByGradeCode(code),
    }))
    return [allGrades, ...named]
  }

  get subjects(): FilterOption[] {
    // the server may name a grade twice
    const byGrade = new Map<string, HDListCourse[]>()
    for (const { gradeCode, subjectInfo } of this.offered.value ?? []) {
      // Entries of one grade are joined rather than overwritten: J02 with mathematics and a later
      // J02 with physics give J02 both. A plain set would keep physics alone.
      byGrade.set(gradeCode, [...(byGrade.get(gradeCode) ?? []), ...subjectInfo])
    }
    return [allSubjects, ...subjectOptions(byGrade, this.filter.gradeCode)]
  }

  chooseGrade(gradeCode: string): void {
    // The subject goes back to all, since the one chosen before may not exist in the new grade.
    this.filter = { gradeCode, subject: '' }
  }

  chooseSubject(subject: string): void {
    // Keeps the grade, so the subjects on offer stay the same.
    this.filter = { ...this.filter, subject }
  }
}

/**
 * The load passes no argument of its own, so the first parameter is there just to reach the
 * signal.
 */
function getHolidayVideoGradeAndCourse(_: void, signal: AbortSignal) {
  const sender = QorHolidayvideoNet.get_holidayvideo_common_holidayvideo_grade_and_course()
  return ask(sender, Grades, signal)
}
