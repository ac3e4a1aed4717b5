/*
 * Shows the videos of one task as a list and plays the tapped one. The task object decides how the
 * page looks and does the playing, while the load supplies the start time and the videos. For a
 * plan the page adds a count of the videos and leaves the cells their footer; other tasks get
 * neither. A tap hands over the whole list with the index, so the task knows the neighbours of the
 * video too.
 */
import { QorEmptyView } from '../../../../common/load/qor_empty_view'
import { QorLoaded } from '../../../../common/load/qor_loaded'
import { QorSafeStack } from '../../../../common/page/qor_safe_stack'
import { useScreenState } from '../../../../kit/life/use_screen_state'
import type { PageProps } from '../../../../kit/navigation/qor_routes'
import { AnswerQuesVideoListPageState } from './answer_ques_video_list_page_state'
import { AnswerVideoTask } from './answer_video_task'
import { StartedNotice } from './started_notice'
import { VideoCell, VideoCells } from './video_cell'
import './answer_ques_video_list_page.css'

/** The answer videos of a task that has no questions to sort them by. */
export function AnswerQuesVideoListPage({ args }: PageProps<'/AnswerQuesVideoListPage'>) {
  // The page passes detail on without reading it, so it needs no observer of its own; following
  // the load is left to QorLoaded.
  const { task, detail } = useScreenState(
    () => new AnswerQuesVideoListPageState(new AnswerVideoTask(args)),
  )
  return (
    <QorSafeStack title={task.name}>
      <div className="answer-video-list">
        <QorLoaded load={detail} loading={task.isPlan ? null : undefined}>
          {({ playStartDt, videos }) => (
            <>
              <StartedNotice playStartDt={playStartDt} />
              {task.isPlan && (
                <p className="answer-video-list__count">
                  已传<em>{videos.length}</em>个视频
                </p>
              )}
              <div className="answer-video-list__rows">
                {videos.length === 0 ? (
                  <QorEmptyView />
                ) : (
                  <VideoCells>
                    {videos.map((video, at) => (
                      <VideoCell
                        key={at}
                        model={video}
                        hideFooter={!task.isPlan}
                        onPlay={() => task.play(videos, at)}
                      />
                    ))}
                  </VideoCells>
                )}
              </div>
            </>
          )}
        </QorLoaded>
      </div>
    </QorSafeStack>
  )
}
