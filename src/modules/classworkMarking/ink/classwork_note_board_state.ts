import { action, makeObservable, observable, observableRef, runInAction } from 'mobx'
import type { ZVBoardPictures } from '../../../board/zv_board_pictures'
import { onEnd } from '../../../kit/life/lifetime'
import { Newest } from '../../../kit/life/newest'
import { QorStuNoteBoardImageModel } from '../../../noteboard/images/qor_stu_note_board_image_model'
import { QorStuNoteBoardController } from '../../../noteboard/qor_stu_note_board_controller'
import { containScale } from '../../../noteboard/qor_stu_note_board_frame'
import { ClassworkInkDocument } from './classwork_ink_document'
import { loadTeacherInk } from './classwork_ink_group'
import { ClassworkInkSheets } from './classwork_ink_sheets'
import type { ClassworkInkStore } from './classwork_ink_store'

/** A board never changes them. */
export interface ClassworkBoardInputs {
  readonly inkKeys: readonly string[]
  /** Where the ink that is submitted under these keys lies. An address may be empty. */
  readonly inkUrls: readonly string[]
  readonly imageUrls: readonly string[]
  readonly teacherInkUrl: string
  readonly isHorizontal: boolean
}

interface Needs {
  store: ClassworkInkStore
  pictures: Pick<ZVBoardPictures, 'take' | 'missingAmong'>
  /** The ink is not what was submitted, and will have to be uploaded. */
  onChange: () => void
  /** The strokes are again those that were submitted. */
  onRevert: () => void
  /** The user does without the ink, which can't be loaded. */
  isWithoutInk: boolean
}

/** The pictures of one answer with their ink. Every change becomes a draft at once. */
export class ClassworkNoteBoardState {
  /** `loaded` until the pictures lie in the view. */
  status: 'loading' | 'failed' | 'loaded' | 'ready' = 'loading'
  /** The places of the pictures that could not be loaded, from 0. Then the ink stays as it is. */
  missing: readonly number[] = []
  /** The ink could not be loaded, and stays as it is too. */
  isInkMissing = false
  sheets: ClassworkInkSheets | undefined = undefined
  readonly noteBoard = new QorStuNoteBoardController()
  readonly key: string
  private readonly inputs: ClassworkBoardInputs
  private readonly needs: Needs
  private readonly loads = new Newest()
  /** It has come with ink that was not submitted, maybe on other pictures. */
  private hasDraft = false
  /** The strokes that the server has on these pictures. */
  private submittedCount = 0

  constructor(inputs: ClassworkBoardInputs, needs: Needs) {
    this.key = ClassworkNoteBoardState.keyOf(inputs)
    this.inputs = inputs
    this.needs = needs
    makeObservable(this, {
      status: observable,
      missing: observableRef,
      isInkMissing: observable,
      sheets: observableRef,
      load: action,
      failInk: action,
      fit: action,
    })
  }

  /** With another key a new board takes this one's place. */
  static keyOf({ inkKeys, imageUrls, isHorizontal }: ClassworkBoardInputs): string {
    return JSON.stringify([inkKeys, imageUrls, isHorizontal])
  }

  open(signal: AbortSignal): void {
    this.loads.endWith(signal)
    onEnd(signal, () => this.noteBoard.dispose())
    // it outlives the signal: a stroke that is still under the pen ends when the view goes
    this.noteBoard.pathEndCallBack = () => this.changed()
    void this.load()
  }

  async load(): Promise<void> {
    const signal = this.loads.begin()
    this.status = 'loading'
    const { pictures: source, isWithoutInk } = this.needs
    const [pictures, ink] = await Promise.all([
      source.take(this.inputs.imageUrls, signal),
      isWithoutInk ? undefined : this.loadInk(signal).catch(() => 'failed' as const),
    ])
    if (signal.aborted) return
    runInAction(() => {
      this.missing = source.missingAmong(this.inputs.imageUrls)
      this.isInkMissing = isWithoutInk || ink === 'failed'
      if (pictures?.length && ink !== 'failed') this.show(pictures, ink)
      else this.status = 'failed'
    })
  }

  /** Ink that a submit needs can't be loaded: the user may do without. What was drawn is a draft. */
  failInk(): void {
    this.isInkMissing = true
    this.sheets = undefined
    this.status = 'failed'
  }

  get canDraw(): boolean {
    return this.status === 'ready' && this.isComplete
  }

  get isComplete(): boolean {
    return this.missing.length === 0 && !this.isInkMissing
  }

  get imageCount(): number {
    return this.inputs.imageUrls.length
  }

  /** Shows the whole of the pictures, which the view then holds in their place. */
  fit(): void {
    const { frame } = this.noteBoard
    if (!frame) return
    this.noteBoard.restoreViewportState({ scale: containScale(frame), dx: 0, dy: 0 })
    this.status = 'ready'
  }

  undo(): void {
    if (this.canDraw && this.noteBoard.revoke()) this.changed()
  }

  /** The server has all that lies here, at these addresses. */
  submitted(inkUrls: readonly string[]): void {
    const ink = this.sheets?.capture(this.noteBoard.getTracesData())
    this.sheets?.drawOver(inkUrls, ink?.asSubmitted())
    this.hasDraft = false
    this.submittedCount = this.noteBoard.getTracesData().length
  }

  /** The drafts, together with what is submitted. */
  private async loadInk(signal: AbortSignal): Promise<ClassworkInkDocument | undefined> {
    const { inkKeys, imageUrls, teacherInkUrl } = this.inputs
    const drafts = await Promise.all(inkKeys.map((key) => this.needs.store.read(key)))
    const local = ClassworkInkDocument.mergeAll(drafts)
    this.hasDraft = local !== undefined
    const isNewest = teacherInkUrl === '' || local?.isOver(teacherInkUrl, imageUrls)
    const submitted = isNewest ? undefined : await loadTeacherInk(teacherInkUrl, imageUrls, signal)
    const ink = submitted ? (local?.over(submitted, teacherInkUrl) ?? submitted) : local
    // a draft may have been submitted after all, when the reply was lost
    const isNew = isNewest || ink?.histories.some(({ isSubmitted }) => !isSubmitted)
    if (local && isNew && !signal.aborted) this.needs.onChange()
    return ink
  }

  private show(pictures: HTMLImageElement[], ink: ClassworkInkDocument | undefined): void {
    const { noteBoard } = this
    const { imageUrls, inkUrls, isHorizontal } = this.inputs
    const sizes = pictures.map((one) => ({ width: one.naturalWidth, height: one.naturalHeight }))
    this.sheets = new ClassworkInkSheets(imageUrls, sizes, isHorizontal)
    noteBoard.changeImagesSize(isHorizontal, sizes)
    void noteBoard.changeImageData(
      QorStuNoteBoardImageModel.initWithResource({ pictures, isHorizontal }),
    )
    this.sheets.drawOver(inkUrls, ink)
    if (ink) noteBoard.loadTraces(this.sheets.restorePaths(ink))
    this.submittedCount = noteBoard.getTracesData().length
    this.status = 'loaded'
  }

  /** Only this board's pictures are written: what it has read about others may be out of date. */
  private changed(): void {
    if (!this.sheets) return
    const { store, onChange, onRevert } = this.needs
    const document = this.sheets.capture(this.noteBoard.getTracesData())
    if (!this.hasDraft && this.isSubmitted(document)) {
      onRevert()
      return
    }
    // the store keeps what it could not write, and the submit tells the teacher
    store.write(this.inputs.inkKeys, document).catch(() => {})
    onChange()
  }

  private isSubmitted({ histories }: ClassworkInkDocument): boolean {
    const known = histories.filter(({ isSubmitted }) => isSubmitted)
    return known.length === histories.length && known.length === this.submittedCount
  }
}
