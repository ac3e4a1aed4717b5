/*
 * Shows the marking progress and quality of a single class within an exam paper. The route
 * arguments become a scope of paper and class, and one MonitorPageState built on it feeds the
 * ring, the figures and the question tab. The quality tab gets only the scope and the course code,
 * and loads its own cards.
 */
import { observer } from 'mobx-react-lite'
import { QorSafeStack } from '../../../../common/page/qor_safe_stack'
import { useScreenState } from '../../../../kit/life/use_screen_state'
import type { PageProps } from '../../../../kit/navigation/qor_routes'
import { MonitorQualityTab } from '../tabs/monitor_quality_tab'
import { MonitorQuestionProgressTab } from '../tabs/monitor_question_progress_tab'
import { workByQuestion } from '../tabs/progress_tab_states'
import { MonitorFrame, MonitorTabs, QuestionFigures } from './monitor_frame'
import { MonitorPageState } from './monitor_page_state'

/** The monitor of one class. */
export const MonitorClassProgressDetailPage = observer(function MonitorClassProgressDetailPage({
  args,
}: PageProps<'/MonitorClassProgressDetailPage'>) {
  const state = useScreenState(() => {
    const one = { examPaperId: args.exam_paper_id, classId: args.class_id }
    return new MonitorPageState(one, workByQuestion(one, args.leader_question_ids))
  })
  const { scope } = state
  // Empty until the summary has come; the page is an observer and renders again with the code once
  // it does.
  const courseCode = state.summary.value?.courseCode ?? ''
  return (
    <QorSafeStack title={args.class_name}>
      <MonitorFrame
        state={state}
        title={args.exam_paper_title}
        figures={<QuestionFigures state={state} />}
      >
        <MonitorTabs
          views={{
            小题进度: <MonitorQuestionProgressTab page={state} />,
            阅卷监控: <MonitorQualityTab scope={scope} courseCode={courseCode} />,
          }}
        />
      </MonitorFrame>
    </QorSafeStack>
  )
})
