/*
 * Lets the user type a keyword, submit it and see the matches in the same table that the class
 * page uses. Typing changes only the keyword in the state; the search is run on submit. Cancel
 * closes the layer this page lies on.
 */
import { observer } from 'mobx-react-lite'
import { QorSearchBar, QorSearchCancel } from '../../../common/input/qor_search_bar'
import { useScreenState } from '../../../kit/life/use_screen_state'
import type { PageProps } from '../../../kit/navigation/qor_routes'
import { useLayer } from '../../../kit/navigation/zv_navigator_view'
import { ClassManageFrame } from '../class_manage_frame'
import { ClassStudentSearchPageState } from './class_student_search_page_state'
import { studentSearchHint, StudentTable } from './student_table'

/** Finds students of one class by their name or phone number. */
export const ClassStudentSearchPage = observer(function ClassStudentSearchPage({
  args,
}: PageProps<'/ClassStudentSearchPage'>) {
  const layer = useLayer()
  const state = useScreenState(() => new ClassStudentSearchPageState(args))
  // No empty tip is given and the header is hidden without rows, so a table without matches has
  // neither.
  return (
    <ClassManageFrame right={state.right}>
      <QorSearchBar
        placeholder={studentSearchHint}
        value={state.keyword}
        onChange={(text) => state.type(text)}
        onSubmit={() => void state.students.list.search()}
      >
        <QorSearchCancel onTap={() => layer.close()} />
      </QorSearchBar>
      <StudentTable students={state.students} hidesEmptyHeader />
    </ClassManageFrame>
  )
})
