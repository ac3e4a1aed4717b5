/*
 * Renders a notice once the start time has passed; the clock is read during rendering, and no
 * timer here triggers one.
 */
import { OwnPicture } from '../../../../kit/frame/own_picture'
import './started_notice.css'

/** Shows once the students may watch. */
export function StartedNotice({ playStartDt = 0 }: { playStartDt: number | undefined }) {
  if (!hasCome(playStartDt)) return null
  return (
    <p className="started-notice">
      <OwnPicture src="images/icon_textField_error.svg" alt="" width={14} height={14} />
      该专题已开课，学生仅可观看审核通过的视频
    </p>
  )
}

/**
 * Zero, which also stands in for an undefined time, counts as not started.
 */
function hasCome(time: number): boolean {
  return time !== 0 && Date.now() >= time
}
