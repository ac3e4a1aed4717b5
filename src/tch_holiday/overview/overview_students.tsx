/*
 * Shows one foldable group of students, either those waiting or those marked. The list comes from
 * the shared `MarkingOverviewState`, so a student changes groups when that state does, while the
 * parent owns the folding through `isExpanded` and `onToggle`. A tap on a student's button goes to
 * `markStudent` of the same state.
 */
import { observer } from 'mobx-react-lite'
import { ZVInkWell } from '../../kit/buttons/zv_ink_well'
import type { StuInfoModel } from '../models/homework_detail_model'
import type { MarkingOverviewState } from './marking_overview_state'
import { scoreBadgeText } from './overview_figures'
import './overview_students.css'

interface OverviewStudentsProps {
  group: 'waiting' | 'marked'
  state: MarkingOverviewState
  isExpanded: boolean
  onToggle: () => void
}

/** The students who wait to be marked, or those who are, under a head that folds them away. */
export const OverviewStudents = observer(function OverviewStudents(props: OverviewStudentsProps) {
  const { group, state, isExpanded, onToggle } = props
  const students = group === 'waiting' ? state.waitingStudents : state.markedStudents
  // An empty group stays shut even when `isExpanded` is true, so the arrow points down and no
  // empty list is drawn. Its head remains and shows the count 0.
  const isShown = isExpanded && students.length > 0
  return (
    <section className={`overview-students overview-students--${group}`}>
      <ZVInkWell callBack={onToggle} clickGap={0} className="overview-students__head">
        <span>
          {group === 'waiting' ? '待批改' : '已批改'} <em>{students.length}</em> 人
        </span>
        <img
          src={`images/shchedule_item_arrow_${isShown ? 'up' : 'down'}.svg`}
          alt=""
          width={11}
          height={6}
        />
      </ZVInkWell>
      {isShown && (
        <ul className="overview-students__grid">
          {students.map((student) => (
            <Student key={String(student.stuId)} student={student} state={state} />
          ))}
        </ul>
      )}
    </section>
  )
})

/**
 * `marked` decides both things that differ between the groups: whether the score badge is there,
 * and whether the button offers marking again (重批) or for the first time (批改).
 */
function Student({ student, state }: { student: StuInfoModel; state: MarkingOverviewState }) {
  return (
    <li className="overview-students__student">
      <img src="images/video_chart_stuIcon.svg" alt="" width={34} height={34} />
      <span className="overview-students__name">{student.stuName}</span>
      {student.marked && (
        <span className="overview-students__score">{scoreBadgeText(student, state.isOnline)}</span>
      )}
      <ZVInkWell callBack={() => state.markStudent(student)} className="overview-students__btn">
        {student.marked ? '重批' : '批改'}
      </ZVInkWell>
    </li>
  )
}
