/*
 * Shows the deleted videos of a plan with their records, or an empty view when there are none. It
 * loads nothing itself: the videos come in the route's arguments, so they are as recent as the
 * last load of the screen that opened it.
 */
import { EmptyView } from '../../../common/load/empty_view'
import { QorSafeStack } from '../../../common/page/qor_safe_stack'
import type { PageProps } from '../../../kit/navigation/qor_routes'
import { OwnPicture } from '../../../kit/frame/own_picture'
import { VideoRecords } from './video_records'
import './video_cards.css'

/** The deleted videos of a plan, with all that was done to them. */
export function VideoReviewDeleteListPage({ args }: PageProps<'/VideoReviewDeleteListPage'>) {
  // Missing arguments count as an empty list.
  const videos = args?.deleteDataSource ?? []
  return (
    <QorSafeStack title="已删除">
      {videos.length === 0 ? (
        <EmptyView tip="暂无数据" />
      ) : (
        <div className="video-cards">
          {videos.map((video, at) => (
            <article key={at} className="video-card">
              <h3>
                <OwnPicture src="images/video_audit_gone.svg" alt="" width={18} height={18} />
                {video.title}
              </h3>
              <VideoRecords video={video} isDeleted />
            </article>
          ))}
        </div>
      )}
    </QorSafeStack>
  )
}
