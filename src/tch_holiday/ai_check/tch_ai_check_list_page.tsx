/*
 * Draws the table of a class's students, with an action in the rows and one for the whole class in
 * the title bar. The rows come from the state's `students`, and taps go back to the state, which
 * asks, sends and reloads; the table then follows the new list.
 */
import { observer } from 'mobx-react-lite'
import { QorEmptyView } from '../../common/load/qor_empty_view'
import { QorLoaded } from '../../common/load/qor_loaded'
import { QorSafeStack } from '../../common/page/qor_safe_stack'
import type { QorColumn } from '../../common/table/qor_table'
import { QorTableList } from '../../common/table/qor_table_list'
import { TwoLines } from '../../common/table/two_lines'
import { ZVInkWell } from '../../kit/buttons/zv_ink_well'
import { useScreenState } from '../../kit/life/use_screen_state'
import type { PageProps } from '../../kit/navigation/qor_routes'
import { type AiCheckStuInfo, formatCorrectRate, formatSubmitTime } from './ai_check_stu_info'
import { TchAiCheckListPageState } from './tch_ai_check_list_page_state'
import './tch_ai_check_list_page.css'

export const TchAiCheckListPage = observer(function TchAiCheckListPage({
  args,
}: PageProps<'/TchAiCheckListPage'>) {
  const state = useScreenState(() => new TchAiCheckListPageState(args))
  // With nobody pending there is no callback, so an empty batch can't be started from here.
  const checkAll = state.pending.length > 0 ? () => void state.checkAll() : undefined
  return (
    <QorSafeStack title="AI检查" actions={<Action text="批量检查" callBack={checkAll} />}>
      <QorLoaded load={state.students} empty={<QorEmptyView tip="暂无数据" />}>
        {(rows) => <QorTableList columns={columnsOf(state)} rows={rows} rowHeight={46} />}
      </QorLoaded>
    </QorSafeStack>
  )
})

function columnsOf(page: TchAiCheckListPageState): QorColumn<AiCheckStuInfo>[] {
  const action = (student: AiCheckStuInfo) => {
    const { state } = student
    if (state === 'notSubmitted') return '-'
    if (state === 'pending')
      return <Action text="检查" callBack={() => void page.checkOne(student)} />
    // A row in the state `other` keeps the text but gets no callback, as only a finished check has
    // results to open.
    return (
      <Action
        text="详情"
        callBack={state === 'finished' ? () => page.showPhotos(student) : undefined}
      />
    )
  }
  return [
    { title: '姓名', flex: 2, cell: nameOf },
    { title: '提交时间', flex: 3, cell: formatSubmitTime },
    { title: '正确率', flex: 2, cell: formatCorrectRate },
    { title: '操作', flex: 2, cell: action },
  ]
}

function nameOf({ stuName, state }: AiCheckStuInfo) {
  // The name has to tell this, because the other three columns read just '-' for such a student.
  return state === 'notSubmitted' ? <TwoLines first={stuName} second="(未提交)" /> : stuName
}

function Action({ text, callBack }: { text: string; callBack: (() => void) | undefined }) {
  return (
    <ZVInkWell callBack={callBack} className="tch-ai-check-list-page__action">
      {text}
    </ZVInkWell>
  )
}
