/*
 * Draws a list of students that folds under its head, each with a button to mark or mark again.
 * The fold is the caller's: `isExpanded` comes in, and a tap on the head only calls `onToggle`.
 */
import { observer } from 'mobx-react-lite'
import type { ReactNode } from 'react'
import { FoldArrow } from '../../common/icons/arrows'
import { QorPortrait } from '../../common/people/qor_portrait'
import type { QorId } from '../../json/qor_json'
import { ZVInkWell } from '../../kit/buttons/zv_ink_well'
import './overview_students.css'

interface OverviewStudent {
  /**
   * It is the React key, so it must differ between the students of one list.
   */
  stuId: QorId
  stuName: string
  marked: boolean
}

interface OverviewStudentsProps<S> {
  title: ReactNode
  students: readonly S[]
  /** In place of no students. Absent: the list then counts as folded. */
  empty?: ReactNode
  isExpanded: boolean
  onToggle: () => void
  /** Of a student who is marked. */
  badgeOf: (student: S) => string
  /**
   * Called for marked and unmarked students alike, so it must cope with marking someone again.
   */
  onMark: (student: S) => void
}

/** Some students, under a head that folds them away. */
export const OverviewStudents = observer(function OverviewStudents<S extends OverviewStudent>(
  props: OverviewStudentsProps<S>,
) {
  const { title, students, empty, isExpanded, onToggle, badgeOf, onMark } = props
  // Built even while the list is folded, so `badgeOf` is called for marked students then too.
  const grid = (
    <ul className="overview-students__grid">
      {students.map((student) => (
        <li key={String(student.stuId)}>
          <ZVInkWell callBack={() => onMark(student)} className="overview-students__student">
            <QorPortrait name={student.stuName} size={34} />
            <span className="overview-students__name">{student.stuName}</span>
            {student.marked && <span className="overview-students__score">{badgeOf(student)}</span>}
            <span className="overview-students__action">{student.marked ? '重批' : '批改'}</span>
          </ZVInkWell>
        </li>
      ))}
    </ul>
  )
  // False while folded. Expanded without students it is `empty`, and if that is absent, the arrow
  // stays closed too, because it follows what is shown and not `isExpanded`.
  const shown = isExpanded && (students.length > 0 ? grid : empty)
  return (
    <section className="overview-students">
      <ZVInkWell callBack={onToggle} clickGap={0} className="overview-students__head">
        <span>{title}</span>
        <FoldArrow isOpen={Boolean(shown)} isLarge />
      </ZVInkWell>
      {shown}
    </section>
  )
})
