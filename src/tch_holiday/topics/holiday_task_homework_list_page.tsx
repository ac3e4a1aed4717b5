/*
 * Shows the topics of one holiday task on two screens, the list and its search, which draw them
 * with the same cell. Each screen builds its own `ShelvedTopics` from the task id in its route
 * arguments, so the pages loaded by one are not those of the other. The cell reports a tap as a
 * title together with the topic.
 */
import { TaskEntries } from '../../global/task_tab/task_entry'
import { useScreenState } from '../../kit/life/use_screen_state'
import { QorRouter } from '../../kit/navigation/qor_router'
import type { PageProps } from '../../kit/navigation/qor_routes'
import { HomeworkCardHead } from '../../modules/homework/cards/homework_card_head'
import { ResourceEntry, VideoEntry } from '../topic_list/topic_entries'
import { allContent } from '../topic_list/topic_filter'
import { type TopicCellProps, TopicListPage, TopicSearchPage } from '../topic_list/topic_list_pages'
import { TopicListState, TopicSearchState } from '../topic_list/topic_list_state'
import type { HomeworkStudentItemModel } from './homework_student_item_model'
import { ShelvedTopics } from './shelved_topics'

export function HolidayTaskHomeworkListPage({ args }: PageProps<'/HolidayTaskHomeworkListPage'>) {
  const { holiday_task_id, holiday_task_name } = args
  const state = useScreenState(() => new TopicListState(new ShelvedTopics(holiday_task_id)))
  return (
    <TopicListPage
      title={holiday_task_name}
      state={state}
      cell={HolidayTaskHomeworkListCell}
      offer={{ holidayTaskId: holiday_task_id, typeList: [allContent, '视频', '资料'] }}
      onSearch={() =>
        void QorRouter.jumpToPageWithNavigator('/HolidayTaskHomeworkSearchListPage', {
          arguments: { holiday_task_id },
        })
      }
    />
  )
}

export function HolidayTaskHomeworkSearchListPage({
  args,
}: PageProps<'/HolidayTaskHomeworkSearchListPage'>) {
  const state = useScreenState(
    () => new TopicSearchState(new ShelvedTopics(args.holiday_task_id), { needsKeyword: false }),
  )
  return <TopicSearchPage state={state} cell={HolidayTaskHomeworkListCell} />
}

/**
 * The titles given to `onMenuItemClick` are keys as well as words: `ShelvedTopics` compares them
 * with '下载资料' and takes any other for the video. Change them in both places.
 */
function HolidayTaskHomeworkListCell({
  topic,
  onMenuItemClick,
}: TopicCellProps<HomeworkStudentItemModel>) {
  // Either part may be absent, and its entry is then left out. Each has its own status: with
  // "PUBLISHED" on the topic but not on `resourceInfo`, the video counts as published and the
  // materials don't.
  const { videoInfo, resourceInfo } = topic
  return (
    <>
      <HomeworkCardHead {...topic} type={topic.homeworkType} />
      <TaskEntries isColumn>
        {videoInfo && (
          <VideoEntry
            isPublished={topic.homeworkStatus === 'PUBLISHED'}
            start={videoInfo.videoStartTime}
            end={videoInfo.videoEndTime}
            onTap={() => onMenuItemClick('观看视频', topic)}
          />
        )}
        {resourceInfo && (
          <ResourceEntry
            isPublished={resourceInfo.homeworkStatus === 'PUBLISHED'}
            hasResource={resourceInfo.hasResource}
            onTap={() => onMenuItemClick('下载资料', topic)}
          />
        )}
      </TaskEntries>
    </>
  )
}
