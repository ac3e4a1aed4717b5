import type { QorId } from '../../json/qor_json'
import { ZVToast } from '../../kit/feedback/zv_toast'
import { ClassCard } from '../../global/task_tab/class_card'
import { TaskEntry } from '../../global/task_tab/task_entry'
import { type ClassProgressModel, progressTexts, statusName } from './models/class_progress_model'
import { ExamMarkingRouter } from './utils/exam_marking_router'

interface ClassListCellProps {
  examPaperId: QorId
  classProgress: ClassProgressModel
  /** One that the user teaches. */
  isOwnClass: boolean
}

/** A class in the list of an exam paper's classes. */
export function ClassListCell({ examPaperId, classProgress, isOwnClass }: ClassListCellProps) {
  const { classId, showMark, showException, exceptionEnabled } = classProgress
  const part = { examPaperId, classId }
  const count = classProgress.myUnDealMarkExceptionCount
  const { uploadStudentCount, missStudentCount, totalStudentCount } = classProgress
  const progress = progressTexts(classProgress, isOwnClass)
  return (
    <ClassCard
      name={classProgress.className}
      status={statusName(classProgress)}
      students={`已上传/缺考/全部：${uploadStudentCount}/${missStudentCount}/${totalStudentCount}`}
      progress={
        <>
          班级进度：
          {progress.hasStarted ? <em>{progress.all}</em> : progress.all}
          {progress.own && ` ${progress.own}`}
        </>
      }
      note={uploadStudentCount === 0 ? '请上传答题卡' : undefined}
      operations={operationsOf(classProgress)}
      onOperate={() => ZVToast.show('暂未开放')}
    >
      {showMark && (
        <TaskEntry
          icon="ic_mission_appeal"
          text="批阅"
          callBack={() => void ExamMarkingRouter.openMarking(part)}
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

/** What the leader of the exam may do with the class. */
function operationsOf(classProgress: ClassProgressModel) {
  const { finishEnabled, reOpenEnabled } = classProgress
  return [
    { name: '回退至未开启', isShown: classProgress.showReset },
    { name: '结束考试', isShown: classProgress.showFinish, isEnabled: finishEnabled },
    { name: '回退未结束', isShown: classProgress.showReOpen, isEnabled: reOpenEnabled },
    { name: '公布成绩', isShown: classProgress.showPublish },
    { name: '取消公布', isShown: classProgress.showUnPublish },
    { name: '开启网阅', isShown: classProgress.showOpen },
  ]
}
