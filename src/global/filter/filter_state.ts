import { makeAutoObservable, observableRef } from 'mobx'
import { QorUser } from '../../model/qor_user'
import type { QorSemester, QorTermininfo } from '../../model/qor_termininfo'
import {
  allGrades,
  allSubjects,
  FilterChoice,
  type FilterOption,
  type FilterPart,
  statusList,
  typeList,
} from './filter_choice'
import { GradeAndSubjects } from './grade_and_subjects'

export interface Neighbours<T> {
  previous: T | undefined
  next: T | undefined
}

/** A choice that is being made, and the grades and subjects of its semester. */
export class FilterState {
  choice: FilterChoice
  options: GradeAndSubjects
  private readonly isAllCourse: boolean
  private readonly roles: string[]

  constructor(isAllCourse: boolean, choice = FilterChoice.initial(), roles: string[] = []) {
    this.roles = roles
    this.isAllCourse = isAllCourse
    this.choice = choice
    this.options = new GradeAndSubjects(choice, isAllCourse, roles)
    makeAutoObservable(this, { choice: observableRef, options: observableRef }, { autoBind: true })
  }

  /** What is changed in the copy changes nothing here. */
  copy(): FilterState {
    const copy = new FilterState(this.isAllCourse, this.choice, this.roles)
    copy.options = this.options
    return copy
  }

  listOf(part: FilterPart, options = this.options): readonly FilterOption[] {
    if (part === 'grade') return options.gradeList
    if (part === 'subject') return options.subjectList(this.choice.grade.code)
    return part === 'type' ? typeList : statusList
  }

  /** A year without semesters has nothing to show and is skipped. */
  get nearTerms(): Neighbours<QorTermininfo> {
    const terms = QorUser.instance.terminfo.filter(({ semesters }) => semesters.length > 0)
    return neighbours(terms, ({ year }) => year === this.choice.term?.year)
  }

  get nearSemesters(): Neighbours<QorSemester> {
    const { term, semester } = this.choice
    return neighbours(term?.semesters ?? [], (one) => one.semester === semester?.semester)
  }

  chooseTerm(term: QorTermininfo): void {
    this.moveTo(term, term.semesters[0])
  }

  chooseSemester(semester: QorSemester): void {
    this.moveTo(this.choice.term, semester)
  }

  /** The subjects depend on the grade. */
  choose(part: FilterPart, option: FilterOption): void {
    const subject = part === 'grade' ? allSubjects : this.choice.subject
    this.choice = { ...this.choice, subject, [part]: option }
  }

  /** The school years have been read anew: back to the current one. */
  termsChanged(): void {
    const { term, semester } = FilterChoice.initial()
    this.choice = { ...this.choice, term, semester }
    this.loadOptions()
  }

  /** The grades and subjects of one semester say nothing about another. */
  private moveTo(term: QorTermininfo | undefined, semester: QorSemester | undefined): void {
    this.choice = { ...this.choice, term, semester, grade: allGrades, subject: allSubjects }
    this.loadOptions()
  }

  private loadOptions(): void {
    this.options = new GradeAndSubjects(this.choice, this.isAllCourse, this.roles)
    void this.options.load()
  }
}

/** A current value that is not in the list counts as the one after its last. */
function neighbours<T>(list: readonly T[], isCurrent: (one: T) => boolean): Neighbours<T> {
  const found = list.findIndex(isCurrent)
  const place = found < 0 ? list.length : found
  return { previous: list[place - 1], next: list[place + 1] }
}
