/*
 * Takes a microphone button from idle through starting, recording and finishing, and hands the
 * outcome to `onFinish`. `open` has to come before the first tap, because the signal is aborted
 * until then and nothing starts under an aborted one. A tap, the time limit, an inactive app, the
 * end of the screen or an error can end a recording; whichever comes first changes the status, and
 * the others then find nothing to end.
 */
import { makeAutoObservable } from 'mobx'
import { onAppInactive } from '../../common/device/app_lifecycle'
import { QorPermissionCheck } from '../../common/device/qor_permission_check'
import { QorFile } from '../../common/file/qor_file'
import { QorAudioRecord } from '../../common/sound/qor_audio_record'
import { host } from '../../host/current_host'
import { ZVEventBus } from '../../kit/events/zv_event_bus'
import { ZVToast } from '../../kit/feedback/zv_toast'
import { every, onEnd } from '../../kit/life/lifetime'
import { Newest } from '../../kit/life/newest'
import { AHStopPlayAudioEvent } from '../audio_homework_events'

export interface AHRecording {
  hasFile: boolean
  /** Absent when the recorder broke off by itself. */
  seconds?: number
}

const longest = 600

/** A microphone button: records into a file for up to ten minutes, and ends each recording once. */
export class AHRecorderState {
  /**
   * Changed before each wait, so it serves as a lock: a tap during `starting` or `finishing` falls
   * through to `finish`, which returns at once.
   */
  status: 'idle' | 'starting' | 'recording' | 'finishing' = 'idle'
  seconds = 0
  /** Lives while the status is `recording`. */
  running = AbortSignal.abort()
  private readonly runs = new Newest()
  private signal = AbortSignal.abort()
  private readonly onFinish: (recording: AHRecording) => void

  constructor(onFinish: (recording: AHRecording) => void) {
    this.onFinish = onFinish
    makeAutoObservable<AHRecorderState, 'runs' | 'signal' | 'onFinish'>(
      this,
      { running: false, runs: false, signal: false, onFinish: false },
      { autoBind: true },
    )
  }

  get showsTime(): boolean {
    return this.status === 'recording' || this.status === 'finishing'
  }

  /** A recording that its screen doesn't see to the end is thrown away. */
  open(signal: AbortSignal): void {
    this.signal = signal
    this.runs.endWith(signal)
    onEnd(signal, () => void this.finish())
  }

  /** Starts to record into this file, or ends the recording. */
  async tap(path: string): Promise<void> {
    if (this.status === 'idle') await this.start(path)
    else if (this.status === 'recording' && this.seconds === 0) ZVToast.show('录音时长过短')
    else await this.finish()
  }

  async finish(): Promise<void> {
    if (this.status !== 'recording') return
    this.status = 'finishing'
    // Stops the ticks before the wait, since `seconds` is read only after it.
    this.runs.cancel()
    this.end(await QorAudioRecord.instance.stopRecord(), { seconds: this.seconds })
  }

  private async start(path: string): Promise<void> {
    this.status = 'starting'
    const isAllowed = await QorPermissionCheck.mayUseMicrophone()
    // The screen may have ended while the permission was being asked.
    if (isAllowed && !this.signal.aborted && (await this.startRecorder(path))) this.record()
    else this.rest()
  }

  private async startRecorder(path: string): Promise<boolean> {
    ZVEventBus.fire(new AHStopPlayAudioEvent())
    await QorFile.discard(path)
    const hasStarted = await QorAudioRecord.instance.startRecord(path, (file) =>
      this.breakOff(file),
    )
    if (!hasStarted && !this.signal.aborted) ZVToast.show('录音初始化失败,请重新录音')
    return hasStarted
  }

  private record(): void {
    this.status = 'recording'
    this.seconds = 0
    this.running = this.runs.begin()
    every(1000, () => this.tick(), this.running)
    onAppInactive(() => void this.finish(), this.running)
    // a display that goes off would end the recording
    void host().playback.keepAwake(this.running)
    // If the screen ended during the start, its call of `finish` came too early to stop anything,
    // so it is repeated here.
    if (this.signal.aborted) void this.finish()
  }

  private tick(): void {
    if (++this.seconds >= longest) void this.finish()
  }

  private breakOff(path: string | undefined): void {
    // During `finishing` the stop under way reports the file itself.
    if (this.status === 'recording') this.end(path)
  }

  private end(path: string | undefined, length?: { seconds: number }): void {
    // Idle comes before `onFinish`: that may close the sheet, whose end calls `finish` again, and
    // after a break-off the status would still be `recording`.
    this.rest()
    if (this.signal.aborted) {
      if (path) void QorFile.discard(path)
      return
    }
    this.onFinish({ hasFile: path !== undefined, ...length })
    if (path === undefined) ZVToast.show('保存失败,请重新录音')
  }

  private rest(): void {
    this.status = 'idle'
    this.runs.cancel()
  }
}
