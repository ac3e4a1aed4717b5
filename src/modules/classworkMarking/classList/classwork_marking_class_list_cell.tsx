/*
 * Turns the progress of one class into a card with its counts, its operations and up to two
 * entries. The card changes nothing itself: a tapped operation or the marking entry goes to the
 * page state together with this progress.
 */
import { ClassCard } from '../../../global/task_tab/class_card'
import { TaskEntry } from '../../../global/task_tab/task_entry'
import type { ClassProgressModel } from '../../examMarking/models/class_progress_model'
import { isFinished, operationsOf } from './class_operations'
import {
  canMark,
  type ClassworkMarkingClassListPageState,
} from './classwork_marking_class_list_page_state'

interface ClassworkMarkingClassListCellProps {
  progress: ClassProgressModel
  page: ClassworkMarkingClassListPageState
}

/** A class or group in the list of those that were given a classwork. */
export function ClassworkMarkingClassListCell(props: ClassworkMarkingClassListCellProps) {
  const { progress, page } = props
  const { uploadStudentCount, unUploadStudentCount, totalStudentCount } = progress
  // Used for a finished class only. Any other reads 未结束, even with publishedToStu set.
  const finishedName = progress.publishedToStu ? '已公布' : '已结束'
  // The two entries don't depend on each other: canMark decides on the marking one, showException
  // on the one with the count, so a card can have both, one or neither.
  return (
    <ClassCard
      name={progress.className}
      status={isFinished(progress) ? finishedName : '未结束'}
      students={`已交/未交/全部：${uploadStudentCount}/${unUploadStudentCount}/${totalStudentCount}`}
      progress={
        <>
          已批/未批：{progress.markedTaskCount}/<em>{progress.unMarkedTaskCount}</em>
        </>
      }
      note={uploadStudentCount === 0 ? '暂无学生提交作业' : undefined}
      operations={operationsOf(progress)}
      onOperate={(operation) => void page.operateOn(progress, operation)}
    >
      {canMark(progress) && (
        <TaskEntry
          icon="ic_mission_appeal"
          text="作业批改"
          callBack={() => void page.openOverview(progress)}
        />
      )}
      {progress.showException && (
        <TaskEntry
          icon="ic_mission_exception"
          text="问题卷处理"
          count={progress.myUnDealMarkExceptionCount}
          // it only tells how many wait: classwork has no screen for them
          callBack={undefined}
        />
      )}
    </ClassCard>
  )
}
