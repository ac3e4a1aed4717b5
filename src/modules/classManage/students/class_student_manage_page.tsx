/*
 * Shows the students of one of several classes, which come in through the route's arguments. The
 * state made here is shared: the frame reads its right, the switch works on its class, and the
 * table draws its students. Searching and giving positions happen on further pages, opened from
 * the bar above the table.
 */
import { observer } from 'mobx-react-lite'
import { QorSearchAction, QorSearchEntry } from '../../../common/input/qor_search_bar'
import { useScreenState } from '../../../kit/life/use_screen_state'
import type { PageProps } from '../../../kit/navigation/qor_routes'
import { OwnPicture } from '../../../kit/frame/own_picture'
import { ClassManageFrame } from '../class_manage_frame'
import { ClassSwitch } from '../class_switch'
import { ClassStudentManagePageState } from './class_student_manage_page_state'
import { studentSearchHint, StudentTable } from './student_table'

/** A class's students, and the ways to search them and to give them positions. */
export const ClassStudentManagePage = observer(function ClassStudentManagePage({
  args,
}: PageProps<'/ClassStudentManagePage'>) {
  const state = useScreenState(() => new ClassStudentManagePageState(args))
  const classSwitch = <ClassSwitch classes={args.info} page={state} />
  // A class chosen through selectClass is requested at once, with no look at the right, so the
  // switch appears only after the right is granted.
  return (
    <ClassManageFrame right={state.right} menu={state.right.status === 'granted' && classSwitch}>
      <QorSearchEntry placeholder={studentSearchHint} onTap={() => state.openSearch()}>
        {state.canSetPositions && (
          <QorSearchAction callBack={() => void state.openPositions()}>
            <OwnPicture src="images/ic_set.svg" alt="" width={15} height={15} />
            设置班级职务
          </QorSearchAction>
        )}
      </QorSearchEntry>
      <StudentTable students={state.students} emptyTip="此班级暂时没有学生" />
    </ClassManageFrame>
  )
})
