import { makeAutoObservable } from 'mobx'
import { QorFile } from '../../common/file/qor_file'
import type { QorId } from '../../json/qor_json'
import { QorUser } from '../../model/qor_user'

let lastTime = 0

/** One voice comment of the teacher: at the server, or newly recorded on the device. */
export class PIHTchAudioModel {
  /** Empty until the recording is uploaded, and after it is deleted. */
  tchVoiceUrl: string
  /** Where a new recording goes. */
  readonly localPath: string
  /** A new recording lies at `localPath`. */
  localExist = false
  /** Of a new recording, in seconds; 0 when it is not known. */
  duration = 0

  private constructor(tchVoiceUrl: string, localPath: string) {
    this.tchVoiceUrl = tchVoiceUrl
    this.localPath = localPath
    makeAutoObservable(this, {}, { autoBind: true })
  }

  /** Rejects when the device has no place for files. */
  static async init(tchVoiceUrl: string, stuId: QorId): Promise<PIHTchAudioModel> {
    // several may come within a millisecond, and must not share a file
    lastTime = Math.max(Date.now(), lastTime + 1)
    const folder = ['ZVAudioDir', String(QorUser.instance.id), `tch_${stuId}`] as const
    return new PIHTchAudioModel(tchVoiceUrl, await QorFile.saveFilePath(`${lastTime}.mp3`, folder))
  }

  /** Where its upload has put it. */
  setAddress(url: string): void {
    this.tchVoiceUrl = url
  }

  async deleteAudio(): Promise<void> {
    this.tchVoiceUrl = ''
    this.localExist = false
    await QorFile.discard(this.localPath)
  }
}
