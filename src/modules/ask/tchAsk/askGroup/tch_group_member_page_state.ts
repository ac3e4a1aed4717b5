/*
 * Keeps the students chosen for a group while the user moves between classes. `open` loads the
 * classes, then the students of one: the fixed student's class if it is among them, else the
 * first. Ticks go through `tick` and `untick` into `chosen`, which no load touches, and the marks
 * are worked out from its ids, not stored. A fixed student who has been chosen can't be unticked.
 */
import { makeAutoObservable, observableRef } from 'mobx'
import { QorLoad } from '../../../../common/load/qor_load'
import { kind, type QorKind } from '../../../../json/qor_model'
import { ZVToast } from '../../../../kit/feedback/zv_toast'
import type { RouteArguments } from '../../../../kit/navigation/qor_routes'
import { ClassOrgModel } from '../../../../model/class_org_model'
import { ask } from '../../../../net/ask'
import { QorQACenterNet } from '../../../../net/qor_qacenter_net'
import { QorUsercenterNet } from '../../../../net/qor_usercenter_net'
import { counterpartOf } from '../../model/qor_ask_model'
import { QorAskUser } from '../../model/qor_ask_user'

const mostMembers = 200

/** Those that the user teaches or heads, each once. */
const OwnClasses: QorKind<ClassOrgModel[]> = (value) =>
  kind
    .records(value)
    .filter(({ classpositionCode: code }) => code === 'COURSETEACHER' || code === 'HEADTEACHER')
    .map((duty) => ClassOrgModel(duty))
    .filter(
      (one, at, all) => all.findIndex(({ classorgId }) => classorgId === one.classorgId) === at,
    )

export function classLabel({ gradeName, classorgName }: ClassOrgModel): string {
  return gradeName + classorgName
}

/** The members of a discussion group, which are ticked class by class. */
export class TchGroupMemberPageState {
  /** In the order in which they were added. */
  chosen: QorAskUser[]
  readonly classes = new QorLoad((_: void, signal) =>
    ask(QorUsercenterNet.get_usercenter_tch_userinfo_classorgtchinfo(), OwnClasses, signal),
  )
  /** Its query is the class that shows. */
  readonly students = new QorLoad(fetchStudents)
  /** Whose question the group was made from: no box takes that student out. */
  readonly fixed: QorAskUser | undefined

  constructor({ model, dataList, freeGroup }: RouteArguments['/TchGroupMemberPage']) {
    this.chosen = dataList
    this.fixed = freeGroup ? undefined : counterpartOf(model)
    makeAutoObservable(
      this,
      { chosen: observableRef, classes: false, students: false, fixed: false },
      { autoBind: true },
    )
  }

  /**
   * A class that is empty or not loaded doesn't count as whole: `every` is true for an empty list,
   * so the length has to be tested too.
   */
  get hasWholeClass(): boolean {
    const students = this.students.value ?? []
    return students.length > 0 && students.every(({ id }) => this.chosenIds.has(id))
  }

  open(signal: AbortSignal): void {
    this.classes.endWith(signal)
    this.students.endWith(signal)
    void this.loadClasses()
  }

  async loadClasses(): Promise<void> {
    await this.classes.start()
    const classes = this.classes.value ?? []
    const first = classes.find(({ classorgId }) => classorgId === this.fixed?.classId) ?? classes[0]
    if (first) await this.students.start(first)
  }

  /**
   * Here 'mixed' stands for a tick that can't be taken away, not for a partial choice. The fixed
   * student also gets false while not in `chosen`.
   */
  markOf({ id }: QorAskUser): boolean | 'mixed' {
    return this.chosenIds.has(id) && (id === this.fixed?.id ? 'mixed' : true)
  }

  toggle(student: QorAskUser): void {
    if (this.chosenIds.has(student.id)) this.untick([student])
    else this.tick([student])
  }

  /**
   * A class ticked in part is completed first: with 3 of 40 ticked, a tap adds the other 37, and
   * the next tap takes out all but the fixed student.
   */
  toggleClass(): void {
    const students = this.students.value ?? []
    if (this.hasWholeClass) this.untick(students)
    else this.tick(students)
  }

  private get chosenIds() {
    return new Set(this.chosen.map(({ id }) => id))
  }

  /** All of them, or none. */
  private tick(students: readonly QorAskUser[]): void {
    // Students already chosen are left out before counting, so they are neither added again nor
    // counted twice. With 190 chosen, 10 new ones still fit, while 11 add nobody and bring up the
    // toast.
    const added = students.filter(({ id }) => !this.chosenIds.has(id))
    if (this.chosen.length + added.length > mostMembers) ZVToast.show(`最多支持${mostMembers}个`)
    else this.chosen = [...this.chosen, ...added]
  }

  private untick(students: readonly QorAskUser[]): void {
    const ids = new Set(students.map(({ id }) => id))
    this.chosen = this.chosen.filter(({ id }) => id === this.fixed?.id || !ids.has(id))
  }
}

function fetchStudents(classorg: ClassOrgModel, signal: AbortSignal) {
  const classId = classorg.classorgId
  // The label comes from the class that was asked for and is stored in each student, so the sheet
  // of chosen members can still name it after another class has been loaded.
  const Student = kind.into(QorAskUser, (one) => ({ ...one, className: classLabel(classorg) }))
  const sender = QorQACenterNet.get_usercenter_tch_userinfo_classorgtchinfo({ classId })
  return ask(sender, kind.whole(Student), signal)
}
