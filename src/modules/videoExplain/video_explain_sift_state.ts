/*
 * Holds a choice of semester, subject, grade and class apart from the applied one, and keeps the
 * classes in step with the grade. The constructor takes over the applied values, and open must
 * follow to load the options and classes and to watch the grade. After that a new grade code
 * resets the class and replaces the class list, and chosen joins both parts for the caller.
 */
import { makeAutoObservable, observableRef, reaction } from 'mobx'
import { QorLoad } from '../../common/load/qor_load'
import type { FilterChoice, FilterOption } from '../../global/filter/filter_choice'
import { FilterState } from '../../global/filter/filter_state'
import { kind, qorModel } from '../../json/qor_model'
import type { ScreenState } from '../../kit/life/use_screen_state'
import { ask, done } from '../../net/ask'
import { QorUsercenterNet } from '../../net/qor_usercenter_net'

export interface ExplainFilter extends FilterChoice {
  classorg: FilterOption
}

export const allClasses: FilterOption = { code: '', name: '全部班级' }

/**
 * Option codes are texts, so a class with the id 7 gets the code '7'.
 */
const ClassOption = qorModel({
  code: kind.named('id', kind.into(kind.id, String)),
  name: kind.text,
})

/** The drawer's own copy of the library's filter. */
export class VideoExplainSiftState implements ScreenState {
  readonly filter: FilterState
  classorg: FilterOption
  /** The grade whose subjects are offered: all at first, also when one is chosen already. */
  subjectsOf = ''
  private readonly loadedClasses = new QorLoad<FilterOption[], string>(async (grade, signal) => {
    // Without a grade there is nothing to ask for, so an empty list is answered here and only the
    // entry for all classes remains.
    if (grade === '') return done([])
    const sender = QorUsercenterNet.get_usercenter_teacher_classorg_listbygrade(grade)
    return ask(sender, kind.list(ClassOption), signal)
  })

  constructor(applied: ExplainFilter) {
    this.filter = new FilterState(false, applied, ['LESSONLEADER', 'COURSETEACHER'])
    this.classorg = applied.classorg
    // Observing by reference keeps the option objects as they were given, so allClasses can be
    // recognised by identity.
    makeAutoObservable(this, { classorg: observableRef }, { autoBind: true })
  }

  open(signal: AbortSignal): void {
    // A reaction doesn't run for the value it starts with, so the applied class survives opening.
    // It compares codes, so another object for the same grade resets nothing.
    const grade = () => this.filter.choice.grade.code
    // a step to another semester takes the grade away too
    reaction(grade, (code) => this.followGrade(code), { signal })
    void this.filter.options.load()
    // The classes of the grade already chosen are started by hand, as the reaction only reports
    // later changes.
    void this.loadedClasses.endWith(signal).start(grade())
  }

  get classes(): FilterOption[] {
    return [allClasses, ...(this.loadedClasses.value ?? [])]
  }

  get chosen(): ExplainFilter {
    return { ...this.filter.choice, classorg: this.classorg }
  }

  chooseClass(classorg: FilterOption): void {
    this.classorg = classorg
  }

  private followGrade(code: string): void {
    // A class belongs to one grade, so it must go before the new grade's classes arrive.
    this.classorg = allClasses
    this.subjectsOf = code
    void this.loadedClasses.start(code)
  }
}
