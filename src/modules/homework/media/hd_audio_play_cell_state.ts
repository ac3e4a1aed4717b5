/*
 * Controls the sound of one audio cell and keeps it from overlapping with others. `open` has to
 * come first, as it creates the player and subscribes to the events, both bound to the given
 * signal. Playing announces itself on the event bus, where the other cells hear it and pause.
 */
import { makeAutoObservable } from 'mobx'
import type { HDResource } from '../../../common/file/hd_resource'
import { QorAudioPlayer } from '../../../common/sound/qor_audio_player'
import { ZVEventBus } from '../../../kit/events/zv_event_bus'
import { ZVToast } from '../../../kit/feedback/zv_toast'
import {
  HomeworkDetailAudioPauseEvent,
  HomeworkDetailAudioPlayEvent,
} from '../homework_detail_events'

/** The sound of one cell, in whole seconds. It pauses when another sound or a video starts. */
export class HDAudioPlayCellState {
  /**
   * Undefined until `open`; till then the getters give false and 0.
   */
  private player: QorAudioPlayer | undefined = undefined
  private playedBeforeDrag = false
  private readonly resource: HDResource

  constructor(resource: HDResource) {
    this.resource = resource
    makeAutoObservable(this, {}, { autoBind: true })
  }

  get isPlaying(): boolean {
    return this.player?.isPlaying ?? false
  }

  get duration(): number {
    return Math.floor(this.player?.duration ?? 0)
  }

  /**
   * Kept within the slider's range: at a length of 12.4 and a position of 12.9, both read 12.
   */
  get position(): number {
    return Math.min(this.duration, Math.floor(this.player?.position ?? 0))
  }

  open(signal: AbortSignal): void {
    const { path } = this.resource
    this.player = new QorAudioPlayer(path, signal)
    void this.player.load()
    // The cell hears its own event too; comparing the paths keeps it from pausing itself.
    const yieldTo = ({ resource }: HomeworkDetailAudioPlayEvent) => {
      if (resource.path !== path) this.pause()
    }
    ZVEventBus.on(HomeworkDetailAudioPlayEvent, yieldTo, signal)
    ZVEventBus.on(HomeworkDetailAudioPauseEvent, () => this.pause(), signal)
  }

  toggle(): void {
    if (this.isPlaying) this.pause()
    else void this.play()
  }

  /**
   * The earlier state must be noted before the pause, which would make it false.
   */
  startDrag(): void {
    this.playedBeforeDrag = this.isPlaying
    this.pause()
  }

  seek(position: number): void {
    this.player?.seek(position)
  }

  /**
   * Plays from the chosen position even if the sound was paused before the drag.
   */
  endDrag(): void {
    void this.play()
  }

  /** The finger scrolls the list instead. */
  cancelDrag(): void {
    if (this.playedBeforeDrag) void this.play()
  }

  private async play(): Promise<void> {
    // Sent before playback is requested, and therefore also when the sound then fails to play.
    ZVEventBus.fire(new HomeworkDetailAudioPlayEvent(this.resource))
    if (!(await this.player?.play())) ZVToast.show('音频加载失败')
  }

  private pause(): void {
    this.player?.pause()
  }
}
