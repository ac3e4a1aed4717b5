/*
 * Joins the students of the chosen class with a table order that the server applies.
 * ClassStudentsState holds the class and the rows; a change of order reloads them, and the request
 * then reads the current order.
 */
import { QorTableSort } from '../../../common/table/qor_table_sort'
import type { ScreenState } from '../../../kit/life/use_screen_state'
import { QorHomeworkNet } from '../../../net/qor_homework_net'
import type { ChosenClass } from '../../models/classorg_info_model'
import { StudentAnswerInfoModel } from '../../models/monitor_student_models'
import { ClassStudentsState } from '../class_students_state'
import type { Monitored } from '../monitor_view'

/** As the server calls them. */
export type StudentSortKey = 'STATUS' | 'START_ANSWER_DATETIME' | 'ANSWER_TIME' | 'SUBMIT_DATETIME'

/** When the students of a class began and handed in. The server sorts them. */
export class MonitorStudentState implements ScreenState {
  readonly students: ClassStudentsState<StudentAnswerInfoModel>
  /**
   * Built before the constructor body sets students, which works because onChange reads
   * this.students when it is called, not now.
   */
  readonly sort: QorTableSort<StudentAnswerInfoModel, StudentSortKey> = new QorTableSort(
    {
      STATUS: 'server',
      START_ANSWER_DATETIME: 'server',
      ANSWER_TIME: 'server',
      SUBMIT_DATETIME: 'server',
    },
    { onChange: () => void this.students.rows.reload() },
  )

  /**
   * sortType is read each time a request is made, so a reload picks up the new order without being
   * told.
   */
  constructor({ homeworkId, type }: Monitored, first: ChosenClass) {
    this.students = new ClassStudentsState(
      first,
      (classId) =>
        QorHomeworkNet.get_teacher_homework_monitoring_status_student_list(
          homeworkId,
          classId,
          this.sortType,
          type,
        ),
      StudentAnswerInfoModel,
    )
  }

  open(signal: AbortSignal): void {
    this.students.open(signal)
  }

  /**
   * Descending adds a suffix: ANSWER_TIME becomes ANSWER_TIME_DESC, while ascending sends the bare
   * key. With no order set there is neither key nor suffix.
   */
  private get sortType(): string {
    const { key = '', direction } = this.sort.order ?? {}
    return direction === 'desc' ? `${key}_DESC` : key
  }
}
