/*
 * Draws one answer task as a card head above a column of entries, each of which opens another page
 * for that task. The helpers below translate the model's fields into the head's status and into
 * the arguments of those pages. Nothing is kept here; all of it follows from the `task` passed in.
 */
import { TimeUtils } from '../../../common/format/time_utils'
import { TaskEntries, TaskEntry } from '../../../global/task_tab/task_entry'
import { QorRouter } from '../../../kit/navigation/qor_router'
import { HomeworkCardHead } from '../cards/homework_card_head'
import type { TeacherQnaTaskModel } from './teacher_qna_task_model'

/**
 * A type that is not listed gets the fallback colour given where the card head is drawn.
 */
const badgeColors: Record<string, string> = {
  ONLINE: 'var(--success-color)',
  FREELY: 'var(--main-color)',
}
/**
 * A division that is not listed yields undefined, so the head gets no tag text.
 */
const divisions: Record<string, string> = { SCHOOL_BASED: '校本', MUNICIPAL: '市级' }

/** An answer task, with the ways to its videos, questions and announcements. */
export function MyAnswerListCell({ task }: { task: TeacherQnaTaskModel }) {
  // The entry for questions is left out as soon as `holidayTaskId` is set, even to 0, because the
  // test is for undefined and not for a falsy value.
  return (
    <>
      <HomeworkCardHead
        {...task}
        color={badgeColors[task.type] ?? '#8679ff'}
        tag={divisions[task.division]}
        status={playTimeOf(task)}
      />
      <TaskEntries isColumn>
        <TaskEntry
          icon="icon_holiday_video"
          text="视频"
          hasArrow
          callBack={() => openVideos(task)}
        />
        {task.holidayTaskId === undefined && (
          <TaskEntry
            icon="ic_answer_entry"
            text="答疑"
            hasArrow
            callBack={() => openQuestions(task)}
          />
        )}
        <TaskEntry
          icon="ic_notice"
          text="公告"
          count={task.noticeCount}
          hasArrow
          callBack={() => openAnnouncements(task)}
        />
      </TaskEntries>
    </>
  )
}

/**
 * Both times must be set, although only the start is shown; with a start and no end the task still
 * reads as unpublished. If the formatted start is empty, that empty value is returned without the
 * trailing word.
 */
function playTimeOf({ playStartTime, playEndTime }: TeacherQnaTaskModel) {
  if (playStartTime === undefined || playEndTime === undefined) return '暂未发布'
  const time = TimeUtils.formatDateTimeStamp(playStartTime)
  return (
    time && (
      <>
        <em>{time}</em> 开播
      </>
    )
  )
}

/**
 * The target pages share these two argument names, so they are spelled in one place.
 */
function idsOf({ holidayvideoId, homeworkId }: TeacherQnaTaskModel) {
  return { holiday_video_id: holidayvideoId, homework_id: homeworkId }
}

function openVideos(task: TeacherQnaTaskModel): void {
  // Only this study type leads to the page with sections; any other value opens the plain list
  // with the same arguments.
  const hasSections = task.studyType === 'QUESTION_VIDEO'
  void QorRouter.jumpToPageWithNavigator(
    hasSections ? '/AnswerQuesVideoWithSectionPage' : '/AnswerQuesVideoListPage',
    { arguments: { ...idsOf(task), name: task.name, task_type: task.taskType } },
  )
}

function openQuestions(task: TeacherQnaTaskModel): void {
  void QorRouter.jumpToPageWithNavigator('/AnswerQuesListPage', {
    arguments: {
      ...idsOf(task),
      name: task.name,
      study_type: task.studyType,
      task_type: task.taskType,
      is_holiday_task: false,
    },
  })
}

function openAnnouncements(task: TeacherQnaTaskModel): void {
  // This page gets the task's name as `title`, whereas the other two get it as `name`.
  void QorRouter.jumpToPageWithNavigator('/AnnouncementListPage', {
    arguments: { ...idsOf(task), title: task.name },
  })
}
