/*
 * Draws the entries of a topic card: the video, the download and a general entry that is open or
 * closed with a reason. The video entry compares the clock with its start and end, once for its
 * look and again at a tap. The download entry only decides whether it is open and why not, and
 * leaves the drawing to GatedEntry.
 */
import { TimeUtils } from '../../common/format/time_utils'
import { TaskEntry } from '../../global/task_tab/task_entry'

export const unpublished = '暂未发布'

interface VideoEntryProps {
  isPublished: boolean
  start: number | undefined
  end: number | undefined
  /** It says "将于" before the start, and names the start also while the video runs. */
  isDetailed?: boolean
  /** Told of a tap between start and end, whatever was drawn. */
  onTap: (() => void) | undefined
}

export function VideoEntry(props: VideoEntryProps) {
  // These defaults make the test in tap() fail when a time is missing: no moment lies after
  // Infinity or before -Infinity.
  const { start = Infinity, end = -Infinity, onTap } = props
  const { note, hasArrow = false } = videoNote(props)
  const tap = () => {
    // The clock is read anew, as the card may have been drawn before the start and tapped after
    // it.
    const now = Date.now()
    if (start < now && now < end) onTap?.()
  }
  return (
    <TaskEntry
      icon="icon_holiday_video"
      text="观看视频"
      note={note}
      hasArrow={hasArrow}
      isDimmed={!hasArrow}
      callBack={onTap && tap}
    />
  )
}

/**
 * With start 1000 and end 2000, a clock of 999 gives the start time, 1500 the arrow and 2001
 * "ended". Without the arrow the entry is dimmed.
 */
function videoNote({ isPublished, start, end, isDetailed }: VideoEntryProps) {
  if (!isPublished || start === undefined || end === undefined) return { note: unpublished }
  const now = Date.now()
  const time = TimeUtils.formatDateTimeStamp(start)
  if (now < start)
    return {
      note: time && (
        <>
          {isDetailed && '将于 '}
          <em>{time}</em> 开播
        </>
      ),
    }
  // While the video runs, a plain entry has no note; only a detailed one repeats the start.
  return now > end
    ? { note: '已结束' }
    : { note: isDetailed && time && `${time} 开播`, hasArrow: true }
}

/**
 * Being unpublished outranks having no resource, so that reason is shown when both hold.
 */
export function ResourceEntry(props: {
  isPublished: boolean
  hasResource: boolean
  onTap: () => void
}) {
  const { isPublished, hasResource, onTap } = props
  return (
    <GatedEntry
      icon="icon_holiday_document"
      text="下载资料"
      isEnabled={isPublished && hasResource}
      reason={isPublished ? '暂无资料' : unpublished}
      onTap={onTap}
    />
  )
}

interface GatedEntryProps {
  icon: string
  text: string
  count?: number | undefined
  isEnabled: boolean
  /** Why it is not. */
  reason?: string
  onTap: () => void
}

/**
 * A closed entry gets no callback at all, and an open one drops its reason even if one was given.
 * The rest, such as icon and count, passes through untouched.
 */
export function GatedEntry({ isEnabled, reason, onTap, ...entry }: GatedEntryProps) {
  return (
    <TaskEntry
      {...entry}
      note={isEnabled ? undefined : reason}
      hasArrow={isEnabled}
      isDimmed={!isEnabled}
      callBack={isEnabled ? onTap : undefined}
    />
  )
}
