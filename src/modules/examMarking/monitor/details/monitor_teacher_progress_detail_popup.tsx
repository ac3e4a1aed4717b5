/*
 * Shows one teacher's questions in a sheet, with a wheel to narrow them to one class. Two loads
 * run side by side: one reads the teacher's classes for the wheel, the other the question rows.
 * The rows load takes a class id as its query, so that query is also the record of what is chosen,
 * and no separate selection is kept.
 */
import { observer } from 'mobx-react-lite'
import { QorLoad } from '../../../../common/load/qor_load'
import { QorLoadedTable } from '../../../../common/table/qor_loaded_table'
import type { QorColumn } from '../../../../common/table/qor_table'
import type { QorId } from '../../../../json/qor_json'
import { kind } from '../../../../json/qor_model'
import { useScreenState } from '../../../../kit/life/use_screen_state'
import { ZVCommonSheet } from '../../../../kit/sheets/zv_common_sheet'
import { ask } from '../../../../net/ask'
import { QorExamcenterNet as Net } from '../../../../net/qor_examcenter_net'
import { progressText } from '../models/monitor_figures'
import { ClazzInfoModel, type MarkingProgressByQuestionModel } from '../models/monitor_records'
import { askQuestions } from '../monitor_requests'
import { WheelBar } from '../views/monitor_parts'
import { questionRow } from './detail_row'
import { useLoad } from './use_load'
import '../views/monitor_column.css'

/**
 * The rows stay raw records and questionRow is applied inside the cells, so total and marked
 * follow the same rules as on the detail page.
 */
const columns: QorColumn<MarkingProgressByQuestionModel>[] = [
  { title: '题号', cell: (row) => row.seqName },
  { title: '总量', cell: (row) => questionRow(row).total },
  { title: '已阅', cell: (row) => questionRow(row).markedCount ?? '-' },
  {
    title: '进度',
    // Goes by questionTotalCount alone: with no answers it reads "-", even where the counts beside
    // it are shown.
    cell: ({ questionTotalCount, markingedCount, missionCount }) =>
      questionTotalCount > 0 ? progressText({ marked: markingedCount, total: missionCount }) : '-',
  },
]

/** One teacher's questions, in all the teacher's classes or in one. */
export const MonitorTeacherProgressDetailPopup = observer(
  function MonitorTeacherProgressDetailPopup(props: {
    examPaperId: QorId
    teacherId: QorId
    teacherName: string
  }) {
    const { examPaperId, teacherId } = props
    // Depends on nothing from the rows load, so the questions can appear before the classes do.
    const own = useLoad((signal) => {
      const sender = Net.get_examcenter_teacher_marking_get_teacher_marking_class(
        examPaperId,
        teacherId,
      )
      return ask(sender, kind.list(ClazzInfoModel), signal)
    })
    const { rows } = useScreenState(() => {
      const load = new QorLoad((classId: QorId | undefined, signal) =>
        askQuestions({ examPaperId, teacherId, classId }, signal),
      )
      // undefined is the query for all classes, and it is what the sheet opens with.
      return { rows: load, open: (signal) => void load.endWith(signal).start(undefined) }
    })
    // Until the classes are there, the wheel has just the entry for all of them. That entry shifts
    // the rest by one, so index 2 is the second class.
    const classes = [{ id: undefined, name: '全部班级' }, ...(own.value ?? [])]
    // An undefined query matches the first entry, so the wheel stands on all classes from the
    // start. Selecting goes the other way, from index to id, and both must use this same list.
    return (
      <ZVCommonSheet title={`详细（${props.teacherName}）`} height={400}>
        <div className="monitor-column">
          <WheelBar
            title="选择班级"
            names={classes.map(({ name }) => name)}
            index={classes.findIndex(({ id }) => id === rows.query)}
            onSelected={(index) => void rows.start(classes[index]?.id)}
          />
          <QorLoadedTable load={rows} columns={columns} />
        </div>
      </ZVCommonSheet>
    )
  },
)
