/*
 * Shows how the marking of a paper proceeds class by class, with the paper's figures above two
 * tabs for classes and teachers. A single MonitorPageState feeds the whole screen: its summary and
 * rows give the figures, and both tabs receive it as their page. As an observer, the component
 * renders again when those loads change.
 */
import { observer } from 'mobx-react-lite'
import { QorSafeStack } from '../../../../common/page/qor_safe_stack'
import { useScreenState } from '../../../../kit/life/use_screen_state'
import type { PageProps } from '../../../../kit/navigation/qor_routes'
import { MonitorClassProgressTab } from '../tabs/monitor_class_progress_tab'
import { MonitorTeacherProgressByClassTab } from '../tabs/monitor_teacher_progress_by_class_tab'
import { workByClass } from '../tabs/progress_tab_states'
import { MonitorFrame, MonitorTabs } from './monitor_frame'
import { MonitorPageState } from './monitor_page_state'

/** The monitor of a paper that is handed out by class. */
export const ExamMarkingMonitorByClassPage = observer(function ExamMarkingMonitorByClassPage({
  args,
}: PageProps<'/ExamMarkingMonitorByClassPage'>) {
  const task = args.exam_marking_task_model
  const { examPaperId } = task
  // Built in a callback, so that the state belongs to the screen rather than to a single render.
  const state = useScreenState(
    () => new MonitorPageState({ examPaperId }, workByClass(examPaperId), { showsAverage: false }),
  )
  const paper = state.summary.value
  // A class counts as started once it has tasks, whether or not one of them is marked. Before the
  // rows arrive this is undefined, and the figure below falls back to 0.
  const started = state.rows.value?.filter(({ totalTaskCount }) => totalTaskCount > 0)
  const figures = (
    <>
      <p>
        已上传 {paper?.uploadedCount} 人，缺考 {paper?.missCount} 人，
        <span>未上传 {paper?.noUploadCount} 人</span>
      </p>
      <p>
        已开始/全部班级：{started?.length ?? 0}/{paper?.classorgList.length}
      </p>
      <p>待处理问题卷 {paper?.waitExceptionCount} 份</p>
    </>
  )
  // The tabs don't wait for the summary: until it arrives the teachers' tab gets an empty list of
  // schools, and the figures above leave gaps where values are missing.
  const schools = paper?.schools ?? []
  return (
    <QorSafeStack title="阅卷监控">
      <MonitorFrame state={state} title={task.examPaperTitle} figures={figures}>
        <MonitorTabs
          views={{
            各班进度: <MonitorClassProgressTab task={task} page={state} />,
            教师进度: <MonitorTeacherProgressByClassTab page={state} schools={schools} />,
          }}
        />
      </MonitorFrame>
    </QorSafeStack>
  )
})
