/*
 * Shows how the students of one class did in a homework, as a table of names and evaluations. The
 * arguments of the route give the homework and the class to begin with; ClassStudentsState asks
 * for the rows, and the frame draws them with the columns set up here. Because the page observes
 * the rows, the button for the overview comes to life as soon as they arrive.
 */
import { observer } from 'mobx-react-lite'
import type { QorColumn } from '../../../common/table/qor_table'
import { ZVInkWell } from '../../../kit/buttons/zv_ink_well'
import { useScreenState } from '../../../kit/life/use_screen_state'
import type { PageProps } from '../../../kit/navigation/qor_routes'
import { ZVSheet } from '../../../kit/sheets/zv_sheet'
import { OwnPicture } from '../../../kit/frame/own_picture'
import { QorHomeworkNet } from '../../../net/qor_homework_net'
import { HomeworkStudentScoreModel } from '../../models/monitor_student_models'
import { ClassStudentsState } from '../class_students_state'
import { ClassPageFrame } from './class_page_frame'
import { HomeworkStudentScoreBottomSheet } from './homework_student_score_bottom_sheet'
import '../views/homework_monitor.css'

const columns: QorColumn<HomeworkStudentScoreModel>[] = [
  { title: '姓名', cell: ({ name }) => name },
  {
    title: '作业评价',
    // Whoever has not joined, null included, keeps the text but in a faint colour.
    cell: ({ joined, evaluation }) =>
      joined ? evaluation : <span className="homework-monitor__faint">{evaluation}</span>,
  },
]

export const MonitorHomeworkStudentScoreRatePage = observer(function ScoreRatePage({
  args,
}: PageProps<'/MonitorHomeworkStudentScoreRatePage'>) {
  const { homework_id: homeworkId, student_homework_type: type } = args
  const state = useScreenState(
    () =>
      new ClassStudentsState(
        { classorgId: args.class_org_id, gradeClassName: args.grade_class_name },
        (classId) =>
          QorHomeworkNet.get_teacher_homework_monitoring_stuscore_rate(homeworkId, classId, type),
        HomeworkStudentScoreModel,
      ),
  )
  // rows that have not come must not pass for a class in which nobody is missing
  const students = state.rows.value
  // Undefined without rows, so the button then has no callback. An empty list is truthy and still
  // opens the sheet. The sheet keeps the students of the render in which it was opened.
  const showGroups =
    students && (() => ZVSheet.sheet(() => <HomeworkStudentScoreBottomSheet students={students} />))
  return (
    <ClassPageFrame args={args} state={state} columns={columns}>
      <ZVInkWell callBack={showGroups}>
        <OwnPicture src="images/ic_monitor_rate.svg" alt="" width={15} height={15} />
        评价概况
      </ZVInkWell>
    </ClassPageFrame>
  )
})
