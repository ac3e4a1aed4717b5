/*
 * Shows the recommended questions of an exam in two tables, one by class and one by subject for
 * the whole grade. Choosing a tab builds a new state for its scope, which loads its rows on
 * opening. In the class tab a sheet switches the subject; its index goes to the state, which loads
 * the rows of the paper at that place.
 */
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { TimeUtils } from '../../common/format/time_utils'
import { MenuArrow } from '../../common/icons/arrows'
import { QorLoaded } from '../../common/load/qor_loaded'
import { QorSafeStack } from '../../common/page/qor_safe_stack'
import { CommonTextPickerSheet } from '../../common/pickers/common_text_picker_sheet'
import type { QorColumn } from '../../common/table/qor_table'
import { QorTableList } from '../../common/table/qor_table_list'
import { type QorTab, QorTabBar } from '../../common/tabs/qor_tab_bar'
import { QorTabViews } from '../../common/tabs/qor_tab_views'
import { ZVInkWell } from '../../kit/buttons/zv_ink_well'
import { useScreenState } from '../../kit/life/use_screen_state'
import type { PageProps } from '../../kit/navigation/qor_routes'
import { ZVSheet } from '../../kit/sheets/zv_sheet'
import {
  type RecommendScope,
  type RecommendSummary,
  RecommendTabState,
} from './recommend_tab_state'
import './recommend_gather_page.css'

type Props = PageProps<'/RecommendGatherPage'>

const tabs: QorTab<RecommendScope>[] = [
  { value: 'class', label: '班级推题' },
  { value: 'school', label: '年级推题' },
]

/** How many questions were recommended, and when. A tab begins anew each time it is chosen. */
export function RecommendGatherPage({ args }: Props) {
  const [selected, setSelected] = useState<RecommendScope>('class')
  // The tab bar and the views get the same tabs, selection and setter, so they cannot disagree on
  // the tab.
  const choice = { tabs, selected, onSelect: setSelected }
  return (
    <QorSafeStack title="推题汇总">
      <div className="recommend-gather">
        <QorTabBar {...choice} />
        <QorTabViews {...choice} discards>
          {(scope) => <RecommendTab scope={scope} args={args} />}
        </QorTabViews>
      </div>
    </QorSafeStack>
  )
}

/**
 * The scope is read once, when the state is created. That fits because the views build each tab
 * for one scope.
 */
const RecommendTab = observer(function RecommendTab(props: Props & { scope: RecommendScope }) {
  const { scope, args } = props
  const state = useScreenState(() => new RecommendTabState(scope, args))
  // Keeps the order of the papers, since the picker's index is used as the place of a paper.
  // Filtering or sorting this list alone would load the wrong one.
  const subjects = args.summary_exam_papers.map(({ courseName }) => courseName)
  const chooseSubject = () =>
    ZVSheet.sheet(() => (
      <CommonTextPickerSheet
        title="选择科目"
        dataSource={subjects}
        selectedIndex={state.paperIndex}
        onSelected={(index) => state.selectPaper(index)}
      />
    ))
  // The school tab has no subject to choose and stays with the first paper. Without papers the
  // button is left out as well, as it would have no name to show. Until rows arrive the table is
  // empty, and `QorLoaded` below it draws nothing while loading.
  return (
    <div className="recommend-gather">
      {scope === 'class' && subjects.length > 0 && (
        <ZVInkWell callBack={chooseSubject} className="recommend-gather__subject">
          {subjects[state.paperIndex]}
          <MenuArrow />
        </ZVInkWell>
      )}
      <QorTableList
        head={state.head}
        columns={columnsOf(scope)}
        rows={state.rows.value ?? []}
        isNarrow
      >
        <QorLoaded load={state.rows} loading={null} />
      </QorTableList>
    </div>
  )
})

/**
 * Both scopes share one row type, so just the heading of the people column differs.
 */
function columnsOf(scope: RecommendScope): QorColumn<RecommendSummary>[] {
  return [
    { title: '班级', flex: 2, cell: ({ name }) => name },
    {
      title: scope === 'class' ? '任课老师' : '推题人',
      flex: 3,
      // Two names are joined with "、". An empty list joins to an empty string, which falls back to
      // the "not set" text.
      cell: ({ people }) => people.join('、') || <em>未设置</em>,
    },
    { title: '推题总量', flex: 2, cell: ({ recommendCount }) => recommendCount },
    { title: '更新推题时间', flex: 3, cell: ({ recommendTime }) => timeCell(recommendTime) },
  ]
}

/**
 * A row without a time shows "-". The test is for undefined, so a time of 0 would still be
 * formatted as a date.
 */
function timeCell(time: number | undefined) {
  if (time === undefined) return '-'
  return (
    <span>
      {TimeUtils.formatDateTimeStamp(time, 'yyyy-MM-dd')}
      <small>{TimeUtils.formatDateTimeStamp(time, 'HH:mm')}</small>
    </span>
  )
}
