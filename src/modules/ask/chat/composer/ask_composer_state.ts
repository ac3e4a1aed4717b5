/*
 * Holds the draft of an answer, meaning its text, its attachments and the other topics it goes to,
 * as observable state for the composer's views. Files come in from the album, the camera, the
 * recorder or a quoted reply; the first three check for room first and end in `attach`, while a
 * quote replaces text and files together. `open` must run before anything is added, because it
 * supplies the page's signal, on which attaching, questions and clean-up depend. Local copies
 * belong to this state, which discards them when they are removed, replaced or left behind.
 */
import { makeAutoObservable, observableRef } from 'mobx'
import { PIHTchAudioModel } from '../../../../audio_homework/recording/pih_tch_audio_model'
import { QorCameraAsset } from '../../../../common/device/qor_camera_asset'
import { QorPermissionCheck } from '../../../../common/device/qor_permission_check'
import { showAudioSheet } from '../../../../audio_homework/recording/ah_audio_sheet'
import { HDResource } from '../../../../common/file/hd_resource'
import type { AudioManager } from '../../../../common/sound/audio_manager'
import type { HostFile } from '../../../../host/services/host_files'
import { ZVConfirm, type ZVQuestion } from '../../../../kit/alerts/zv_confirm'
import { ZVLoading } from '../../../../kit/feedback/zv_loading'
import { ZVToast } from '../../../../kit/feedback/zv_toast'
import { onEnd } from '../../../../kit/life/lifetime'
import { Newest } from '../../../../kit/life/newest'
import { Once } from '../../../../kit/life/once'
import { QorRouter } from '../../../../kit/navigation/qor_router'
import { holdsWork } from '../../../../kit/life/unsent_work'
import type { QorAskModel } from '../../model/qor_ask_model'
import type { QorAskReplyInfo } from '../../model/qor_ask_reply_info'
import { attachmentOf, discardCopy, isMedia } from './ask_attachments'

/**
 * Both the check for room and the number offered to the album picker derive from this: with two
 * files attached, the picker may return one.
 */
const mostFiles = 3
/** In place of a student's id, in the name of the recordings' folder. */
const recordingFolder = 1111

/** The answer that is being written. */
export class AskComposerState {
  content = ''
  /**
   * Only the reference is observed, so a change must assign a new array; pushing into this one
   * would go unnoticed by the views.
   */
  resources: readonly HDResource[] = []
  /** Other topics that get the same answer. */
  togetherTopics: readonly QorAskModel[] = []
  /** Picked files are on their way into the answer. */
  private attaching: Promise<void> | undefined
  /**
   * Governs the loading cover over the page while picked files are read, so that it can be lifted
   * before they are done.
   */
  private readonly covering = new Newest()
  private readonly audio: AudioManager
  private readonly isHoliday: boolean
  private readonly recording = new Once()
  /**
   * Aborted until `open` replaces it; a file attached before that would be discarded at once.
   */
  private signal = AbortSignal.abort()

  constructor(audio: AudioManager, isHoliday: boolean) {
    this.audio = audio
    this.isHoliday = isHoliday
    // The private names are listed as a type argument because MobX's types don't see private
    // members otherwise.
    makeAutoObservable<AskComposerState, 'attaching' | 'covering' | 'signal'>(
      this,
      {
        resources: observableRef,
        togetherTopics: observableRef,
        attaching: observableRef,
        covering: false,
        signal: false,
      },
      { autoBind: true },
    )
  }

  open(signal: AbortSignal): void {
    this.signal = signal
    this.covering.endWith(signal)
    holdsWork(() => this.hasWork, signal)
    // Reads the attachments when the page ends, not now, so it covers whatever is in the draft by
    // then.
    onEnd(signal, () => this.resources.forEach(discardCopy))
  }

  /**
   * Blanks count as content here, unlike in `hasWork`: two spaces make both this and `hasWork`
   * false. Files still on their way don't count either.
   */
  get isEmpty(): boolean {
    return this.content === '' && this.resources.length === 0
  }

  /** Blanks are no loss. */
  get hasWork(): boolean {
    return this.content.trim() !== '' || this.resources.length > 0 || this.attaching !== undefined
  }

  /** Whoever would lose something is asked, also while that is still on its way. */
  async mayLeave(question: ZVQuestion): Promise<boolean> {
    // The cover is lifted first, or it would lie over the question. If the user stays, `cover`
    // puts it back, provided files are still on their way.
    this.covering.cancel()
    const mayLeave = !this.hasWork || (await ZVConfirm.ask({ ...question, signal: this.signal }))
    if (!mayLeave) this.cover()
    return mayLeave
  }

  type(content: string): void {
    this.content = content
  }

  remove(resource: HDResource): void {
    // A recording that is being played must fall silent when it leaves the draft, since its player
    // goes with it.
    if (this.audio.currentUrl === (resource.path || resource.localCachePath)) this.audio.stop()
    // Compares by identity, so a caller has to pass the very object from `resources`.
    this.resources = this.resources.filter((one) => one !== resource)
    discardCopy(resource)
  }

  setTogether(topics: readonly QorAskModel[]): void {
    this.togetherTopics = topics
  }

  clear(): void {
    // `remove` assigns a new array each time, so this loop keeps walking the one it started with
    // and skips nothing.
    for (const resource of this.resources) this.remove(resource)
    this.content = ''
    this.togetherTopics = []
  }

  async addFromAlbum(): Promise<void> {
    if (!this.makeRoom()) return
    // The picker hands over the promise of the work begun by `attachFiles`, which lets the page be
    // covered while the files are read.
    const onChosen = (attaching: Promise<void>) => void this.awaitFiles(attaching)
    const options = { includeVideo: true, signal: this.signal, onChosen }
    // At least 1, as `makeRoom` has just refused a full draft.
    const room = mostFiles - this.resources.length
    await QorCameraAsset.assetImages((files) => this.attachFiles(files), room, options)
  }

  async addFromCamera(): Promise<void> {
    if (!this.makeRoom()) return
    const options = { isDialog: true, signal: this.signal }
    // No `onChosen` is passed here, so the callback itself wraps the work in `awaitFiles`.
    await QorCameraAsset.cameraImages((files) => this.awaitFiles(this.attachFiles(files)), options)
  }

  async addAudio(): Promise<void> {
    // `makeRoom` also stops playback, so nothing is playing when the recording begins.
    if (this.makeRoom()) await this.recording.run(() => this.record())
  }

  async quote(model: QorAskModel): Promise<void> {
    const { isHoliday, signal } = this
    const warning = {
      title: '提示',
      message: '引用回复后，将清空当前已有回答内容',
      right: '确认引用',
    }
    // The question comes before the page for quoting opens; the draft itself is replaced only once
    // a reply is chosen there and `takeOver` runs. Declining leaves everything as it was.
    if (this.hasWork && !(await ZVConfirm.ask({ ...warning, signal }))) return
    this.audio.stop()
    await QorRouter.jumpToPageWithNavigator('/TchQuoteAskPage', {
      arguments: { isHoliday, model, callBack: (reply) => this.takeOver(reply) },
    })
  }

  chooseTogether(originalTopic: QorAskModel, isAnswered: boolean): void {
    this.audio.stop()
    void QorRouter.jumpToPageWithNavigator('/TchTogetherAskPage', {
      arguments: {
        isHoliday: this.isHoliday,
        isAnswered,
        originalTopic,
        selectTopics: [...this.togetherTopics],
        // The choice replaces the earlier one as a whole; the page received a copy of the list, so
        // it can't alter the draft's own array.
        callBack: (topics) => this.setTogether(topics),
      },
    })
  }

  /** Whether another file may be added; then the page falls silent for it. */
  private makeRoom(): boolean {
    const hasRoom = this.resources.length < mostFiles
    if (hasRoom) this.audio.stop()
    else ZVToast.show('最多支持3个文件')
    return hasRoom
  }

  private async attachFiles(files: readonly HostFile[]): Promise<void> {
    // One after the other, so the attachments keep the order in which they were picked. A file
    // that can't be read yields undefined, which `attach` passes over.
    for (const { path } of files) this.attach(await attachmentOf(path))
  }

  private async awaitFiles(attaching: Promise<void>): Promise<void> {
    // Must come before `cover`, which does nothing while `attaching` is unset.
    this.setAttaching(attaching)
    this.cover()
    await attaching
    this.setAttaching(undefined)
  }

  /**
   * A method of its own because code after an `await` is no longer inside a MobX action, whereas
   * this call is one.
   */
  private setAttaching(attaching: Promise<void> | undefined): void {
    this.attaching = attaching
  }

  /** The answer can't leave without what is on its way into it. */
  private cover(): void {
    if (this.attaching)
      void ZVLoading.whileReading(this.attaching, { signal: this.covering.begin() })
  }

  private async record(): Promise<void> {
    if (!(await QorPermissionCheck.mayUseMicrophone())) return
    // A failed start is turned into undefined, so that it ends in the message below and not in a
    // rejection.
    const audioModel = await PIHTchAudioModel.init('', recordingFolder).catch(() => undefined)
    if (!audioModel) {
      ZVToast.show('录音失败，请重试')
      return
    }
    const finishCallback = () => {
      const { localExist, localPath: localCachePath, duration: totalSec } = audioModel
      // Without a recorded file nothing is attached, for instance when the sheet is closed before
      // one exists.
      if (localExist) this.attach(new HDResource({ type: 'audio', localCachePath, totalSec }))
    }
    const options = { audioModel, finishCallback, isDialog: true, bottomSafeArea: false }
    await showAudioSheet(options, this.signal)
  }

  private attach(resource: HDResource | undefined): void {
    if (!resource) return
    // what comes after the page has been left goes, too
    if (this.signal.aborted) discardCopy(resource)
    else this.resources = [...this.resources, resource]
  }

  private takeOver({ content }: QorAskReplyInfo): void {
    // Has to happen before `resources` is assigned, as afterwards nothing here would refer to the
    // old local copies.
    this.resources.forEach(discardCopy)
    this.content = content?.content ?? ''
    // Keeps only the kinds of file that the upload knows how to record. A reply without content
    // leaves an empty draft; the chosen topics stay in either case.
    this.resources = content?.fileInfo.filter(isMedia) ?? []
  }
}
