import { host } from '../../host/current_host'
import { answerInTime } from '../../kit/life/answer_in_time'
import { hasStarted, recorderPatience } from './has_started'
import { QorAudioConfig } from './qor_audio_config'

type QorAudioRecordStatus = 'init' | 'recording'

/** The app's one voice recorder. Its calls never reject, and have an end. */
export class QorAudioRecord {
  static readonly instance = new QorAudioRecord()

  /** Lives from the wish to start until the recorder has stopped. */
  private recording: AbortController | undefined
  private stopping: Promise<string | undefined> | undefined

  get status(): QorAudioRecordStatus {
    return this.recording ? 'recording' : 'init'
  }

  /**
   * Whether it has started; it doesn't while another recording runs. When the recorder fails
   * later it is stopped, and `onRecordError` gets what `stopRecord` would have given.
   */
  async startRecord(
    path: string,
    onRecordError?: (path: string | undefined) => void,
  ): Promise<boolean> {
    if (this.status === 'recording') return false
    const { audioRecord } = host()
    const recording = new AbortController()
    this.recording = recording
    const starting = audioRecord.invoke('startRecord', [QorAudioConfig.defaultConfig, path])
    if (!(await hasStarted(starting, () => void audioRecord.invoke('stopRecord')))) {
      if (this.recording === recording) this.recording = undefined
      return false
    }
    const fail = () => {
      if (!this.stopping) void this.stopRecord().then(onRecordError)
    }
    audioRecord.on('onAudioError', fail, recording.signal)
    return true
  }

  /** The path of the recorded file, if there is one. */
  stopRecord(): Promise<string | undefined> {
    this.stopping ??= this.stop()
    return this.stopping
  }

  private async stop(): Promise<string | undefined> {
    const path = await answerInTime(host().audioRecord.invoke('stopRecord'), recorderPatience)
    this.recording?.abort()
    this.recording = undefined
    this.stopping = undefined
    return path || undefined
  }
}
