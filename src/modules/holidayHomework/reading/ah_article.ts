import { makeAutoObservable } from 'mobx'
import type { AHQuestionModel } from '../../../audio_homework/ah_correct_model'
import { QorFile } from '../../../common/file/qor_file'
import { host } from '../../../host/current_host'

/** An article with the student's recording of it: at the server, or still on the device. */
export class AHArticle {
  readonly question: AHQuestionModel
  /** Outlives the page. */
  readonly localPath: string
  stuAnswerVoiceUrl: string
  /** A recording that is not uploaded yet lies at `localPath`. */
  localExist: boolean
  recorded: boolean

  private constructor(question: AHQuestionModel, localPath: string, localExist: boolean) {
    this.question = question
    this.localPath = localPath
    this.stuAnswerVoiceUrl = question.stuAnswerVoiceUrl
    this.localExist = localExist
    this.recorded = localExist || question.stuAnswerVoiceUrl !== ''
    makeAutoObservable(this, { question: false }, { autoBind: true })
  }

  /** What the server has counts, and not a recording that an earlier visit left behind. */
  static async init(question: AHQuestionModel, localPath: string): Promise<AHArticle> {
    if (question.stuAnswerVoiceUrl === '') {
      return new AHArticle(question, localPath, await host().files.exists(localPath))
    }
    await QorFile.discard(localPath)
    return new AHArticle(question, localPath, false)
  }

  get title(): string {
    return `文章${this.question.name}`
  }

  get audioPath(): string {
    return this.localExist ? this.localPath : this.stuAnswerVoiceUrl
  }

  /** Moves a finished recording into the place of the former. If that fails, the former stays. */
  async keep(takePath: string): Promise<boolean> {
    const { files } = host()
    try {
      await files.write(this.localPath, await files.read(takePath))
    } catch {
      return false
    }
    await QorFile.discard(takePath)
    this.setRecorded(true)
    return true
  }

  setRecorded(recorded: boolean): void {
    this.recorded = recorded
    this.localExist = recorded
  }

  /** The file stays until the homework is saved. */
  setUploaded(url: string): void {
    this.stuAnswerVoiceUrl = url
    this.localExist = false
  }

  deleteFile(): Promise<void> {
    return QorFile.discard(this.localPath)
  }
}
