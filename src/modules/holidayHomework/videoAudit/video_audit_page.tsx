/*
 * Shows the auditor's plans as a list that can be searched by name and narrowed by a filter, and
 * opens a plan when its card is tapped. The screen state holds the text, the filter and the list,
 * and the page passes the user's input on to it. Typing merely stores the text; a search starts on
 * submit, on clear or when the filter sheet is confirmed.
 */
import { observer } from 'mobx-react-lite'
import { QorSearchBar, QorSearchFilter } from '../../../common/input/qor_search_bar'
import { QorSafeStack } from '../../../common/page/qor_safe_stack'
import { TaskBadge } from '../../../global/task_tab/task_badge'
import { TaskLink } from '../../../global/task_tab/task_head'
import { TaskList } from '../../../global/task_tab/task_tab'
import { useScreenState } from '../../../kit/life/use_screen_state'
import { ZVSheet } from '../../../kit/sheets/zv_sheet'
import { TchShareSiftView } from './tch_share_sift_view'
import { type VideoAuditEntity, VideoAuditPageState } from './video_audit_page_state'
import './video_audit_page.css'

/** The plans whose videos the user audits. */
export const VideoAuditPage = observer(function VideoAuditPage() {
  const state = useScreenState(() => new VideoAuditPageState())
  // The sheet is handed the filter in force, and nothing changes here until its confirm callback
  // passes a new one to search.
  const showCourseFilter = () =>
    ZVSheet.sheet(
      () => <TchShareSiftView filter={state.filter} onConfirm={(filter) => state.search(filter)} />,
      { side: 'right', isDismissible: false },
    )
  return (
    <QorSafeStack title="视频审核">
      <div className="bar-and-rest">
        <QorSearchBar
          placeholder="输入专题名称"
          value={state.nameLike}
          onChange={(text) => state.type(text)}
          onSubmit={() => state.search()}
          onClear={() => state.search()}
        >
          <QorSearchFilter onTap={showCourseFilter} />
        </QorSearchBar>
        <TaskList list={state.list}>
          {(plan) => <PlanCard plan={plan} onTap={() => state.gotoDetail(plan)} />}
        </TaskList>
      </div>
    </QorSafeStack>
  )
})

function PlanCard({ plan, onTap }: { plan: VideoAuditEntity; onTap: () => void }) {
  // The plan has no total of its own, so the card adds it up: 3 reviewed and 2 pending read 5/3/2.
  const { reviewedVideoCount: reviewed, pendingVideoCount: pending } = plan
  // Any studyType other than exactly 'VIDEO' is worded as questions with videos.
  const facts = (
    <>
      <span>{plan.studyType === 'VIDEO' ? '纯视频' : '题目+视频'}</span>
      <span>
        视频总量/已审/待审:{' '}
        <span className="video-audit-card__counts">
          {reviewed + pending}/{reviewed}/<em>{pending}</em>
        </span>
      </span>
    </>
  )
  // For other type names the color is undefined, which leaves the choice to TaskBadge.
  return (
    <TaskLink onTap={onTap} facts={facts} className="video-audit-card">
      <span className="video-audit-card__name">
        <TaskBadge
          text={plan.courseName}
          color={plan.typeName === '打卡任务' ? '#8080ef' : undefined}
        />
        <b>{plan.holidayvideoName}</b>
      </span>
    </TaskLink>
  )
}
