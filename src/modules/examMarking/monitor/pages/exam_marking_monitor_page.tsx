/*
 * Shows how the marking of a paper proceeds question by question, with tabs for questions,
 * teachers and quality, and opens the sheet for the exception rules. The task from the route
 * supplies the paper and the user's role, which narrows the questions and decides on the teachers'
 * tab. Figures and tabs draw on one MonitorPageState; the quality tab gets just its scope and the
 * course code.
 */
import { observer } from 'mobx-react-lite'
import { QorLoaded } from '../../../../common/load/qor_loaded'
import { QorSafeStack } from '../../../../common/page/qor_safe_stack'
import { useScreenState } from '../../../../kit/life/use_screen_state'
import type { PageProps } from '../../../../kit/navigation/qor_routes'
import { ZVSheet } from '../../../../kit/sheets/zv_sheet'
import { MonitorQualityTab } from '../tabs/monitor_quality_tab'
import { MonitorQuestionProgressTab } from '../tabs/monitor_question_progress_tab'
import { MonitorTeacherProgressTab } from '../tabs/monitor_teacher_progress_tab'
import { workByQuestion } from '../tabs/progress_tab_states'
import { RowButton } from '../views/monitor_parts'
import { MarkingExceptionRuleSetBottomSheet } from './marking_exception_rule_set_bottom_sheet'
import { MonitorFrame, MonitorTabs, QuestionFigures } from './monitor_frame'
import { MonitorPageState } from './monitor_page_state'

/** The monitor of a paper that is handed out by question. */
export const ExamMarkingMonitorPage = observer(function ExamMarkingMonitorPage({
  args,
}: PageProps<'/ExamMarkingMonitorPage'>) {
  const { examPaperId, examPaperTitle, examPaperRole } = args.exam_marking_task_model
  // The same paper object serves as the state's scope and as the scope of its question requests,
  // so the two can't differ. Without a role, the list of led questions is undefined.
  const state = useScreenState(() => {
    const paper = { examPaperId }
    return new MonitorPageState(paper, workByQuestion(paper, examPaperRole?.leaderQuestionIds))
  })
  const { scope } = state
  // The rules are fetched anew at each tap, so the sheet starts from what the server holds now. If
  // nothing comes back, no sheet opens.
  const editRules = async () => {
    const rules = await state.fetchRules()
    if (rules) ZVSheet.sheet(() => <MarkingExceptionRuleSetBottomSheet dataSource={rules} />)
  }
  // The tabs wait inside QorLoaded because they need the course code and the schools from the
  // summary; the figures stand outside it. For a question leader the teachers' entry is false
  // instead of a tab. A task without a role does get that tab, since undefined differs from
  // 'QUESTION_LEADER'.
  return (
    <QorSafeStack
      title="阅卷监控"
      actions={<RowButton onTap={() => void editRules()}>阅卷异常判定规则设置</RowButton>}
    >
      <MonitorFrame
        state={state}
        title={examPaperTitle}
        figures={<QuestionFigures state={state} />}
      >
        <QorLoaded load={state.summary}>
          {({ courseCode, schools }) => (
            <MonitorTabs
              views={{
                小题进度: <MonitorQuestionProgressTab page={state} />,
                教师进度: examPaperRole?.roleType !== 'QUESTION_LEADER' && (
                  <MonitorTeacherProgressTab page={state} {...{ courseCode, schools }} />
                ),
                质量监控: <MonitorQualityTab scope={scope} courseCode={courseCode} />,
              }}
            />
          )}
        </QorLoaded>
      </MonitorFrame>
    </QorSafeStack>
  )
})
