/*
 * Draws answer videos as cells. A cell joins a surface that plays the video, a picture with the
 * running time, the title with the review verdict, and a footer with the upload and the caller's
 * links. It keeps no state: what it shows comes from the model, and a tap goes back through
 * `onPlay`.
 */
import type { ReactNode } from 'react'
import { TimeUtils } from '../../../../common/format/time_utils'
import { ZVFormatter } from '../../../../common/format/zv_formatter'
import { ZVInkWell } from '../../../../kit/buttons/zv_ink_well'
import { OwnPicture } from '../../../../kit/frame/own_picture'
import type { VideoModel } from '../../../ask/model/video_model'
import './video_cell.css'

interface VideoCellProps {
  model: VideoModel
  /**
   * Takes the links in `children` away too, since they stand inside the footer.
   */
  hideFooter: boolean
  onPlay: () => void
  /** The links at the end of the footer. */
  children?: ReactNode
}

/**
 * Has entries just for the states that differ from `passed`; a status without an entry falls back
 * to that.
 */
const reviews: Record<string, { word: string; color: string }> = {
  WAITREVIEW: { word: '待审', color: 'var(--light-text-color)' },
  FAILURE: { word: '不通过', color: 'var(--warning-color)' },
}
/** Also a video that needs no review. */
const passed = { word: '通过', color: 'var(--success-color)' }

/** Answer videos side by side where there is room. */
export function VideoCells({ children }: { children: ReactNode }) {
  return <div className="video-cells">{children}</div>
}

/** The row of one answer video. */
export function VideoCell({ model, hideFooter, onPlay, children }: VideoCellProps) {
  // The length comes in milliseconds and the formatter takes seconds, so 95000 is passed on as 95.
  // A length of 0 or none shows "-".
  const { title, durationMillisecond: length, reviewMessage, uploadDt, uploadUname } = model
  const { word, color } = reviews[model.reviewStatus] ?? passed
  return (
    <article className="video-cell">
      <ZVInkWell callBack={onPlay} label={title} className="video-cell__surface" />
      <div className="video-cell__picture">
        <OwnPicture src="images/icon_videoplay_bg.svg" alt="" width={150} height={84} />
        <OwnPicture src="images/homeworkDetail_videoPlayGray.svg" alt="" width={28} height={28} />
        <span>{length ? ZVFormatter.formatterMMSSBySec(length / 1000) : '-'}</span>
      </div>
      <div className="video-cell__texts">
        <h3>{title}</h3>
        <p>
          <span style={{ color }}>{word}</span>
          {reviewMessage && ` (意见: ${reviewMessage})`}
        </p>
      </div>
      {!hideFooter && (
        <footer className="video-cell__footer">
          <span>{`${TimeUtils.formatDateTimeStamp(uploadDt)} ${uploadUname}`}</span>
          {children}
        </footer>
      )}
    </article>
  )
}
