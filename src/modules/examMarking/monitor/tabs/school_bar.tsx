/*
 * Draws the school chooser above the teacher rows. The selected place comes from the query of the
 * state's load, and a choice starts that load again, so the bar keeps no selection of its own.
 */
import { observer } from 'mobx-react-lite'
import { schoolNames } from '../models/monitor_figures'
import type { MonitorSchool } from '../models/monitor_records'
import { OnlineCounts, WheelBar } from '../views/monitor_parts'
import type { TeacherProgressTabState } from './teacher_progress_tab_state'

/** Whose teachers are listed, and how many of them are online. */
export const SchoolBar = observer(function SchoolBar(props: {
  state: TeacherProgressTabState
  schools: readonly MonitorSchool[]
}) {
  // Place 0 of the wheel reads `schools[-1]`, which is undefined and loads all schools; place 2
  // reads `schools[1]`.
  const { state, schools } = props
  return (
    <WheelBar
      title="选择学校"
      names={schoolNames(schools)}
      index={state.schoolIndex(schools)}
      onSelected={(index) => state.chooseSchool(schools[index - 1])}
    >
      <OnlineCounts people={state.rows.value} />
    </WheelBar>
  )
})
