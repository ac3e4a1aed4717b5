/*
 * Draws one topic as a card head with a column of entries below it. The topic's show flags decide
 * which entries appear, and its own checks and counts decide which of them are open now. A tap
 * passes the entry's title together with the topic to onMenuItemClick, and the owner of the list
 * picks the action by that title.
 */
import { TaskEntries } from '../../global/task_tab/task_entry'
import { HomeworkCardHead } from '../../modules/homework/cards/homework_card_head'
import type { HomeworkMarkingTaskModel } from '../../modules/homeworkMarking/models/homework_marking_task_model'
import { GatedEntry, ResourceEntry, unpublished, VideoEntry } from '../topic_list/topic_entries'
import type { TopicCellProps } from '../topic_list/topic_list_pages'

/**
 * The reason goes along even when the entry is enabled, so callers need not choose between two
 * sets of props.
 */
const published = (isEnabled: boolean) => ({ isEnabled, reason: unpublished })

/** A topic with what the server offers of it. Its modules decide what can be done now. */
export function HolidayHomeworkMarkingListCell({
  topic,
  onMenuItemClick,
}: TopicCellProps<HomeworkMarkingTaskModel>) {
  // The text is both the label and the key under which MarkingTopics finds the action. Reworded
  // here alone, the entry would still show, but its tap would do nothing.
  const titled = (text: string) => ({ text, onTap: () => onMenuItemClick(text, topic) })
  // One answer gates both marking and reopening.
  const canMark = topic.canEnterMarkingActions()
  // Stays undefined, not 0, for reading and while marking is closed, so no number is handed to the
  // entry then.
  const waiting = canMark && topic.type !== 'READING' ? topic.getMarkingUnMarkedCount() : undefined
  // At 0 the entry is still drawn if the topic has it, but disabled and without a reason.
  const problems = topic.markingExceptionTotalCount
  return (
    <>
      <HomeworkCardHead {...topic} />
      <TaskEntries isColumn>
        {topic.showMarking && (
          <GatedEntry
            {...titled('批改')}
            {...published(canMark)}
            icon="ic_mission_appeal"
            count={waiting}
          />
        )}
        {topic.showRevert && (
          <GatedEntry {...titled('重开练习')} {...published(canMark)} icon="ic_mission_reopen" />
        )}
        {topic.showMonitoring && (
          <GatedEntry
            {...titled('作业监控')}
            {...published(topic.canEnterMonitor())}
            icon="ic_mission_monitor"
          />
        )}
        {topic.showVideo && (
          <VideoEntry
            isPublished={topic.isVideoPublished()}
            start={topic.videoStartTime}
            end={topic.videoEndTime}
            isDetailed
            onTap={topic.isVideoPublished() ? () => onMenuItemClick('观看视频', topic) : undefined}
          />
        )}
        {topic.showResource && (
          <ResourceEntry
            isPublished={topic.isResourcePublished()}
            hasResource={topic.hasResource}
            onTap={() => onMenuItemClick('下载资料', topic)}
          />
        )}
        {topic.showMarkingException && (
          <GatedEntry
            {...titled('问题卷处理')}
            icon="ic_mission_exception"
            count={problems}
            isEnabled={problems > 0}
          />
        )}
      </TaskEntries>
    </>
  )
}
