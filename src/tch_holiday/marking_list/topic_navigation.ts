/*
 * Opens the pages for marking, reopening, monitoring and problem papers, and shapes the arguments
 * that each takes. For marking and reopening, the module code picks between a page for questions
 * and one shared by punch-in and reading. Monitoring goes by the topic's type instead.
 */
import type { QorId } from '../../json/qor_json'
import { QorRouter } from '../../kit/navigation/qor_router'
import type { HomeworkMarkingTaskModel } from '../../modules/homeworkMarking/models/homework_marking_task_model'
import { isOnlineHomework } from '../../modules/homeworkMarking/models/homework_task_members'

type Topic = HomeworkMarkingTaskModel

/** The others are punch-in and reading, which have screens of their own. */
function hasQuestions(type: string | undefined): boolean {
  // 'EXERCISES' gives true, while 'SCHEDULING' and a missing type give false.
  return type !== undefined && type !== 'SCHEDULING'
}

/** `type`: one of the modules that are marked. Reading has none. */
export function navigateToMarkingPage(topic: Topic, type?: string): void {
  // Punch-in and reading open the same page, so isPunch has to tell them apart: 1 for
  // 'SCHEDULING', 0 for reading. The id is turned into text because the arguments declare a
  // string.
  void QorRouter.jumpToPageWithNavigator(
    hasQuestions(type) ? '/HolidayOnlineOrFreelyMakingOverviewPage' : '/ScheduleDetailPage',
    {
      arguments: {
        homework_id: String(topic.id),
        homework_name: topic.name,
        marking_mode: topic.markingMode,
        isPunch: type === 'SCHEDULING' ? 1 : 0,
        is_online_homework: isOnlineHomework(topic),
        marking_type: type,
      },
    },
  )
}

export function navigateToReopenPage(topic: Topic, holidayTaskId: QorId, type?: string): void {
  void QorRouter.jumpToPageWithNavigator(
    hasQuestions(type) ? '/HolidayOnlineOrFreelyReopenPage' : '/HolidayScheduleOrReadingReopenPage',
    { arguments: { ...named(topic, holidayTaskId), marking_type: type } },
  )
}

export function navigateToMonitor(topic: Topic, holidayTaskId: QorId): void {
  // A topic with modules goes to the page for its modules. Reading has none and is monitored
  // directly.
  if (topic.type !== 'READING') {
    void QorRouter.jumpToPageWithNavigator('/HolidayHomeworkModulesMonitorPage', {
      arguments: named(topic, holidayTaskId),
    })
    return
  }
  // The defaults cover both a topic without publish info and info that lacks a field, so the page
  // gets an empty text instead of undefined.
  const { videoRangeType = '', videoType = '' } = topic.schedulingPublishInfo ?? {}
  void QorRouter.jumpToPageWithNavigator('/ScheduleOrReadingMonitorPage', {
    arguments: {
      ...named(topic, holidayTaskId),
      publish_range_type: topic.publishRangeType,
      video_range_type: videoRangeType,
      video_type: videoType,
      is_reading: true,
      is_has_video: topic.videoCount > 0,
    },
  })
}

export function navigateToProblemPapers({ id }: Topic): void {
  // 'exception' takes the place of the topic's own marking mode here.
  void QorRouter.jumpToPageWithNavigator('/HomeworkMarkingPage', {
    arguments: { homework_id: String(id), marking_mode: 'exception' },
  })
}

function named({ id, name }: Topic, holidayTaskId: QorId) {
  return { homework_id: id, homework_name: name, holiday_task_id: holidayTaskId }
}
