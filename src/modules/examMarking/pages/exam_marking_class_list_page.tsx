/*
 * Shows the classes of one exam paper, either as cards for marking or as the AI tab. The page
 * state holds the loads and operations; this page picks the view from `ai` and hands user actions
 * back to that state. Cards and batch buttons share one `operations` object, so both act on the
 * same list of classes.
 */
import { observer } from 'mobx-react-lite'
import type { PageProps } from '../../../kit/navigation/qor_routes'
import { QorSafeStack } from '../../../common/page/qor_safe_stack'
import { QorTabBar } from '../../../common/tabs/qor_tab_bar'
import { ClassCards } from '../../../global/task_tab/class_card'
import { useScreenState } from '../../../kit/life/use_screen_state'
import { AiTab } from '../ai/ai_tab'
import { ClassListCell } from '../class_list_cell'
import { ExamBatch } from '../publish/exam_batch'
import { ExamMarkingClassListPageState } from './exam_marking_class_list_page_state'
import './exam_marking_class_list_page.css'

/**
 * The values are booleans so that they compare directly with `ai.isSelected` and go unchanged into
 * `ai.select`.
 */
const tabs = [
  { value: true, label: '智能阅卷' },
  { value: false, label: '网阅' },
]

/** The classes of an exam paper, with the ways to mark, finish and publish each. */
export const ExamMarkingClassListPage = observer(function ExamMarkingClassListPage({
  args,
}: PageProps<'/ExamMarkingClassListPage'>) {
  const state = useScreenState(() => new ExamMarkingClassListPageState(args))
  const { ai, classes, operations } = state
  // The tab bar depends on `showAiTab`, but the content on `isSelected` alone. Batch buttons wait
  // for a first value of `classes`, as they act on the classes shown. A cell that finds itself
  // outdated reloads the classes only, not the load of the AI tab.
  return (
    <QorSafeStack title="班级列表">
      <div className="exam-class-list">
        {ai.showAiTab && (
          <QorTabBar tabs={tabs} selected={ai.isSelected} onSelect={(isAi) => ai.select(isAi)} />
        )}
        {ai.isSelected ? (
          <AiTab title={args.exam_paper_title} state={ai} />
        ) : (
          <ClassCards
            title={args.exam_paper_title}
            warning={state.hasUnmarkedClass ? '班级批阅进度未到100%，无法结束考试' : undefined}
            above={classes.value && <ExamBatch operations={operations} />}
            load={classes}
          >
            {(classProgress) => (
              <ClassListCell
                examPaperId={state.examPaperId}
                classProgress={classProgress}
                isOwnClass={state.isOwnClass(classProgress)}
                operations={operations}
                onOutdated={() => void classes.reload()}
              />
            )}
          </ClassCards>
        )}
      </div>
    </QorSafeStack>
  )
})
