/*
 * Provides two screens over the topics of one holiday task: the list, and a search opened from it.
 * Both draw their rows with the same cell, so a topic offers the same entries in either. What
 * differs is the state around the topics, which is a plain list in one and a keyword search in the
 * other.
 */
import { useScreenState } from '../../kit/life/use_screen_state'
import { QorRouter } from '../../kit/navigation/qor_router'
import type { PageProps } from '../../kit/navigation/qor_routes'
import { TopicListPage, TopicSearchPage } from '../topic_list/topic_list_pages'
import { TopicListState, TopicSearchState } from '../topic_list/topic_list_state'
import { HolidayHomeworkMarkingListCell } from './holiday_homework_marking_list_cell'
import { MarkingTopics } from './marking_topics'

/** From here a holiday task's topics are marked, reopened, followed and watched. */
export function HolidayHomeworkMarkingListPage({
  args,
}: PageProps<'/HolidayHomeworkMarkingListPage'>) {
  const { holiday_task_id, holiday_task_name } = args
  const state = useScreenState(() => new TopicListState(new MarkingTopics(holiday_task_id)))
  return (
    <TopicListPage
      title={holiday_task_name}
      state={state}
      cell={HolidayHomeworkMarkingListCell}
      onSearch={() =>
        void QorRouter.jumpToPageWithNavigator('/HolidayHomeworkMarkingSearchListPage', {
          arguments: { holiday_task_id },
        })
      }
    />
  )
}

/**
 * Builds a MarkingTopics of its own from the task's id, so its rows and filter are separate from
 * those of the list beneath it.
 */
export function HolidayHomeworkMarkingSearchListPage({
  args,
}: PageProps<'/HolidayHomeworkMarkingSearchListPage'>) {
  // With needsKeyword an empty search sends no request.
  const state = useScreenState(
    () => new TopicSearchState(new MarkingTopics(args.holiday_task_id), { needsKeyword: true }),
  )
  return <TopicSearchPage state={state} cell={HolidayHomeworkMarkingListCell} />
}
