/*
 * Plays a homework's videos, loads its notices and reports how far the watching has come. The
 * constructor reads the reply, which settles the first video, where it resumes and whether it
 * starts at once. open then ties the player, the watch timer, the notices and the five-minute
 * report (300_000 ms) to one signal. The timed report, a change of video and the end of a slider
 * move lead to uploadLog, which draws on playlist and playTime and keeps the log's id for the next
 * report.
 */
import { QorLoad } from '../../../common/load/qor_load'
import { host } from '../../../host/current_host'
import type { QorId, QorJsonMap } from '../../../json/qor_json'
import { kind, readIfPossible } from '../../../json/qor_model'
import { every } from '../../../kit/life/lifetime'
import { ask } from '../../../net/ask'
import { QorHolidayvideoNet as Net } from '../../../net/qor_holidayvideo_net'
import { VHNoticeModel } from '../../homework/announcements/vh_notice_model'
import { PlayTime } from '../../video/player/play_time'
import { VideoPlaylistState } from '../../video/playlist/video_playlist_state'
import { VHInfoModel } from './vh_info_model'

const isTeacher = true

/** A teacher watches a homework's videos as its students get them, and the watching is logged. */
export class VideoHomeworkPageState {
  /** None when the homework could not be read. */
  readonly info: VHInfoModel | undefined
  readonly playlist: VideoPlaylistState
  /** Of the bar and of the sheet. */
  readonly notices = new QorLoad((homeworkId: QorId, signal) => {
    // holidayTask is read when a load runs, not when this field is set up, and by then the
    // constructor has assigned it.
    const sender = Net.get_holidayvideo_student_holidayvideo_notice_list_byhomework(
      homeworkId,
      this.holidayTask,
      isTeacher,
    )
    return ask(sender, kind.list(VHNoticeModel), signal)
  })
  private readonly holidayTask: boolean
  private readonly playTime = new PlayTime()
  private playLogId: QorId | null = null

  constructor(resultDic: QorJsonMap, holidayTask = true) {
    this.info = readIfPossible(VHInfoModel, resultDic)
    this.holidayTask = holidayTask
    // Info that could not be read gives an empty video list and no automatic start.
    this.playlist = new VideoPlaylistState({
      ...startOf(this.info),
      startsAtOnce: this.info?.videoStatus === 'SUCCESS',
      authorise: ({ videoToken }) =>
        Net.get_holidayvideo_student_holidayvideo_video_playauth(videoToken, isTeacher),
      chooseTrack: (tracks) => tracks[0],
      overlay: { first: 'none', later: 'untilPrepared' },
      beforeChange: () => void this.uploadLog(),
      onSliderEnd: () => void this.uploadLog(),
    })
  }

  open(signal: AbortSignal): void {
    this.playlist.open(signal)
    this.playTime.follow(this.playlist.player.playback, signal)
    every(300_000, () => void this.uploadLog(), signal)
    if (this.info) void this.notices.endWith(signal).start(this.info.homeworkId)
  }

  /** Tells where the watching stands at this moment, also if the screen closes meanwhile. */
  async uploadLog(): Promise<void> {
    const { current, player } = this.playlist
    // Four seconds or less are not reported: at 4 this returns, at 5 it goes on.
    if (!current || !this.info || this.playTime.seconds <= 4) return
    // The values are taken before the first await, because the position and the current video may
    // move on while the app's version is fetched.
    const log = {
      holidayTask: this.holidayTask,
      holidayvideoId: this.info.holidayvideoId,
      homeworkId: this.info.homeworkId,
      lastPlayPointSec: Math.floor(player.gestures.shownPosition / 1000),
      os: 'Android',
      playActuallySec: this.playTime.seconds,
      playLogId: this.playLogId,
      recordmode: 'COVER',
      videoId: current.videoId,
    }
    const { version } = await host().appInfo()
    const sender = Net.put_holidayvideo_student_holidayvideo_video_playlog(
      { browser: version, ...log },
      isTeacher,
    )
    const answer = await ask(sender, kind.orElse(kind.id, null))
    // The first report carries null, later ones the id answered here. A failed request leaves the
    // earlier id in place.
    if (answer.status === 'done') this.playLogId = answer.value
  }
}

/** The video that was watched last, at its place. If that is gone, the user picks one. */
function startOf(info: VHInfoModel | undefined) {
  const videos = info?.originalVideoInfo ?? []
  const last = info?.lastPlayInfo[0]
  const resumed = videos.find(({ videoId }) => videoId === last?.videoId)
  // The place is stored in seconds and the player wants milliseconds: 90 becomes 90000.
  if (last && resumed) return { videos, first: resumed, startsAt: last.lastPlayPointSec * 1000 }
  // Undefined makes the user choose. A single video is taken even if another one was watched last.
  return { videos, first: last && videos.length > 1 ? undefined : videos[0] }
}
