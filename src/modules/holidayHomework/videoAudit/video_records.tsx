/*
 * Shows a video's file name and uploader, followed by its reviews in the order of the log. The
 * sheet of the video list and the page of deleted videos share it, and the latter sets isDeleted
 * to add who deleted the video and when.
 */
import { TimeUtils } from '../../../common/format/time_utils'
import { getReviewStatus } from './review_decision'
import type { VideoPlanInfoBO } from './video_plan_info_bo'
import { OwnPicture } from '../../../kit/frame/own_picture'
import './video_records.css'

const formatDateTime = (time: number) => TimeUtils.formatDateTimeStamp(time, 'yyyy.MM.dd HH:mm')

/** Where a video came from, and its reviews. */
export function VideoRecords({
  video,
  isDeleted,
}: {
  video: VideoPlanInfoBO
  isDeleted?: boolean
}) {
  // Upload and deletion times are cut to the minute by formatDateTime, while the reviews use the
  // formatter's default pattern. A review without a message shows a dash.
  return (
    <div className="video-records">
      <div className="video-records__file">
        <p>视频名称：{video.oriFileName}</p>
        <p>{`上传人：${video.uploadUname} ${formatDateTime(video.uploadDt)}`}</p>
        {isDeleted && <p>{`删除人：${video.deleteUname} ${formatDateTime(video.deleteDt)}`}</p>}
      </div>
      <ol>
        {video.reviewLogList.map(({ createDatetime, reviewUname, reviewStatus, reviewMsg }, at) => (
          <li key={at}>
            <OwnPicture src="images/video_notice_time.svg" alt="" width={14} height={14} />
            <p>{TimeUtils.formatDateTimeStamp(createDatetime)}</p>
            <p>
              <b>{reviewUname}</b> 操作 <b>{getReviewStatus(reviewStatus)}</b>
            </p>
            <p>意见：{reviewMsg || '-'}</p>
          </li>
        ))}
      </ol>
    </div>
  )
}
