import { observer } from 'mobx-react-lite'
import type { PageProps } from '../../../kit/navigation/qor_routes'
import { QorSafeStack } from '../../../common/page/qor_safe_stack'
import { ClassCards } from '../../../global/task_tab/class_card'
import { useScreenState } from '../../../kit/life/use_screen_state'
import { ClassListCell } from '../class_list_cell'
import { ExamMarkingClassListPageState } from './exam_marking_class_list_page_state'

/** The classes of an exam paper, with the ways to mark, finish and publish each. */
export const ExamMarkingClassListPage = observer(function ExamMarkingClassListPage({
  args,
}: PageProps<'/ExamMarkingClassListPage'>) {
  const state = useScreenState(() => new ExamMarkingClassListPageState(args))
  return (
    <QorSafeStack title="班级列表">
      <ClassCards
        title={args.exam_paper_title}
        warning={state.hasUnmarkedClass ? '班级批阅进度未到100%，无法结束考试' : undefined}
        load={state.classes}
      >
        {(classProgress) => (
          <ClassListCell
            examPaperId={state.examPaperId}
            classProgress={classProgress}
            isOwnClass={state.isOwnClass(classProgress)}
          />
        )}
      </ClassCards>
    </QorSafeStack>
  )
})
