/*
 * Loads the classes of a classwork and the students of a class, and reopens the work for one
 * student at a time. The shared list is given both requests as callbacks, along with the rules
 * that identify a student, permit a reopening and update the row afterwards. Each request carries
 * the classwork's id from the constructor.
 */
import { QorTableSort } from '../../../common/table/qor_table_sort'
import { ReopenList } from '../../../global/reopen/reopen_list'
import type { QorId } from '../../../json/qor_json'
import { kind, qorModel, type QorRead } from '../../../json/qor_model'
import type { ZVQuestion } from '../../../kit/alerts/zv_confirm'
import type { ScreenState } from '../../../kit/life/use_screen_state'
import { ask } from '../../../net/ask'
import { QorClassworkcenterNet } from '../../../net/qor_classworkcenter_net'

const { lenient } = kind

/**
 * Takes the sent classId and className under the shorter names id and name.
 */
const ClassInfo = qorModel({
  id: kind.named('classId', kind.id),
  name: kind.named('className', lenient.text),
})

/** `show`: reopening applies to this student. `enable`: it may be done now. */
const RevertButtonModel = qorModel({ show: lenient.flag, enable: lenient.flag })

export type MonitorStuInfoModel = QorRead<typeof MonitorStuInfoModel>
/**
 * Without a usable revertButton both flags are false, so the student is still listed but cannot be
 * reopened.
 */
const MonitorStuInfoModel = qorModel({
  stuId: kind.id,
  stuName: lenient.text,
  stuNo: lenient.text,
  revertButton: kind.orElse(RevertButtonModel, { show: false, enable: false }),
})

/** Gives a classwork back to single students. */
export class ClassworkMarkingReopenPageState implements ScreenState {
  readonly sort = new QorTableSort(
    { stuNo: ({ stuNo }: MonitorStuInfoModel) => stuNo },
    { thirdTapResets: true },
  )
  readonly list = new ReopenList({
    classes: (signal) => this.requestClassInfo(signal),
    students: (classId, signal) => this.requestStuInfo(classId, signal),
    idOf: ({ stuId }) => stuId,
    canReopen: ({ revertButton }) => revertButton.enable,
    // The row is changed here without loading it again: enable turns false, so canReopen refuses
    // the same student from then on, while show keeps the button's label.
    reopened: (one) => ({ ...one, revertButton: { show: true, enable: false } }),
  })
  private readonly classworkId: QorId

  constructor(classworkId: QorId) {
    this.classworkId = classworkId
  }

  open(signal: AbortSignal): void {
    this.list.open(signal)
  }

  reopen(student: MonitorStuInfoModel, message: ZVQuestion['message']): Promise<void> {
    // A function rather than a request, so nothing is built until the list calls it.
    const sender = () =>
      QorClassworkcenterNet.get_classworkcenter_teacher_monitor_revertStuClasswork(
        this.classworkId,
        student.stuId,
      )
    return this.list.reopen([student], { message, barrierDismissible: true }, sender)
  }

  private requestClassInfo(signal: AbortSignal) {
    const sender = QorClassworkcenterNet.get_classworkcenter_teacher_monitor_classInfo(
      this.classworkId,
    )
    return ask(sender, kind.list(ClassInfo), signal)
  }

  private async requestStuInfo(classId: QorId, signal: AbortSignal) {
    const sender = QorClassworkcenterNet.get_classworkcenter_teacher_monitor_stuInfo(
      this.classworkId,
      classId,
    )
    const students = await ask(sender, kind.list(MonitorStuInfoModel), signal)
    // Only a successful load resets the order; after a failed or cancelled one the chosen sorting
    // stays. The result is returned either way, for the list to handle.
    if (students.status === 'done') this.sort.reset()
    return students
  }
}
