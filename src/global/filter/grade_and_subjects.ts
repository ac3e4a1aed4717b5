import { QorLoad, type QorLoadStatus } from '../../common/load/qor_load'
import type { QorJsonMap } from '../../json/qor_json'
import { kind, qorModel, type QorRead } from '../../json/qor_model'
import { ask, done, type QorFailure } from '../../net/ask'
import { QorUsercenterNet } from '../../net/qor_usercenter_net'
import { askCourses } from '../../sql/load_basic_data'
import type { QorCourse } from '../../sql/qor_course'
import { DictionaryUtils } from '../dictionary_utils'
import { allGrades, allSubjects, type FilterChoice, type FilterOption } from './filter_choice'

type Subject = QorRead<typeof Subject>
const Subject = qorModel({ code: kind.text, name: kind.text, seq: kind.int })

/** The subjects of each grade, by the grade's code. */
type GradeAndSubjectMap = ReadonlyMap<string, readonly Subject[]>

interface Query {
  year: string
  semester: string
  isAllCourse: boolean
  roles: string[]
}

/**
 * The grades and subjects to choose from in one semester. Each semester has an object of its own,
 * so that a late reply never shows under another one.
 */
export class GradeAndSubjects {
  private readonly loaded = new QorLoad(requestGradeAndSubjects)
  private readonly query: Query | undefined

  /**
   * `isAllCourse`: what the school teaches, not only what is open to the user's roles.
   * `roles`: only what the user teaches in one of these.
   */
  constructor({ term, semester }: FilterChoice, isAllCourse: boolean, roles: string[]) {
    this.query = term &&
      semester && { year: String(term.year), semester: semester.semester, isAllCourse, roles }
  }

  get status(): QorLoadStatus {
    return this.loaded.status
  }

  get failure(): QorFailure | undefined {
    return this.loaded.failure
  }

  get gradeList(): FilterOption[] {
    return gradeOptions(this.gradeAndSubjectMap)
  }

  subjectList(gradeCode: string): FilterOption[] {
    return [allSubjects, ...subjectOptions(this.gradeAndSubjectMap, gradeCode)]
  }

  /** Asks the server, unless it has answered already. */
  async load(): Promise<void> {
    if (!this.query || this.status === 'loading' || this.status === 'ready') return
    await this.loaded.start(this.query)
  }

  private get gradeAndSubjectMap(): GradeAndSubjectMap {
    return this.loaded.value ?? new Map()
  }
}

export function gradeOptions(subjects: GradeAndSubjectMap): FilterOption[] {
  const grades = [...subjects.keys()].map((code) => ({
    code,
    name: DictionaryUtils.getNameByGradeCode(code),
    seq: DictionaryUtils.getGradeSeq(code),
  }))
  return [allGrades, ...grades.toSorted(bySeq)]
}

/** A subject that several grades have is listed once. */
export function subjectOptions(subjects: GradeAndSubjectMap, gradeCode: string): FilterOption[] {
  const entries = gradeCode ? (subjects.get(gradeCode) ?? []) : [...subjects.values()].flat()
  const codes = entries.map(({ code }) => code)
  return entries.filter(({ code }, index) => codes.indexOf(code) === index).toSorted(bySeq)
}

async function requestGradeAndSubjects({ year, semester, isAllCourse, roles }: Query) {
  if (!isAllCourse) {
    const sender = QorUsercenterNet.getGradeAndSubjectByRoles(semester, year, roles)
    return ask(sender, kind.into(kind.map, subjectsOfGrades))
  }
  const courses = await askCourses({ year, semester })
  return courses.status === 'done' ? done(subjectsOfCourses(courses.value)) : courses
}

function bySeq(one: { seq: number }, other: { seq: number }): number {
  return one.seq - other.seq
}

function subjectsOfGrades(grades: QorJsonMap): GradeAndSubjectMap {
  return new Map(Object.entries(grades).map(([code, list]) => [code, kind.list(Subject)(list)]))
}

export function subjectsOfCourses(courses: QorCourse[]): GradeAndSubjectMap {
  const grades = new Map<string, Subject[]>()
  for (const { active, gradeCode, subjectCode, subjectName, seq } of courses) {
    if (active !== 1) continue
    const subjects = grades.get(gradeCode) ?? []
    grades.set(gradeCode, [...subjects, { code: subjectCode, name: subjectName, seq }])
  }
  return grades
}
