/*
 * Turns one class's progress into the texts and buttons of a card. A pressed button is passed up
 * as the operation's name, and the parent carries it out.
 */
import { ClassCard } from '../../../global/task_tab/class_card'
import {
  type ClassProgressModel,
  classProgressText,
  statusName,
  uploadText,
} from '../models/class_progress_model'
import { type ExamOperation, rowButtons } from './exam_operations'

interface ClassProgressListCellProps {
  classProgress: ClassProgressModel
  scanMarking: boolean
  onMenuItemClick: (operation: ExamOperation) => void
}

/** A class on the page that finishes and publishes. */
export function ClassProgressListCell(props: ClassProgressListCellProps) {
  const { classProgress, scanMarking, onMenuItemClick } = props
  const { className, uploadStudentCount } = classProgress
  const status = statusName(classProgress)
  const progress = (
    <>
      批阅进度：
      <em>{classProgressText(classProgress)}</em>
    </>
  )
  // Progress needs online marking and the status 未结束; the note needs the absence of online marking
  // and zero uploads. The two therefore never appear together.
  return (
    <ClassCard
      name={className}
      status={status}
      students={uploadText(classProgress)}
      progress={scanMarking && status === '未结束' && progress}
      note={!scanMarking && uploadStudentCount === 0 ? '未上传答题卡' : undefined}
      operations={rowButtons(classProgress)}
      onOperate={onMenuItemClick}
    />
  )
}
