/*
 * Ties a player to one address and, if there is a video id, reports the time watched every 30
 * seconds and once more on leaving. `open` must come first: it starts the player, the count of
 * played seconds and the timer under one signal, and only then loads. The service's reply supplies
 * an id that later reports carry.
 */
import { kind, qorModel } from '../../../json/qor_model'
import type { QorId, QorJsonMap } from '../../../json/qor_json'
import { ZVEventBus } from '../../../kit/events/zv_event_bus'
import {
  ZVNAuthTokenUpdateFailedEvent,
  ZVNUserDidKickedOutEvent,
} from '../../../kit/events/zv_events'
import { after, every } from '../../../kit/life/lifetime'
import { wishDisplay } from '../../../kit/life/wish_display'
import type { RouteArguments } from '../../../kit/navigation/qor_routes'
import { QorUser } from '../../../model/qor_user'
import { ask } from '../../../net/ask'
import { QorVideocenterNet } from '../../../net/qor_videocenter_net'
import { PlayTime } from '../player/play_time'
import { VideoPlayerState } from '../player/video_player_state'

/**
 * The reply may be absent, and so may its id.
 */
const Heartbeat = kind.optional(qorModel({ id: kind.optional(kind.id) }))

/** Plays one video by its address, and reports the watching if the video has an id. */
export class QorViedoPageState {
  readonly player = new VideoPlayerState({ askAgain: () => this.load() })
  private readonly playTime = new PlayTime()
  private logId: QorId | undefined
  private isLeaving = false
  /**
   * Already aborted until `open` puts the screen's signal here.
   */
  private life = AbortSignal.abort()
  private readonly args: RouteArguments['/QorViedoPage']

  constructor(args: RouteArguments['/QorViedoPage']) {
    this.args = args
  }

  open(signal: AbortSignal): void {
    this.life = signal
    this.player.open(signal)
    this.playTime.follow(this.player.playback, signal)
    for (const event of [ZVNAuthTokenUpdateFailedEvent, ZVNUserDidKickedOutEvent]) {
      // The player stops when the login is lost, while the page itself stays open.
      ZVEventBus.on(event, () => this.player.playback.stop(), signal)
    }
    every(30_000, () => void this.uploadLog(), signal)
    const orientation = this.args.enterNeedPortraitUp ? 'portrait' : 'landscape'
    void wishDisplay({ orientation, systemBars: 'none' }, signal)
    this.load()
  }

  backFunc(close: () => void): void {
    // A second way back during the 100 ms wait would report and close twice.
    if (this.isLeaving) return
    this.isLeaving = true
    void this.uploadLog()
    after(100, () => this.leave(close), this.life)
  }

  /** Turned any earlier, the video would be laid out upright before it goes. */
  private leave(close: () => void): void {
    // Left out, the argument counts as true.
    if (this.args.backNeedPortraitUp ?? true)
      void wishDisplay({ orientation: 'portrait' }, this.life)
    close()
  }

  private load(): void {
    const track = { trackDefinition: '', url: this.args.videoUrl }
    // This must precede `prepare`, since it clears the tracks and makes the video start by itself.
    // Passing the present position lets a retry go on where the last attempt stood; the first load
    // passes 0.
    this.player.expectVideo(this.player.playback.position)
    this.player.playback.prepare([track], track)
  }

  private async uploadLog(): Promise<void> {
    const { videoId, recordParams } = this.args
    // The sixth counted second is the first that is reported.
    if (!videoId || this.playTime.seconds <= 5) return
    const user = QorUser.instance
    // The point is the position in the video, rounded down to seconds: 6900 ms gives 6. The play
    // time is seconds of the clock, so at double speed the two drift apart.
    const record: QorJsonMap = {
      lastPlayPointSec: Math.floor(this.player.gestures.shownPosition / 1000),
      realPlayTime: this.playTime.seconds,
      userClassId: user.classorgId ?? 0,
      userId: user.id,
      userSchoolId: user.schoolId ?? 0,
      videoId,
      ...(recordParams && { ...recordParams, source: recordParams['type'] ?? null }),
      ...(this.logId !== undefined && { id: this.logId }),
    }
    // No signal is passed, so the report sent on leaving isn't tied to the life of the page.
    const answer = await ask(
      QorVideocenterNet.post_videocenter_video_log_heartbeat(record),
      Heartbeat,
    )
    // A failed report keeps the former id, but a successful reply without one clears it.
    if (answer.status === 'done') this.logId = answer.value?.id
  }
}
