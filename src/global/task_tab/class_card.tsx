import { type ComponentProps, Fragment, type ReactNode } from 'react'
import { QorRefreshList } from '../../common/list/qor_refresh_list'
import { QorLoaded } from '../../common/load/qor_loaded'
import type { QorId } from '../../json/qor_json'
import { ZVSmallBtn } from '../../kit/buttons/zv_small_btn'
import { ZVToast } from '../../kit/feedback/zv_toast'
import { OwnPicture } from '../../kit/frame/own_picture'
import { TaskEntries } from './task_entry'
import './class_card.css'

interface ClassCardsProps<Row> {
  /** Of the task. */
  title: string
  warning?: string | undefined
  above?: ReactNode
  load: ComponentProps<typeof QorLoaded<Row[]>>['load']
  children: (row: Row) => ReactNode
}

/** The body of the screen that lists the classes of an exam paper or a classwork. */
export function ClassCards<Row extends { classId: QorId }>(props: ClassCardsProps<Row>) {
  const { title, warning, above, load, children } = props
  return (
    <div className="class-cards">
      <div>
        {above}
        <div className="class-cards__task">
          <OwnPicture src="images/ic_test_paper.svg" alt="" width={14} height={16} />
          <span>{title}</span>
          {warning && <em>{warning}</em>}
        </div>
      </div>
      <QorRefreshList>
        <QorLoaded load={load} loading={null}>
          {(rows) => (
            <div className="class-cards__grid">
              {rows.map((row) => (
                <Fragment key={String(row.classId)}>{children(row)}</Fragment>
              ))}
            </div>
          )}
        </QorLoaded>
      </QorRefreshList>
    </div>
  )
}

interface ClassOperationsProps<Name> {
  /** `disabledTip`: the toast for a tap on a button that does not respond. */
  operations: readonly { name: Name; isShown: boolean; isEnabled?: boolean; disabledTip?: string }[]
  onOperate: (name: Name) => void
}

interface ClassCardProps<Name> extends ClassOperationsProps<Name> {
  name: string
  status: string
  students: string
  progress: ReactNode
  /** In place of the operations. */
  note: string | undefined
  /** Its `TaskEntry`s. */
  children?: ReactNode
}

/** One class: how far it is, the ways into its marking, and what can be done with it. */
export function ClassCard<Name extends string>(props: ClassCardProps<Name>) {
  const { name, status, students, progress, note, children, ...offered } = props
  const icon = status === '未结束' ? 'ic_unfinished' : 'ic_finished'
  return (
    <ClassCardFrame
      name={name}
      status={
        <>
          <OwnPicture src={`images/${icon}.svg`} alt="" width={12} height={12} />
          {status}
        </>
      }
      facts={
        <div>
          <span>{students}</span>
          <span>{progress}</span>
        </div>
      }
    >
      <TaskEntries>{children}</TaskEntries>
      <div className="class-card__foot">{note ?? <ClassOperations {...offered} />}</div>
    </ClassCardFrame>
  )
}

interface ClassCardFrameProps {
  name: string
  /** At the right end of the first line. */
  status: ReactNode
  /** The lines below it. */
  facts?: ReactNode
  children: ReactNode
}

/** A class's card for other contents. */
export function ClassCardFrame({ name, status, facts, children }: ClassCardFrameProps) {
  return (
    <section className="class-card" aria-label={name}>
      <div className="class-card__facts">
        <div>
          <OwnPicture src="images/icon_clazz_tag.svg" alt="" width={14} height={16} />
          <h2>{name}</h2>
          <span className="class-card__status">{status}</span>
        </div>
        {facts}
      </div>
      {children}
    </section>
  )
}

interface ClassBatchProps<Name> extends ClassOperationsProps<Name> {
  summary: ReactNode
  isLabelled?: boolean
}

/** Above the cards: how far all classes are, and what can be done with all of them. */
export function ClassBatch<Name extends string>(props: ClassBatchProps<Name>) {
  const { summary, isLabelled = true, ...offered } = props
  return (
    <div role="group" aria-label="批量操作" className="class-batch">
      <div className="class-batch__head">
        {isLabelled && <h2>批量操作</h2>}
        <span>{summary}</span>
      </div>
      <ClassOperations {...offered} />
    </div>
  )
}

/** Buttons that finish, reopen or publish. */
export function ClassOperations<Name extends string>(props: ClassOperationsProps<Name>) {
  const shown = props.operations.filter(({ isShown }) => isShown)
  if (shown.length === 0) return null
  return (
    <div className="class-operations">
      {shown.map(({ name, isEnabled = true, disabledTip }) => (
        <ZVSmallBtn
          key={name}
          className="class-operations__face"
          callBack={isEnabled ? () => props.onOperate(name) : undefined}
          nullCallBack={disabledTip ? () => ZVToast.show(disabledTip) : undefined}
        >
          {name}
        </ZVSmallBtn>
      ))}
    </div>
  )
}
