import type { QorId } from '../../json/qor_json'
import { ZVSingleBtn } from '../../kit/buttons/zv_single_btn'
import { ZVToast } from '../../kit/feedback/zv_toast'
import { TaskEntries, TaskEntry } from '../../global/task_tab/task_entry'
import { type ClassProgressModel, progressTexts, statusName } from './models/class_progress_model'
import { ExamMarkingRouter } from './utils/exam_marking_router'
import './class_list_cell.css'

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
  return (
    <section className="class-list-cell">
      <Facts classProgress={classProgress} isOwnClass={isOwnClass} />
      <TaskEntries>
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
      </TaskEntries>
      <Operations classProgress={classProgress} />
    </section>
  )
}

function Facts({ classProgress, isOwnClass }: Omit<ClassListCellProps, 'examPaperId'>) {
  const { className, uploadStudentCount, missStudentCount, totalStudentCount } = classProgress
  const status = statusName(classProgress)
  const progress = progressTexts(classProgress, isOwnClass)
  return (
    <div className="class-list-cell__facts">
      <img src="images/icon_clazz_tag.svg" alt="" width={14} height={16} />
      <h2 className="class-list-cell__name">{className}</h2>
      <span className="class-list-cell__status">
        <img
          src={`images/${status === '未结束' ? 'ic_unfinished' : 'ic_finished'}.svg`}
          alt=""
          width={12}
          height={12}
        />
        {status}
      </span>
      <span className="class-list-cell__students">
        已上传/缺考/全部：{uploadStudentCount}/{missStudentCount}/{totalStudentCount}
      </span>
      <span className="class-list-cell__progress">
        班级进度：
        {progress.hasStarted ? <em>{progress.all}</em> : progress.all}
        {progress.own && ` ${progress.own}`}
      </span>
    </div>
  )
}

/** What the leader of the exam may do with the class. */
function Operations({ classProgress }: { classProgress: ClassProgressModel }) {
  const { uploadStudentCount, finishEnabled, reOpenEnabled } = classProgress
  if (uploadStudentCount === 0) {
    return <div className="class-list-cell__operations">请上传答题卡</div>
  }
  const operations = [
    { name: '回退至未开启', isShown: classProgress.showReset },
    { name: '结束考试', isShown: classProgress.showFinish, isEnabled: finishEnabled },
    { name: '回退未结束', isShown: classProgress.showReOpen, isEnabled: reOpenEnabled },
    { name: '公布成绩', isShown: classProgress.showPublish },
    { name: '取消公布', isShown: classProgress.showUnPublish },
    { name: '开启网阅', isShown: classProgress.showOpen },
  ].filter(({ isShown }) => isShown)
  if (operations.length === 0) return null
  return (
    <div className="class-list-cell__operations">
      {operations.map(({ name, isEnabled = true }) => (
        <ZVSingleBtn
          key={name}
          callBack={isEnabled ? () => ZVToast.show('暂未开放') : undefined}
          className="class-list-cell__operation"
        >
          {name}
        </ZVSingleBtn>
      ))}
    </div>
  )
}
