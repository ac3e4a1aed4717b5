/*
 * Lets the leader of an exam finish it and publish its scores, for all classes at once or for a
 * single one. The page state supplies the classes and operations; the page shows either an empty
 * view or the class cards, and sends each menu choice with its class to `operations.operate`.
 */
import { observer } from 'mobx-react-lite'
import { QorEmptyView } from '../../../common/load/qor_empty_view'
import { QorSafeStack } from '../../../common/page/qor_safe_stack'
import { ClassCards } from '../../../global/task_tab/class_card'
import { useScreenState } from '../../../kit/life/use_screen_state'
import type { PageProps } from '../../../kit/navigation/qor_routes'
import { ClassProgressListCell } from '../publish/class_progress_list_cell'
import { ExamBatch } from '../publish/exam_batch'
import { ExamMarkingFinishAndPublishPageState } from './exam_marking_finish_and_publish_page_state'

/** Where the leader of an exam finishes it and publishes its scores. */
export const ExamMarkingFinishAndPublishPage = observer(function ExamMarkingFinishAndPublishPage({
  args,
}: PageProps<'/ExamMarkingFinishAndPublishPage'>) {
  const state = useScreenState(() => new ExamMarkingFinishAndPublishPageState(args))
  const { classes, operations } = state
  // The empty view replaces the cards as a whole, title and batch buttons included. While the
  // classes are still loading `isShowEmpty` is false, so `ClassCards` is there to show the load,
  // and the batch buttons appear with the first value.
  return (
    <QorSafeStack title="结束考试/公布成绩">
      {state.isShowEmpty ? (
        <QorEmptyView tip="本场考试暂无班级上传答题卡" />
      ) : (
        <ClassCards
          title={args.exam_paper_title}
          above={classes.value && <ExamBatch operations={operations} isAlwaysLabelled />}
          load={classes}
        >
          {(one) => (
            <ClassProgressListCell
              classProgress={one}
              scanMarking={args.scan_marking}
              onMenuItemClick={(name) => void operations.operate(name, one)}
            />
          )}
        </ClassCards>
      )}
    </QorSafeStack>
  )
})
