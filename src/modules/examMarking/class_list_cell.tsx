/*
 * Draws the card of one class in an exam paper's list, with its progress, its task entries and its
 * operation buttons. What appears follows from the flags of the class's progress model, and taps
 * go to the shared operations object or to the router; the cell keeps no state.
 */
import type { QorId } from '../../json/qor_json'
import { ClassCard } from '../../global/task_tab/class_card'
import { TaskEntry } from '../../global/task_tab/task_entry'
import {
  type ClassProgressModel,
  classProgressText,
  hasStarted,
  ownProgressText,
  statusName,
  uploadText,
} from './models/class_progress_model'
import type { ClassListOperations } from './publish/class_list_operations'
import { rowButtons } from './publish/exam_operations'
import { ExamMarkingRouter } from './utils/exam_marking_router'

interface ClassListCellProps {
  examPaperId: QorId
  /**
   * The source of nearly everything shown; the flags in it decide which entries and buttons
   * appear.
   */
  classProgress: ClassProgressModel
  /** One that the user teaches. */
  isOwnClass: boolean
  operations: ClassListOperations
  /** The exam has ended since the list was loaded. */
  onOutdated: () => void
}

/** A class in the list of an exam paper's classes. */
export function ClassListCell(props: ClassListCellProps) {
  const { examPaperId, classProgress, isOwnClass, operations, onOutdated } = props
  const { classId, showMark, showException, exceptionEnabled } = classProgress
  const part = { examPaperId, classId }
  // Used twice, as the number on the exceptions entry and as an argument for the page it opens. If
  // exceptions are shown but not enabled, the entry stays visible without a tap handler.
  const count = classProgress.myUnDealMarkExceptionCount
  return (
    <ClassCard
      name={classProgress.className}
      status={statusName(classProgress)}
      students={uploadText(classProgress)}
      progress={<Progress classProgress={classProgress} isOwnClass={isOwnClass} />}
      note={classProgress.uploadStudentCount === 0 ? '请上传答题卡' : undefined}
      operations={operationsOf(classProgress)}
      onOperate={(name) => void operations.operateOn(classProgress, name)}
    >
      {showMark && (
        <TaskEntry
          icon="ic_mission_appeal"
          text="批阅"
          callBack={() => void ExamMarkingRouter.openMarking(part, onOutdated)}
        />
      )}
      {showException && (
        <TaskEntry
          icon="ic_mission_exception"
          text="问题卷处理"
          count={count}
          callBack={
            exceptionEnabled
              ? () => ExamMarkingRouter.openDecisions(part, 'exception', count)
              : undefined
          }
        />
      )}
    </ClassCard>
  )
}

function Progress(props: Pick<ClassListCellProps, 'classProgress' | 'isOwnClass'>) {
  const { classProgress, isOwnClass } = props
  const text = classProgressText(classProgress)
  // Once marking has started the class's figure is emphasised, in brackets for a class that isn't
  // the user's own. The user's personal progress follows only for an own class.
  return (
    <>
      班级进度：
      {hasStarted(classProgress) ? <em>{isOwnClass ? text : `(${text})`}</em> : text}
      {isOwnClass && ` (个人${ownProgressText(classProgress)})`}
    </>
  )
}

/** What the leader of the exam may do with the class. */
function operationsOf(classProgress: ClassProgressModel) {
  // The array order puts the reset before the shared row buttons and the opening last. `as const`
  // keeps the names as literal types, so the name passed on to `operateOn` isn't just any string.
  return [
    { name: '回退至未开启', isShown: classProgress.showReset },
    ...rowButtons(classProgress),
    { name: '开启网阅', isShown: classProgress.showOpen },
  ] as const
}
