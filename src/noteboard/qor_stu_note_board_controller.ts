import { action, makeObservable, observable, observableRef, observableStruct } from 'mobx'
import type { Point, Size } from '../board/board_geometry'
import { QorInteractiveViewer } from '../board/qor_interactive_viewer'
import { ImageUtils } from './images/image_utils'
import type { QNSBImageModel } from './images/qnsb_image_model'
import { QNSBInsertedImages } from './images/qnsb_inserted_images'
import { QorBackgroundImgController } from './images/qor_background_img_controller'
import type { QorStuNoteBoardImageModel } from './images/qor_stu_note_board_image_model'
import type { QorSNBPaperType } from './paint/qor_snb_paper_painter'
import { paintView } from './paint/qor_snb_film'
import { takeScreenshot } from './paint/qor_snb_screenshot'
import { type QorStuNoteBoardFrame, viewerBounds } from './qor_stu_note_board_frame'
import type {
  QNSBPathModel,
  QNSBPathRecord,
  QorSNBPainterType,
  QorSNBSharpType,
} from './strokes/qnsb_path_model'
import { QorRTPaintController } from './strokes/qor_rt_paint_controller'
import { QorSNBPaintController } from './strokes/qor_snb_paint_controller'
import type { QorSNBGesterType } from './zoom/qor_snb_interactive_view'

/** A zoom, and where the corner of the zoomed content lies in the view. */
export interface DraftViewportState {
  readonly scale: number
  readonly dx: number
  readonly dy: number
}

type Settings = Pick<
  QorStuNoteBoardController,
  'paperType' | 'scaleEnable' | 'boardColor' | 'lineColor' | 'lineWidth' | 'gesterType'
>

/**
 * What lies on a note board, and the commands of the screen that owns it. Strokes and backgrounds may
 * be given before the board is on the screen. Colours have 32 bits: alpha, red, green, blue.
 */
export class QorStuNoteBoardController {
  paperType: QorSNBPaperType = 'none'
  scaleEnable = true
  boardColor = 0xffffffff
  lineColor = 0xfff44336
  lineWidth = 2
  gesterType: QorSNBGesterType = 'stylus'
  painterType: QorSNBPainterType = 'pen'
  sharpType: QorSNBSharpType = 'sharpLine'

  /** Asked when a stroke begins. */
  takesTouch: () => boolean = () => true
  /** After every change but a load of strokes and the deletion of a picture. */
  dataChangeCallBack: ((hasContent: boolean) => void) | undefined
  scaleUpdateCallBack: ((scale: number) => void) | undefined
  scaleEndCallBack: ((scale: number) => void) | undefined
  /** A touch on the board has ended the image tool, and the pen is back. */
  penResetCallBack: (() => void) | undefined
  /** With the one stroke that was finished. Not after an eraser pass. */
  pathEndCallBack: ((strokes: QNSBPathModel[]) => void) | undefined

  // what follows, up to the constructor, is for the board itself
  /** Absent while the board is not on the screen. */
  frame: QorStuNoteBoardFrame | undefined = undefined
  /** The sheets that the background is made of. No stroke runs from one into another. */
  imagesLayout: { isHorizontal: boolean; sizes: readonly Size[] } | undefined
  /** Paints the strokes as they lie in the view. */
  paintInk: ((context: CanvasRenderingContext2D) => void) | undefined
  /** The id of the next stroke. */
  strokeCounter = 0
  private readonly life = new AbortController()
  readonly historyController = new QorSNBPaintController()
  readonly rtController = new QorRTPaintController()
  readonly transformationController = new QorInteractiveViewer()
  readonly background = new QorBackgroundImgController(this.life.signal)
  readonly images = new QNSBInsertedImages(this.transformationController)

  constructor() {
    makeObservable(this, {
      paperType: observable,
      scaleEnable: observable,
      boardColor: observable,
      gesterType: observable,
      painterType: observableRef,
      sharpType: observableRef,
      frame: observableStruct,
      set: action,
      setPainterType: action,
      setSharpType: action,
      setFrame: action,
      clearAll: action,
    })
  }

  /** Gives up the pictures that are still loading. */
  dispose(): void {
    this.life.abort()
  }

  get insertedImages(): readonly QNSBImageModel[] {
    return this.images.list
  }

  get hasContent(): boolean {
    const things = this.getTracesData().length + this.insertedImages.length
    return things > 0 || this.background.hasContent
  }

  /** A board that starts overwrites them, all but `scaleEnable`, with its own. */
  set(settings: Partial<Settings>): void {
    Object.assign(this, settings)
  }

  /** The straight line begins as a solid one. */
  setPainterType(type: QorSNBPainterType): void {
    if (this.painterType === 'image' && type !== 'image') this.images.deselect()
    this.painterType = type
    if (type === 'onceSharp') this.sharpType = 'sharpLine'
    if (type === 'eraser') this.historyController.refreshTraces()
    else this.images.menu.hide()
  }

  /** Also takes the straight line as the tool. */
  setSharpType(type: QorSNBSharpType): void {
    this.setPainterType('onceSharp')
    this.sharpType = type
  }

  /** The sizes of the sheets, as they lie side by side or one below the other from the corner. */
  changeImagesSize(isHorizontal: boolean, sizes: readonly Size[]): void {
    this.imagesLayout = { isHorizontal, sizes }
  }

  /** Adds stored strokes. No callback hears of it. */
  loadTraces(records: readonly QNSBPathRecord[]): void {
    this.historyController.loadTraces(records)
  }

  /** The board's own list of finished strokes, oldest first. Observers follow it. */
  getTracesData(): readonly QNSBPathModel[] {
    return this.historyController.traces
  }

  /** Does nothing before the board is on the screen; its parent's layout effect is late enough. */
  restoreViewportState({ scale, dx: x, dy: y }: DraftViewportState): void {
    if (!this.frame) return
    this.transformationController.reset({ scale, x, y })
    this.scaleUpdateCallBack?.(this.transformationController.place.scale)
  }

  initTransform(): void {
    this.transformationController.reset()
    this.scaleUpdateCallBack?.(1)
  }

  /** Replaces the background. Completes when it is shown, has failed or was overtaken. */
  changeImageData(imageModel: QorStuNoteBoardImageModel): Promise<void> {
    return this.background.load(imageModel, () => this.dataChange())
  }

  /** Inserts a picture and selects it. False when it could not be loaded, or the board has gone. */
  async addImageData(imageModel: QorStuNoteBoardImageModel): Promise<boolean> {
    const picture = await ImageUtils.load(imageModel, 'inserted', this.life.signal)
    if (!picture || !this.frame) return false
    this.images.add(picture, this.frame)
    this.dataChange()
    return true
  }

  /** Finishes the stroke under the pen, if there is one. */
  endStroke(point?: Point): void {
    const stroke = this.rtController.endCurrentPath(point)
    if (!stroke) return
    if (stroke.type === 'eraser') {
      this.historyController.calculateAfterEndDeletePath(stroke)
    } else {
      this.historyController.addAfterEndPath(stroke)
      this.pathEndCallBack?.([stroke])
    }
    this.dataChange()
  }

  /** It was no stroke: nobody hears of it. */
  withdrawStroke(): void {
    this.rtController.clear()
  }

  /** Undo, also of the stroke under the pen. False when there was none. */
  revoke(): boolean {
    if (this.rtController.currentPathModel?.type !== 'eraser') this.endStroke()
    const isRevoked = this.historyController.revokeLastPath()
    if (isRevoked) this.dataChange()
    return isRevoked
  }

  /** Redo. */
  resume(): void {
    this.historyController.resumeLastPath()
    this.dataChange()
  }

  clearTraces(): void {
    this.strokeCounter = 0
    this.historyController.clear()
    this.dataChange()
  }

  clearAll(): void {
    this.background.clear()
    this.images.clear()
    this.clearTraces()
  }

  /** PNG bytes of the whole board; none when it is not on the screen. */
  async screenShot(): Promise<Uint8Array | undefined> {
    this.endStroke()
    return this.frame && takeScreenshot(this, this.frame)
  }

  /** Paints what the board shows into the middle of a canvas, and nothing while it shows none. */
  paintView(context: CanvasRenderingContext2D): void {
    const { frame, paintInk, background } = this
    const { place } = this.transformationController
    if (!frame || !paintInk || background.status !== 'shown') return
    paintView(context, { content: this, frame, place, paintInk })
  }

  /** For the board itself. */
  setFrame(frame: QorStuNoteBoardFrame | undefined): void {
    this.frame = frame
    if (frame) this.transformationController.setBounds(viewerBounds(frame))
  }

  /** For the board itself. */
  dataChange(): void {
    this.dataChangeCallBack?.(this.hasContent)
  }
}
