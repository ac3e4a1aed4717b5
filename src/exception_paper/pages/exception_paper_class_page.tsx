/*
 * Shows the students of the current class in a table, with a menu to change the class and a button
 * to open a student's card. The page state holds the data and decides when a sheet is needed; this
 * component lends it the means to show one and to close the page. What the state changes comes
 * back through the observer.
 */
import { observer } from 'mobx-react-lite'
import { QorLoaded } from '../../common/load/qor_loaded'
import { QorSafeStack } from '../../common/page/qor_safe_stack'
import { CommonTextMenuBtn } from '../../common/pickers/common_text_menu_btn'
import type { QorColumn } from '../../common/table/qor_table'
import { QorTableList } from '../../common/table/qor_table_list'
import { ZVSingleBtn } from '../../kit/buttons/zv_single_btn'
import { useScreenState } from '../../kit/life/use_screen_state'
import type { PageProps } from '../../kit/navigation/qor_routes'
import { useLayer } from '../../kit/navigation/zv_navigator_view'
import { ZVSheet } from '../../kit/sheets/zv_sheet'
import { EPQuestionSheet } from '../ep_question_sheet'
import type { EPQuestionSheetState } from '../ep_question_sheet_state'
import type { EPStudentModel } from '../models/ep_student_model'
import { ExceptionPaperClassPageState } from './exception_paper_class_page_state'
import '../exception_paper.css'

function showSheet(sheet: EPQuestionSheetState): Promise<unknown> {
  // Neither a tap outside nor a drag closes the sheet, so closing goes through its own `close`,
  // which asks about unsent edits first.
  const options = { isDismissible: false, enableDrag: false }
  return ZVSheet.sheet(() => <EPQuestionSheet state={sheet} />, options).result
}

function columnsOf(state: ExceptionPaperClassPageState): QorColumn<EPStudentModel>[] {
  return [
    { title: '学号', cell: ({ stuNo }) => stuNo, flex: 2 },
    { title: '姓名', cell: ({ name }) => name, flex: 2 },
    {
      title: '操作',
      // The student passed on must be the very object from the list: after a save the sheet
      // removes it by identity, not by its id.
      cell: (student) => (
        <ZVSingleBtn callBack={() => void state.openStudent(student)} className="ep-handle">
          处理
        </ZVSingleBtn>
      ),
    },
  ]
}

/** The abnormal cards of one class. */
export const ExceptionPaperClassPage = observer(function ExceptionPaperClassPage({
  args,
}: PageProps<'/ExceptionPaperClassPage'>) {
  const layer = useLayer()
  const state = useScreenState(
    () => new ExceptionPaperClassPageState(args, { showSheet, close: () => layer.close() }),
  )
  const { classes, currentClass, students } = state
  // Labels and classes are matched by position, so both come from the same `classes`. An index
  // outside that list falls back to the current class and loads it again.
  const menu = (
    <CommonTextMenuBtn
      dataSource={classes.map(({ gradeClassName }) => gradeClassName)}
      selectedIndex={classes.findIndex(({ classId }) => classId === currentClass.classId)}
      onSelected={(at) => state.selectClass(classes[at] ?? currentClass)}
    />
  )
  return (
    <QorSafeStack title="处理异常卷" menu={menu}>
      <QorTableList
        columns={columnsOf(state)}
        rows={students.value ?? []}
        head={state.head}
        look="light"
        isNarrow
      >
        <QorLoaded load={students} loading={null} />
      </QorTableList>
    </QorSafeStack>
  )
})
