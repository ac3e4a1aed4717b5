/*
 * Shows how far the machine has come in marking one class, in a table with a row for each
 * question. Tabs choose the question type, a sheet chooses the class, and buttons refresh, reset
 * or continue the marking. All of these call the page's state, and the observers redraw from it,
 * so the components keep nothing themselves. The selector, the picker and the table observe the
 * state separately, each reading only what it draws.
 */
import { observer } from 'mobx-react-lite'
import { ZVFormatterUtils } from '../../../common/format/zv_formatter_utils'
import { MenuArrow } from '../../../common/icons/arrows'
import { QorEmptyView } from '../../../common/load/qor_empty_view'
import { QorLoadView } from '../../../common/load/qor_load_view'
import { QorSafeStack } from '../../../common/page/qor_safe_stack'
import { QorTextRows } from '../../../common/pickers/qor_text_rows'
import type { QorColumn } from '../../../common/table/qor_table'
import { QorTableList } from '../../../common/table/qor_table_list'
import { QorTabBar } from '../../../common/tabs/qor_tab_bar'
import { ClassOperations } from '../../../global/task_tab/class_card'
import { ZVInkWell } from '../../../kit/buttons/zv_ink_well'
import { useScreenState } from '../../../kit/life/use_screen_state'
import type { PageProps } from '../../../kit/navigation/qor_routes'
import { ZVSheet } from '../../../kit/sheets/zv_sheet'
import { AiMarkingProgressPageState, optionName } from './ai_marking_progress_page_state'
import type { AiMarkingProgressRowModel } from './ai_models'
import { aiTypeLabel, isAiComposition } from './ai_rules'
import './ai_marking.css'

interface Props {
  state: AiMarkingProgressPageState
}

/**
 * A bigModelFinishedCount that is null or undefined shows "-", while a count of 0 is shown as 0.
 */
const columns: QorColumn<AiMarkingProgressRowModel>[] = [
  { title: '题号', cell: (row) => row.displayQuestionNo },
  {
    title: '进度',
    // A question with nothing to mark has no meaningful share, so 0 of 0 gives "-" and not a
    // percentage.
    cell: ({ finishedCount, totalCount }) =>
      totalCount === 0 ? '-' : ZVFormatterUtils.progress(finishedCount, totalCount),
  },
  { title: '已智能识别', cell: (row) => row.autoMarkedCount },
  { title: '人工批阅', cell: (row) => row.humanMarkedCount },
  { title: '大模型批阅', cell: (row) => row.bigModelFinishedCount ?? '-' },
]
/**
 * The column is found by its title, so a new wording above must be repeated here, or compositions
 * would show the progress again.
 */
const compositionColumns = columns.filter(({ title }) => title !== '进度')

/** The machine's marking of one class, question by question. */
export const AiMarkingProgressPage = observer(function AiMarkingProgressPage({
  args,
}: PageProps<'/AiMarkingProgressPage'>) {
  const state = useScreenState(() => new AiMarkingProgressPageState(args))
  const { questionTypes, selectedQuestionProgress: question } = state
  // The keys are the names of the buttons in state.buttons, and the tapped name is looked up here
  // and called. A further button needs an entry of its own.
  const acts = {
    刷新: () => void state.refreshAll(),
    回退: () => void state.reset(),
    继续批阅: () => void state.continueMarking(),
  }
  return (
    <QorSafeStack title="阅卷进度">
      <div className="ai-progress">
        {questionTypes.length > 0 && (
          <QorTabBar
            tabs={questionTypes.map((value) => ({ value, label: aiTypeLabel(value) }))}
            selected={state.selectedQuestionType}
            onSelect={(type) => state.selectQuestionType(type)}
          />
        )}
        <div className="ai-progress__bar">
          <ClassSelector state={state} />
          <ClassOperations operations={state.buttons} onOperate={(name) => acts[name]()} />
        </div>
        {question && (
          <p className="ai-hint">
            {question.status === 'FINISHED'
              ? '智能阅卷已完成。请老师评阅剩余的疑难试题，使阅卷进度至100%'
              : '智能阅卷进行中，请耐心等待。'}
          </p>
        )}
        <div className="ai-progress__content">
          <Progress state={state} />
        </div>
      </div>
    </QorSafeStack>
  )
})

const ClassSelector = observer(function ClassSelector({ state }: Props) {
  // Without options the class name stays as plain text: no arrow, and a tap does nothing.
  const hasOptions = state.options.length > 0
  const pick = () => ZVSheet.sheet(() => <ClassPicker state={state} />)
  return (
    <ZVInkWell callBack={hasOptions ? pick : undefined} clickGap={0} className="ai-progress__class">
      <span>{state.selectedClassDisplayName}</span>
      {hasOptions && <MenuArrow />}
    </ZVInkWell>
  )
})

/**
 * The rows are known by position only, so all three lists must come from the same options in the
 * same order. With enable true, false, true the disabled set is {1}, and a tap on row 2 selects
 * options[2]. If no option is the selected one, the index is -1 and no row is marked.
 */
const ClassPicker = observer(function ClassPicker({ state }: Props) {
  const { options, selectedOption } = state
  return (
    <div className="ai-class-picker">
      <QorTextRows
        dataSource={options.map(optionName)}
        selectedIndex={options.findIndex((one) => one === selectedOption)}
        disabledIndexes={new Set(options.flatMap(({ enable }, at) => (enable ? [] : [at])))}
        onSelected={(at) => state.selectClass(options[at])}
      />
    </div>
  )
})

const Progress = observer(function Progress({ state }: Props) {
  // Asked first, since rows may still be absent during loading and would otherwise show as an
  // empty result.
  if (state.isLoading) return <QorLoadView />
  const rows = state.detail?.rows ?? []
  if (rows.length === 0) return <QorEmptyView />
  // Compositions are shown without the progress column; every other type gets the full table.
  const shown = isAiComposition(state.selectedQuestionType) ? compositionColumns : columns
  return <QorTableList columns={shown} rows={rows} look="light" />
})
