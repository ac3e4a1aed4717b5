import { useState } from 'react'
import { QorSearchBar, QorSearchCancel } from '../../../common/input/qor_search_bar'
import { useScreenState } from '../../../kit/life/use_screen_state'
import type { PageProps } from '../../../kit/navigation/qor_routes'
import { useLayer } from '../../../kit/navigation/zv_navigator_view'
import { ClassManageFrame } from '../class_manage_frame'
import { ClassStudentSearchPageState } from './class_student_search_page_state'
import { studentSearchHint, StudentTable } from './student_table'

/** Finds students of one class by their name or phone number. */
export function ClassStudentSearchPage({ args }: PageProps<'/ClassStudentSearchPage'>) {
  const layer = useLayer()
  const { right, students } = useScreenState(() => new ClassStudentSearchPageState())
  const [text, setText] = useState('')
  return (
    <ClassManageFrame right={right}>
      <QorSearchBar
        placeholder={studentSearchHint}
        value={text}
        onChange={setText}
        onSubmit={(keyword) => void students.list.start({ of: args, keyword })}
      >
        <QorSearchCancel onTap={() => layer.close()} />
      </QorSearchBar>
      <StudentTable students={students} hidesEmptyHeader />
    </ClassManageFrame>
  )
}
