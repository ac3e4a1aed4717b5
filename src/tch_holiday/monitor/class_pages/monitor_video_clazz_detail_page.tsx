/*
 * Lists how often and how long each student of a class watched a homework's video, and opens a
 * sheet with the single sittings of one student. The columns hold the state in their closures,
 * because the detail button asks it for the sittings. The state gives undefined when that request
 * failed or was overtaken, and then no sheet opens.
 */
import { useState } from 'react'
import { TimeUtils } from '../../../common/format/time_utils'
import type { QorColumn } from '../../../common/table/qor_table'
import { TwoLines } from '../../../common/table/two_lines'
import { ZVInkWell } from '../../../kit/buttons/zv_ink_well'
import { useScreenState } from '../../../kit/life/use_screen_state'
import type { PageProps } from '../../../kit/navigation/qor_routes'
import { ZVSheet } from '../../../kit/sheets/zv_sheet'
import type {
  VideoMonitorDetailModel as Student,
  VideoMonitorStudentPlayDetailModel,
} from '../../models/monitor_student_models'
import { MonitorTableSheet } from '../views/monitor_table_sheet'
import { ClassPageFrame } from './class_page_frame'
import { MonitorVideoClazzDetailState } from './monitor_video_clazz_detail_state'
import '../views/homework_monitor.css'

export function MonitorVideoClazzDetailPage({ args }: PageProps<'/MonitorVideoClazzDetailPage'>) {
  const state = useScreenState(() => new MonitorVideoClazzDetailState(args))
  // The initialiser runs on mounting only, so later renders reuse the same columns, bound to the
  // state of the first render.
  const [columns] = useState(() => studentColumns(state))
  return <ClassPageFrame args={args} state={state} columns={columns} />
}

/** `figure` stands for the count and the time of who has not watched. */
const statuses: Record<string, { text: string; figure?: string }> = {
  PLAYED: { text: '（已观看）' },
  UNPLAYED: { text: '（未观看）', figure: '0' },
  UNSIGNUP: { text: '（未参与）', figure: '-' },
}

/**
 * An unknown status gives an empty figure, which still hides the row's numbers, as ?? passes over
 * null and undefined only. PLAYED has no figure at all, so its playTimes of 3 reads 3.
 */
const statusOf = ({ status }: Student) => statuses[status] ?? { text: '', figure: '' }

function studentColumns(state: MonitorVideoClazzDetailState): QorColumn<Student>[] {
  const showSittings = async ({ stuUid, stuUname }: Student) => {
    const sittings = await state.sittingsOf(stuUid)
    // An empty list gets past this and opens a table without rows.
    if (!sittings) return
    // The index counts from 0, so the first sitting gets place 1.
    const rows = sittings.map((one, at) => ({ ...one, place: at + 1 }))
    ZVSheet.sheet(() => (
      <MonitorTableSheet title={`${stuUname}的观看记录`} rows={rows} columns={sittingColumns} />
    ))
  }
  // UNPLAYED shows the word without a callback, as there are no sittings to ask for. UNSIGNUP
  // never comes here: its cell is a dash.
  const detailButton = (row: Student) => (
    <ZVInkWell
      className="homework-monitor__link"
      callBack={row.status === 'PLAYED' ? () => void showSittings(row) : undefined}
    >
      详情
    </ZVInkWell>
  )
  return [
    { title: '姓名', cell: (row) => <TwoLines first={row.stuUname} second={statusOf(row).text} /> },
    { title: '观看次数', cell: (row) => statusOf(row).figure ?? row.playTimes },
    { title: '观看时长', cell: (row) => statusOf(row).figure ?? row.playDuration },
    { title: '操作', cell: (row) => (row.status === 'UNSIGNUP' ? '-' : detailButton(row)) },
  ]
}

const sittingColumns: QorColumn<VideoMonitorStudentPlayDetailModel & { place: number }>[] = [
  { title: '序号', flex: 7, cell: ({ place }) => place },
  {
    title: '观看时间',
    flex: 8,
    cell: ({ createDatetime }) => TimeUtils.formatDateTimeStamp(createDatetime, 'MM.dd HH:mm'),
  },
  { title: '观看时长', flex: 8, cell: ({ playDuration }) => playDuration },
  {
    title: '操作系统/浏览器',
    flex: 10,
    // With "Windows 10" and "Chrome" the cell reads Chrome, with "Android 12" it reads Android 12.
    cell: ({ os, browser }) => (os.startsWith('Windows') ? browser : os),
  },
]
