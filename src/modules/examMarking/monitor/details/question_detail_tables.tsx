/*
 * Draws the people of a question as up to three tables: markers, arbitrators and problem-paper
 * handlers. Markers have a row each, whereas a team is a single row with its people stacked inside
 * the cells. Both kinds end in the columns of figureColumns, which joins marked and total into one
 * where room is short.
 */
import type { ReactNode } from 'react'
import { type QorColumn, QorTable } from '../../../../common/table/qor_table'
import { OnlineName } from '../views/monitor_parts'
import type { Marker, Person, QuestionDetail, Team } from './question_detail'
import './question_detail_tables.css'

/** The markers, arbitrators and problem-paper handlers of a question. Narrow, two figures share a column. */
export function QuestionDetailTables(props: { detail: QuestionDetail; isNarrow?: boolean }) {
  const { detail, isNarrow = false } = props
  return (
    <div className="question-detail-tables">
      {detail.markers.length > 0 && (
        <QorTable look="light" columns={markerColumns(isNarrow)} rows={detail.markers} />
      )}
      <TeamTable title="仲裁人" team={detail.arbitrators} isNarrow={isNarrow} />
      <TeamTable title="问题卷处理人" team={detail.handlers} isNarrow={isNarrow} />
    </div>
  )
}

function TeamTable({ title, team, isNarrow }: { title: string; team: Team; isNarrow: boolean }) {
  // A team without people has no table, even if its counts are not zero. Within a class this is
  // what hides the arbitrators.
  if (team.people.length === 0) return null
  // The counts belong to the team as a whole, so the team is the one row and they appear once.
  return <QorTable look="light" columns={teamColumns(title, isNarrow)} rows={[team]} />
}

function markerColumns(isNarrow: boolean): QorColumn<Marker>[] {
  return [
    { title: '阅卷老师', cell: nameOf },
    { title: '学校', cell: (row) => row.school },
    ...figureColumns<Marker>('初始分配', (row) => row.assigned, isNarrow),
  ]
}

function teamColumns(title: string, isNarrow: boolean): QorColumn<Team>[] {
  return [
    { title, cell: (team) => linesOf(team, nameOf) },
    { title: '学校', cell: (team) => linesOf(team, ({ school }) => school) },
    ...figureColumns<Team>('总量', (team) => team.total, isNarrow),
  ]
}

/**
 * Markers and teams name their total differently, so the caller passes a function to read it. Both
 * have marked.
 */
function figureColumns<Row extends Marker | Team>(
  title: string,
  total: (row: Row) => number | undefined,
  isNarrow: boolean,
): QorColumn<Row>[] {
  if (isNarrow) {
    // 12 marked of 40 reads "12/40". A teacher whose papers were all marked by the system has
    // neither figure and reads "-/-".
    return [{ title: `已阅/${title}`, cell: (row) => `${row.marked ?? '-'}/${total(row) ?? '-'}` }]
  }
  return [
    { title: '已阅', cell: (row) => row.marked ?? '-' },
    { title, cell: (row) => total(row) ?? '-' },
  ]
}

function nameOf({ name, isOnline }: Person): ReactNode {
  return <OnlineName isOnline={isOnline}>{name}</OnlineName>
}

function linesOf({ people }: Team, line: (person: Person) => ReactNode): ReactNode {
  return (
    <div className="question-detail-tables__lines">
      {people.map((person, index) => (
        <div key={index}>{line(person)}</div>
      ))}
    </div>
  )
}
