import { observer } from 'mobx-react-lite'
import type { PageProps } from '../../../kit/navigation/qor_routes'
import { QorEmptyView } from '../../../common/load/qor_empty_view'
import { QorLoadView } from '../../../common/load/qor_load_view'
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

const Classes = observer(function Classes({ state }: { state: ExamMarkingClassListPageState }) {
  const { status, classProgressList, examPaperId } = state
  if (status === 'failed') return <QorLoadView retry={() => void state.refreshClassLists()} />
  if (status === 'ready' && classProgressList.length === 0) return <QorEmptyView />
  return (
    <div className="exam-marking-class-list-page__classes">
      {classProgressList.map((classProgress) => (
        <ClassListCell
          key={String(classProgress.classId)}
          examPaperId={examPaperId}
          classProgress={classProgress}
          isOwnClass={state.isOwnClass(classProgress)}
        />
      ))}
    </div>
  )
})
