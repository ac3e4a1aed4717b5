/*
 * Runs the answer page: it gets the homework, keeps the current article and passes taps to the
 * recorder. The homework comes by one of three ways, which `open` chooses. Changing the article,
 * leaving and submitting all ask `isFree` first, since a recording belongs to the article it was
 * started on and must be stored before anything else happens.
 */
import { makeAutoObservable } from 'mobx'
import { showInstructionsOnce } from '../../../audio_homework/ah_instructions'
import { host } from '../../../host/current_host'
import { ZVToast } from '../../../kit/feedback/zv_toast'
import { Once } from '../../../kit/life/once'
import { holdsWork } from '../../../kit/life/unsent_work'
import { valueOf } from '../../../net/ask'
import type { AHArticle } from './ah_article'
import type { AHInfoModel } from './ah_info_model'
import { AHReading } from './ah_reading'
import { AHRecordViewState } from './ah_record_view_state'
import { type AnswerArguments, FetchedReading } from './reading_arguments'
import { submitReading } from './submit_reading'

/** A student reads the articles aloud, one after the other, and hands the recordings in. */
export class AudioHomeworkAnswerPageState {
  readonly reading = new AHReading()
  readonly recordView = new AHRecordViewState()
  index = 0
  private readonly submitting = new Once()
  private readonly args: AnswerArguments
  /**
   * Already aborted until `open` puts the page's signal here, so that work tied to it earlier
   * counts as ended.
   */
  private signal = AbortSignal.abort()

  constructor(args: AnswerArguments) {
    this.args = args
    // The arguments and the signal stay plain values; the rest becomes observable, and the methods
    // can be passed on without their object.
    makeAutoObservable<AudioHomeworkAnswerPageState, 'args' | 'signal'>(
      this,
      { args: false, signal: false },
      { autoBind: true },
    )
  }

  get title(): string {
    // Without arguments the title comes from what the host sent, which the load keeps as its
    // query. Before that it is empty.
    return (this.args ?? this.reading.load.query)?.navTitle ?? ''
  }

  get model(): AHInfoModel | undefined {
    return this.reading.load.value
  }

  get article(): AHArticle | undefined {
    return this.model?.articles[this.index]
  }

  /**
   * The signal must be set and the reading opened before one of the three ways starts, as they
   * rely on both. A model handed over with `isChange` is used as it is: no request, no requirement
   * shown and no keep-alive.
   */
  open(signal: AbortSignal): void {
    const { args } = this
    this.signal = signal
    this.reading.open(signal)
    this.recordView.recorder.open(signal)
    // Recordings kept during this visit count as unsent work.
    holdsWork(() => this.recordView.takes > 0, signal)
    void host().playback.keepAwake(signal)
    if (!args) this.waitForHost()
    else if ('isChange' in args) this.reading.load.set(args.infoModel)
    else void this.getHomeworkInfoData(args)
  }

  mayChangeQuestion(): boolean {
    return this.isFree('当前正在录制音频中,无法切换题目')
  }

  mayLeave(): boolean {
    return this.isFree('当前正在录制音频，无法返回')
  }

  changeQuestion(index: number): void {
    if (this.mayChangeQuestion()) this.index = index
  }

  async tapMicrophone(): Promise<void> {
    const { model, article } = this
    if (model && article) await this.recordView.tap(article, model.takePath)
  }

  async submit(): Promise<void> {
    const { model, signal } = this
    if (!model || !this.isFree('当前正在录制音频，无法提交')) return
    // `submitting` lets one submission run at a time, so a double tap does not upload twice.
    await this.submitting.run(() => submitReading(model, signal))
  }

  /**
   * Does more than answer: a refusal also shows its toast. Call it only in reply to something the
   * student did.
   */
  private isFree(refusal: string): boolean {
    if (this.recordView.isRecording) ZVToast.show(refusal)
    return !this.recordView.isRecording
  }

  /** Without the overlay, which would hold the back key: the host may never send it. */
  private waitForHost(): void {
    const take = (sent: FetchedReading) => {
      // a repeated call must not take the articles from under the microphone
      if (!this.model) void this.getHomeworkInfoData(sent)
    }
    // The listener stays for as long as the page. After a failed load there is still no model, so
    // another call from the host loads again.
    host().commonChannel.on('homeworkInfo', (sent) => take(FetchedReading(sent)), this.signal)
  }

  /**
   * Ends early when the load brings no model. Otherwise the server hears of the student at once
   * and then every 20 seconds, and the teacher's requirement, if there is one, is shown once per
   * homework.
   */
  private async getHomeworkInfoData(fetched: FetchedReading): Promise<void> {
    const { reading, signal } = this
    const model = valueOf(await reading.load.start(fetched))
    if (!model) return
    reading.refreshAnswerRecord()
    reading.keepAlive(signal)
    const message = model.info.comment
    if (message === '') return
    await showInstructionsOnce(fetched.homeworkId, { title: '朗读要求', message, signal })
  }
}
