/*
 * Holds the students of one class, the search text and the choice for one position. Opening loads
 * the students and ticks the present holders; toggling changes the choice, and saving sends its
 * ids as the complete new set of holders. Search narrows what is shown and leaves the choice
 * alone, so students who are hidden at the moment are saved too.
 */
import { makeAutoObservable, observableRef } from 'mobx'
import { QorLoad } from '../../../common/load/qor_load'
import { kind, qorModel } from '../../../json/qor_model'
import { ZVLoading } from '../../../kit/feedback/zv_loading'
import { Once } from '../../../kit/life/once'
import type { ScreenState } from '../../../kit/life/use_screen_state'
import type { RouteArguments } from '../../../kit/navigation/qor_routes'
import { ask, type QorAnswer } from '../../../net/ask'
import { QorClassManageNet } from '../../../net/qor_class_manage_net'
import { ClassStudentBean } from '../model/class_student_bean'
import { saveClassPosition } from './class_position'

type Position = RouteArguments['/StudentPickerPage']

/** Whoever is missing here would lose the position with the next save. */
const Students = kind.into(
  qorModel({ dataList: kind.whole(ClassStudentBean) }),
  ({ dataList }) => dataList,
)

/** The students who are to hold one position. */
export class StudentPickerPageState implements ScreenState {
  searchText = ''
  /** In the order in which they were chosen. */
  selected: readonly ClassStudentBean[] = []
  readonly saving = new Once()
  readonly students = new QorLoad((_: void, signal) => this.ask(signal))
  private readonly position: Position
  private signal: AbortSignal | undefined

  constructor(position: Position) {
    this.position = position
    // The type argument names the private fields, which the map could not mention otherwise. The
    // choice is observed by reference, so its students stay the same objects as in the loaded
    // list; toggle and the rows compare them by identity.
    makeAutoObservable<StudentPickerPageState, 'position' | 'signal'>(
      this,
      {
        selected: observableRef,
        saving: false,
        position: false,
        signal: false,
      },
      { autoBind: true },
    )
  }

  /**
   * Matches a part of the name or of the phone number: "29" finds whoever has these digits in a
   * row.
   */
  get shown(): ClassStudentBean[] {
    return (this.students.value ?? []).filter(({ name, phoneNumber }) =>
      [name, phoneNumber].some((text) => text.includes(this.searchText)),
    )
  }

  open(signal: AbortSignal): void {
    this.signal = signal
    void this.students.endWith(signal).start()
  }

  search(text: string): void {
    this.searchText = text
  }

  /**
   * With A and B chosen, toggling A leaves B, and toggling A again gives B, A. A new array is set
   * each time, because changing the old one in place would not be noticed.
   */
  toggle(student: ClassStudentBean): void {
    const others = this.selected.filter((one) => one !== student)
    this.selected = others.length < this.selected.length ? others : [...others, student]
  }

  /** Whether the choice is saved. */
  async save(): Promise<boolean> {
    const { classorg_id, subject_code } = this.position
    // Read before the run starts, so a tick made during the save does not alter what is sent.
    const ids = this.selected.map(({ id }) => id)
    const isSaved = await this.saving.run(() =>
      ZVLoading.during(saveClassPosition(classorg_id, subject_code, ids), { signal: this.signal }),
    )
    // The run can also end without a boolean, which must not count as saved.
    return isSaved === true
  }

  private async ask(signal: AbortSignal): Promise<QorAnswer<ClassStudentBean[]>> {
    // The class is asked for as a single page, since the choice can only begin with holders who
    // are in this answer.
    const query = { classorgId: this.position.classorg_id, pageNum: 1, pageSize: 9999 }
    const sender = QorClassManageNet.get_user_class_student_list(query)
    const students = await ask(sender, Students, signal)
    // The holders are ticked before the answer is returned, so the list never appears without
    // them. They take the order of the list, not that of student_ids, and loading again resets the
    // choice to them.
    if (students.status === 'done')
      this.choose(students.value.filter(({ id }) => this.position.student_ids.includes(id)))
    return students
  }

  /**
   * A method of its own, because the code after an await no longer runs inside a MobX action,
   * while this call does.
   */
  private choose(students: ClassStudentBean[]): void {
    this.selected = students
  }
}
