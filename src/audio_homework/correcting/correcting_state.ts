/*
 * Leads the teacher through the students: `open` shows the first, and `finish` or `skip` moves on
 * through `jumpToNextStu` and `show`. A `CorrectingKind` supplies the requests and the model, and
 * `fetch` turns each reply into a `CorrectionDraft`, which holds the changes until `save` uploads
 * its files and sends it. The load's query is the current place, so title and requests follow one
 * value. `open` must come first, since it supplies the signal that the rest depends on.
 */
import { QorLoad } from '../../common/load/qor_load'
import { host } from '../../host/current_host'
import type { QorId } from '../../json/qor_json'
import { kind, type QorKind } from '../../json/qor_model'
import { ZVConfirm } from '../../kit/alerts/zv_confirm'
import { ZVEventBus } from '../../kit/events/zv_event_bus'
import { ZVLoading } from '../../kit/feedback/zv_loading'
import { ZVToast } from '../../kit/feedback/zv_toast'
import { onEnd } from '../../kit/life/lifetime'
import { Once } from '../../kit/life/once'
import { holdsWork } from '../../kit/life/unsent_work'
import { ask, done, failed, type QorAnswer } from '../../net/ask'
import type { ZVNetSender } from '../../net/zv_net_sender'
import { write } from '../../net/write'
import type { CorrectionRecord } from '../correction_record'
import { showAudioSheet } from '../recording/ah_audio_sheet'
import { PIHTchAudioModel } from '../recording/pih_tch_audio_model'
import type { CorrectingArguments } from './correcting_arguments'
import { RefreshScheduleListEvent } from './correcting_events'
import { CorrectionDraft, maxVoices } from './correction_draft'

/** How one kind of homework is fetched and saved. */
export interface CorrectingKind<R extends CorrectionRecord> {
  /**
   * `load` and `save` only build a request; sending it is left to the state. `save` may count on
   * the files having been uploaded.
   */
  read: QorKind<R>
  load(args: CorrectingArguments, stuId: QorId): ZVNetSender
  save(draft: CorrectionDraft): ZVNetSender
  /** The addresses of the pictures that were drawn on earlier. */
  images?(record: R): readonly string[]
}

/** The way through a list of students: each is loaded, corrected, and saved or skipped. */
export class CorrectingState<R extends CorrectionRecord = CorrectionRecord> {
  /** By the student's place in the list. */
  readonly draft = new QorLoad((at: number, signal) =>
    ZVLoading.whileReading(this.fetch(at, signal), { signal }),
  )
  /** Saving, skipping and leaving exclude each other, with their questions. */
  private readonly step = new Once()
  /**
   * Already aborted, so that before `open` the state behaves as if the page had ended.
   */
  private signal = AbortSignal.abort()
  private readonly kind: CorrectingKind<R>
  private readonly args: CorrectingArguments
  private readonly close: () => void

  constructor(homeworkKind: CorrectingKind<R>, args: CorrectingArguments, close: () => void) {
    this.kind = homeworkKind
    this.args = args
    this.close = close
  }

  get title(): string {
    const student = this.args.stuInfos[this.place]
    return student ? `${student.stuName}的作业` : ''
  }

  /** Until the work is there, its row in the list tells. */
  get isCorrecting(): boolean {
    // A loaded draft decides. Before that, a row with level 3 gives false and one without a level
    // gives true; a place outside the list gives false.
    const student = this.args.stuInfos[this.place]
    return this.draft.value?.isCorrecting ?? (student && student.level === undefined) ?? false
  }

  private get place(): number {
    return this.draft.query ?? this.args.currentIndex
  }

  open(signal: AbortSignal): void {
    this.signal = signal
    this.draft.endWith(signal)
    void host().playback.keepAwake(signal)
    // The draft is looked up when the page ends, not now, so the one discarded is whichever is
    // current then. The same holds for the question about unsaved work.
    onEnd(signal, () => this.draft.value?.discard())
    holdsWork(() => this.draft.value?.hasUnsavedWork === true, signal)
    this.show(this.args.currentIndex)
  }

  async finish(): Promise<void> {
    const draft = this.draft.value
    if (!draft) return
    if (draft.level === undefined) {
      ZVToast.show('请先选择评分等级')
      return
    }
    // The event is fired before moving on, so the list hears of the save even if the teacher
    // stays. Staying with the last student loads the work again, which replaces the draft by what
    // the server now holds. A failed save returns early and leaves the draft as it is.
    await this.step.run(async () => {
      if (!(await ZVLoading.during(this.save(draft), { signal: this.signal }))) return
      ZVEventBus.fire(new RefreshScheduleListEvent())
      if (!(await this.jumpToNextStu())) this.show(this.place)
    })
  }

  async skip(): Promise<void> {
    await this.step.run(async () => {
      const message = '当前作业批改中，进入下一份后将不保存批改内容'
      // On the last student a second question may follow. Staying there changes nothing, so the
      // draft survives even though its loss was accepted.
      if (await this.mayLeave(message, '下一份')) await this.jumpToNextStu()
    })
  }

  async back(): Promise<void> {
    await this.step.run(async () => {
      // Nothing is discarded here: closing ends the page's signal, and `open` has tied the
      // discarding to that.
      if (await this.mayLeave('当前作业批改中，返回后将不保存批改内容', '确认返回')) this.close()
    })
  }

  async recordVoice(draft: CorrectionDraft): Promise<void> {
    if (draft.voices.length >= maxVoices) {
      ZVToast.show('最多录制三段语音')
      return
    }
    // The sheet's promise is returned into the step, so while it is pending no save or skip can
    // change the student. The voice goes to the draft that was passed in.
    await this.step.run(async () => {
      const audioModel = await PIHTchAudioModel.init('', draft.record.stuId).catch(() => undefined)
      if (!audioModel) return ZVToast.show('无法保存录音，请检查存储空间')
      const finishCallback = () => draft.addVoice(audioModel)
      const options = { audioModel, finishCallback, isDialog: false, bottomSafeArea: true }
      return showAudioSheet(options, this.signal)
    })
  }

  private show(place: number): void {
    // The former draft is taken before `start`, which may drop it, and discarded only once the new
    // load has begun.
    const left = this.draft.value
    void this.draft.start(place)
    left?.discard()
  }

  private async fetch(at: number, signal: AbortSignal): Promise<QorAnswer<CorrectionDraft<R>>> {
    const student = this.args.stuInfos[at]
    // A place outside the list becomes a failed load, not an exception: with two students, 2 is
    // already outside.
    if (!student) return failed(new RangeError(`The list has no student at ${at}.`))
    const answer = await ask(this.kind.load(this.args, student.stuId), this.kind.read, signal)
    if (answer.status !== 'done') return answer
    const record = answer.value
    const { stuId, tchVoiceUrl } = record
    // The voices keep the order of their addresses, and one that can't be prepared rejects the
    // whole load.
    const voices = await Promise.all(tchVoiceUrl.map((url) => PIHTchAudioModel.init(url, stuId)))
    return done(new CorrectionDraft(record, voices, this.kind.images?.(record) ?? []))
  }

  private async save(draft: CorrectionDraft): Promise<boolean> {
    // The upload comes first because the request is built from the addresses it yields. If the
    // page ended meanwhile, nothing is sent and no message appears.
    const isUploaded = await draft.upload()
    if (this.signal.aborted) return false
    if (!isUploaded) {
      ZVToast.show('上传失败，请稍后再试')
      return false
    }
    const options = { signal: this.signal, isRepeatable: true }
    return (await write(this.kind.save(draft), kind.nothing, options)).status === 'done'
  }

  /** False when the teacher stays with the last student. */
  private async jumpToNextStu(): Promise<boolean> {
    // With two students, place 0 moves on as 1 < 2; at place 1 the comparison is 2 < 2, so the
    // teacher is asked whether to return. Closing counts as true, which keeps `finish` from
    // loading the student again.
    if (this.place + 1 < this.args.stuInfos.length) this.show(this.place + 1)
    else if (await this.confirm('当前作业已批改完成, 是否返回批改列表?', '确定')) this.close()
    else return false
    return true
  }

  private async mayLeave(message: string, right: string): Promise<boolean> {
    // Without a draft, or with one that has no unsaved work, the teacher may leave unasked.
    return !this.draft.value?.hasUnsavedWork || this.confirm(message, right)
  }

  private confirm(message: string, right: string): Promise<boolean> {
    const { signal } = this
    return ZVConfirm.ask({ look: 'wide', title: '提示', message, left: '再想想', right, signal })
  }
}
