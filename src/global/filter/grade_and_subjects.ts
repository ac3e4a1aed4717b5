import { makeAutoObservable, observableRef } from 'mobx'
import type { QorJsonValue } from '../../json/qor_json'
import { qorNoNullList, qorNoNullMap, qorNoNullValue } from '../../json/qor_no_null_value'
import { QorUser } from '../../model/qor_user'
import { QorUsercenterNet } from '../../net/qor_usercenter_net'
import { ZVNetRequest } from '../../net/zv_net_request'
import { QorCourse } from '../../sql/qor_course'
import { DictionaryUtils } from '../dictionary_utils'
import { allGrades, allSubjects, type FilterChoice, type FilterOption } from './filter_choice'

interface Subject extends FilterOption {
  seq: number
}

/** The subjects of each grade, by the grade's code. */
type GradeAndSubjectMap = ReadonlyMap<string, readonly Subject[]>

/**
 * The grades and subjects to choose from in one semester. Each semester has an object of its own,
 * so that a late reply never shows under another one.
 */
export class GradeAndSubjects {
  status: 'idle' | 'loading' | 'ready' | 'failed' = 'idle'
  private gradeAndSubjectMap: GradeAndSubjectMap = new Map()
  private readonly choice: FilterChoice
  private readonly isAllCourse: boolean

  /** `isAllCourse`: what the school teaches, not only what is open to the user's roles. */
  constructor(choice: FilterChoice, isAllCourse: boolean) {
    this.choice = choice
    this.isAllCourse = isAllCourse
    makeAutoObservable<GradeAndSubjects, 'gradeAndSubjectMap' | 'choice'>(
      this,
      { gradeAndSubjectMap: observableRef, choice: false },
      { autoBind: true },
    )
  }

  get gradeList(): FilterOption[] {
    const grades = [...this.gradeAndSubjectMap.keys()].map((code) => ({
      code,
      name: DictionaryUtils.getNameByGradeCode(code),
      seq: DictionaryUtils.getGradeSeq(code),
    }))
    return [allGrades, ...grades.toSorted(bySeq)]
  }

  /** A subject that several grades have is listed once. */
  subjectList(gradeCode: string): FilterOption[] {
    const ofGrade = this.gradeAndSubjectMap.get(gradeCode) ?? []
    const entries = gradeCode ? ofGrade : [...this.gradeAndSubjectMap.values()].flat()
    const codes = entries.map(({ code }) => code)
    const subjects = entries.filter(({ code }, index) => codes.indexOf(code) === index)
    return [allSubjects, ...subjects.toSorted(bySeq)]
  }

  /** Asks the server, unless it has answered already. */
  async load(): Promise<void> {
    const { term, semester } = this.choice
    if (!term || !semester || this.status === 'loading' || this.status === 'ready') return
    this.setStatus('loading')
    const year = String(term.year)
    const { success } = await (this.isAllCourse
      ? this.getGradeAndSubjectAll(year, semester.semester)
      : this.getGradeAndSubjectByRoles(year, semester.semester))
    this.setStatus(success ? 'ready' : 'failed')
  }

  private getGradeAndSubjectAll(year: string, semester: string) {
    const { schoolId } = QorUser.instance
    return ZVNetRequest.sendAndRead(
      QorUsercenterNet.get_usercenter_common_school_course_list(schoolId, { year, semester }),
      (data) => this.setMap(readCourses(data)),
    )
  }

  private getGradeAndSubjectByRoles(year: string, semester: string) {
    return ZVNetRequest.sendAndRead(
      QorUsercenterNet.getGradeAndSubjectByRoles(semester, year),
      (data) => this.setMap(readGrades(data)),
    )
  }

  private setStatus(status: GradeAndSubjects['status']): void {
    this.status = status
  }

  private setMap(map: GradeAndSubjectMap): void {
    this.gradeAndSubjectMap = map
  }
}

function bySeq(one: { seq: number }, other: { seq: number }): number {
  return one.seq - other.seq
}

function readGrades(data: QorJsonValue | undefined): GradeAndSubjectMap {
  const grades = Object.entries(qorNoNullMap(data))
  return new Map(grades.map(([code, subjects]) => [code, qorNoNullList(subjects).map(readSubject)]))
}

function readSubject(data: QorJsonValue): Subject {
  const map = qorNoNullMap(data)
  return {
    code: qorNoNullValue(map.code, 'text'),
    name: qorNoNullValue(map.name, 'text'),
    seq: qorNoNullValue(map.seq, 'int'),
  }
}

function readCourses(data: QorJsonValue | undefined): GradeAndSubjectMap {
  const grades = new Map<string, Subject[]>()
  const courses = qorNoNullList(data).map((course) => QorCourse.initWithMap(course))
  for (const { active, gradeCode, subjectCode, subjectName, seq } of courses) {
    if (active !== 1) continue
    const subjects = grades.get(gradeCode) ?? []
    grades.set(gradeCode, [...subjects, { code: subjectCode, name: subjectName, seq }])
  }
  return grades
}
