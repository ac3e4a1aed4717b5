/*
 * Plays one recording and coordinates with the other cells through events alone. `open` creates
 * the player and subscribes it until the signal ends; `tap` then starts or stops it.
 */
import { makeAutoObservable } from 'mobx'
import { ZVFormatter } from '../../common/format/zv_formatter'
import { QorAudioPlayer } from '../../common/sound/qor_audio_player'
import { ZVEventBus } from '../../kit/events/zv_event_bus'
import { ZVToast } from '../../kit/feedback/zv_toast'
import { AHPlayAudioEvent, AHStopPlayAudioEvent } from '../audio_homework_events'

/** One recording. Only one plays at a time, and one that stops is back at its start. */
export class AHAudioPlayCellState {
  private player: QorAudioPlayer | undefined
  private readonly audioPath: string

  constructor(audioPath: string) {
    this.audioPath = audioPath
    makeAutoObservable(this)
  }

  get isPlaying(): boolean {
    return this.player?.isPlaying ?? false
  }

  /** What is left to play. Empty until that is known. */
  get timeText(): string {
    const { duration = 0, position = 0 } = this.player ?? {}
    if (duration === 0) return ''
    // Both are rounded down before subtracting: 12.7 seconds long and at 3.2 gives 12 - 3 = 9.
    return ZVFormatter.formatterShortBySec(Math.floor(duration) - Math.floor(position))
  }

  open(signal: AbortSignal): void {
    // Without an address there is no player: the time stays empty and a tap does nothing.
    if (this.audioPath === '') return
    const player = new QorAudioPlayer(this.audioPath, signal)
    this.player = player
    void player.load()
    const stopForOther = ({ audioPath }: AHPlayAudioEvent) => {
      // The cell that fired the event hears it too and must not stop itself.
      if (audioPath !== this.audioPath) player.stop()
    }
    ZVEventBus.on(AHPlayAudioEvent, stopForOther, signal)
    ZVEventBus.on(AHStopPlayAudioEvent, () => player.stop(), signal)
  }

  async tap(): Promise<void> {
    const { player } = this
    if (!player || player.isPlaying) {
      player?.stop()
      return
    }
    // Fired before `play`, so the others are told to stop before this one starts.
    ZVEventBus.fire(new AHPlayAudioEvent(this.audioPath))
    if (!(await player.play())) ZVToast.show('音频加载失败')
  }
}
