import { makeAutoObservable } from 'mobx'
import {
  AHRecorderState,
  type AHRecording,
} from '../../../audio_homework/recording/ah_recorder_state'
import { ZVToast } from '../../../kit/feedback/zv_toast'
import { Once } from '../../../kit/life/once'
import type { AHArticle } from './ah_article'

/** Records one article after the other. An earlier recording goes only when the new one is whole. */
export class AHRecordViewState {
  readonly recorder = new AHRecorderState((recording) => this.finish(recording))
  /** Counts the recordings, each of which needs a player of its own. */
  takes = 0
  private readonly storing = new Once()
  private take: { article: AHArticle; path: string } | undefined

  constructor() {
    makeAutoObservable<AHRecordViewState, 'take'>(this, { take: false }, { autoBind: true })
  }

  /** From the tap that starts a recording until its file is in place. */
  get isRecording(): boolean {
    return this.recorder.status !== 'idle' || this.storing.isRunning
  }

  async tap(article: AHArticle, path: string): Promise<void> {
    if (this.storing.isRunning) return
    if (!this.isRecording) this.take = { article, path }
    await this.recorder.tap(path)
  }

  private finish({ hasFile }: AHRecording): void {
    if (!this.take) return
    const { article, path } = this.take
    if (hasFile) void this.storing.run(async () => this.tell(await article.keep(path)))
    else article.setRecorded(false)
  }

  private tell(isKept: boolean): void {
    if (isKept) this.takes++
    else ZVToast.show('保存失败,请重新录音')
  }
}
