import { ZVToast } from '../../../kit/feedback/zv_toast'
import { QorRouter } from '../../../kit/navigation/qor_router'
import { isOnlineHomework } from '../models/homework_task_members'
import { type HomeworkMarkingTaskModel, isPublished } from './homework_marking_task_model'

export const unpublishedText = '专题作业暂未发布'

export interface HomeworkMenuItem {
  text: string
  icon: string
  isEnabled: boolean
  /** Why it is not. */
  hint: string | undefined
  /** Absent: a tap does nothing. */
  callBack: (() => void) | undefined
}

/** What the user may do with a homework. */
export function homeworkTaskMenu(task: HomeworkMarkingTaskModel): HomeworkMenuItem[] {
  const items = [
    task.showMarking && markingItem(task),
    task.showRevert && {
      text: '重开练习',
      icon: 'ic_mission_reopen',
      ...access(task, task.allowRevert, openReopening),
      hint: task.allowRevert ? undefined : '本次练习不支持重开',
    },
    task.showMonitoring && {
      text: '练习监控',
      icon: 'ic_mission_monitor',
      ...access(task, true, openMonitor),
      hint: undefined,
    },
  ]
  return items.filter((item) => item !== false)
}

function markingItem(task: HomeworkMarkingTaskModel): HomeworkMenuItem {
  const { markingMode, markingStatus } = task
  const isUnified = markingMode === 'UNIFIED'
  const way = access(task, !isUnified || markingStatus === 'MARKING', openOverview)
  const isComing = isUnified && (markingStatus === 'DRAFT' || markingStatus === 'EDITING')
  const reason = isComing ? '批改任务暂未开启' : '本次练习已结束批改'
  const hint = way.isEnabled || markingMode === 'IMMEDIATELY' ? undefined : reason
  return { text: '批改', icon: 'ic_mission_appeal', ...way, hint }
}

function access(
  task: HomeworkMarkingTaskModel,
  isAllowed: boolean,
  open: (task: HomeworkMarkingTaskModel) => void,
): Pick<HomeworkMenuItem, 'isEnabled' | 'callBack'> {
  if (!isPublished(task)) return { isEnabled: false, callBack: () => ZVToast.show(unpublishedText) }
  return { isEnabled: isAllowed, callBack: isAllowed ? () => open(task) : undefined }
}

/** The others are punch-in and reading homework, which have screens of their own. */
function hasQuestions({ type }: HomeworkMarkingTaskModel): boolean {
  return type === 'FREELY' || type === 'ONLINE'
}

function openOverview(task: HomeworkMarkingTaskModel): void {
  void QorRouter.jumpToPageWithNavigator(
    hasQuestions(task) ? '/OnlineOrFreelyMakingOverviewPage' : '/ScheduleDetailPage',
    {
      arguments: {
        homework_id: String(task.id),
        homework_name: task.name,
        marking_mode: task.markingMode,
        isPunch: task.type === 'SCHEDULING' ? 1 : 0,
        is_online_homework: isOnlineHomework(task),
      },
    },
  )
}

function openReopening(task: HomeworkMarkingTaskModel): void {
  void QorRouter.jumpToPageWithNavigator(
    hasQuestions(task) ? '/OnlineOrFreelyReopenPage' : '/ScheduleOrReadingReopenPage',
    { arguments: { homework_id: task.id, homework_name: task.name } },
  )
}

function openMonitor(task: HomeworkMarkingTaskModel): void {
  const { source, type, schedulingPublishInfo: video } = task
  const monitored = {
    homework_id: task.id,
    homework_name: task.name,
    publish_range_type: task.publishRangeType,
    is_has_video: task.videoCount > 0,
  }
  if (hasQuestions(task)) {
    void QorRouter.jumpToPageWithNavigator('/OnlineOrFreelyMonitorPage', {
      arguments: { ...monitored, source, type, video_range_type: video?.videoRangeType },
    })
    return
  }
  void QorRouter.jumpToPageWithNavigator('/ScheduleOrReadingMonitorPage', {
    arguments: {
      ...monitored,
      video_range_type: video?.videoRangeType ?? '',
      video_type: video?.videoType ?? '',
      is_reading: type === 'READING',
    },
  })
}
