import { observer } from 'mobx-react-lite'
import { QorLoaded } from '../../../common/load/qor_loaded'
import type { PageProps } from '../../../kit/navigation/qor_routes'
import { QorRefreshList } from '../../../common/list/qor_refresh_list'
import { QorSafeStack } from '../../../common/page/qor_safe_stack'
import { useScreenState } from '../../../kit/life/use_screen_state'
import { ClassListCell } from '../class_list_cell'
import { ExamMarkingClassListPageState } from './exam_marking_class_list_page_state'
import './exam_marking_class_list_page.css'

/** The classes of an exam paper, with the ways to mark, finish and publish each. */
export const ExamMarkingClassListPage = observer(function ExamMarkingClassListPage({
  args,
}: PageProps<'/ExamMarkingClassListPage'>) {
  const state = useScreenState(() => new ExamMarkingClassListPageState(args))
  return (
    <QorSafeStack title="班级列表">
      <div className="exam-marking-class-list-page">
        <PaperTitle title={args.exam_paper_title} hasWarning={state.hasUnmarkedClass} />
        <QorRefreshList>
          <Classes state={state} />
        </QorRefreshList>
      </div>
    </QorSafeStack>
  )
})

function PaperTitle({ title, hasWarning }: { title: string; hasWarning: boolean }) {
  return (
    <div className="exam-marking-class-list-page__paper">
      <img src="images/ic_test_paper.svg" alt="" width={14} height={16} />
      <span className="exam-marking-class-list-page__title">{title}</span>
      {hasWarning && (
        <span className="exam-marking-class-list-page__warning">
          班级批阅进度未到100%，无法结束考试
        </span>
      )}
    </div>
  )
}

function Classes({ state }: { state: ExamMarkingClassListPageState }) {
  return (
    <QorLoaded load={state.classes} loading={null}>
      {(classProgressList) => (
        <div className="exam-marking-class-list-page__classes">
          {classProgressList.map((classProgress) => (
            <ClassListCell
              key={String(classProgress.classId)}
              examPaperId={state.examPaperId}
              classProgress={classProgress}
              isOwnClass={state.isOwnClass(classProgress)}
            />
          ))}
        </div>
      )}
    </QorLoaded>
  )
}
