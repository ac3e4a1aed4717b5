/*
 * Puts the list of classwork together from the shared task tab: two segments choose the kind, the
 * filter bar narrows it, and a cell draws each task. Segments and filter only report to the page's
 * state, and what is shown is read back from it. Under the handbooks an extra button opens the
 * download records, passing no file.
 */
import { observer } from 'mobx-react-lite'
import { type QorTab, QorTabBar } from '../../../common/tabs/qor_tab_bar'
import { TaskTab } from '../../../global/task_tab/task_tab'
import { ZVSingleBtn } from '../../../kit/buttons/zv_single_btn'
import { useScreenState } from '../../../kit/life/use_screen_state'
import { OwnPicture } from '../../../kit/frame/own_picture'
import { ClassworkMarkingListCell } from './classwork_marking_list_cell'
import { ClassworkMarkingListPageState, type WorkType } from './classwork_marking_list_page_state'

/**
 * The values become part of the list's query: "normal" is requested as REGULAR and "effect" as
 * QUICK_REVIEW. The order here is the order of the segments.
 */
const workTypes: QorTab<WorkType>[] = [
  { value: 'normal', label: '线下作业' },
  { value: 'effect', label: '高效复习手册' },
]

/** The third tab: the user's classwork and review handbooks. */
export const ClassworkMarkingListPage = observer(function ClassworkMarkingListPage() {
  const state = useScreenState(() => new ClassworkMarkingListPageState())
  return (
    <TaskTab
      title="作业批改"
      tabs={
        <QorTabBar
          look="segments"
          tabs={workTypes}
          selected={state.workType}
          onSelect={(type) => state.selectWorkType(type)}
        />
      }
      actions={
        state.workType === 'effect' && (
          <ZVSingleBtn
            callBack={() => state.openDownloads()}
            label="下载记录"
            btnWidth={48}
            btnHeight={48}
          >
            <OwnPicture src="images/icon_wrongpaper_download.svg" alt="" width={20} height={20} />
          </ZVSingleBtn>
        )
      }
      filterBar={{ callback: (filter) => state.filterChanged(filter) }}
      permission={state.permission}
      list={state.taskList}
    >
      {(task) => <ClassworkMarkingListCell task={task} page={state} />}
    </TaskTab>
  )
})
