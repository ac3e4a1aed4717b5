import { makeAutoObservable, observableRef } from 'mobx'
import type { PictureUse } from '../common/media/show_picture'
import { onEnd } from '../kit/life/lifetime'
import { QorInteractiveViewer } from '../board/qor_interactive_viewer'
import {
  type BoardAnswer,
  type BoardRequest,
  loadAnswer,
  loadStrokeFile,
  readTraces,
} from './zv_board_answer'
import { ZVBoardClickMarks } from './zv_board_click_marks'
import type { ZVBoardImageClickType } from './zv_board_click_trace'
import type { ZVBoardImageModel } from './zv_board_image_model'
import type { ZVBoardImageAppendType } from './zv_board_layout'
import type { ZVBoardLineTrace } from './zv_board_line_trace'
import { dispensablePictures, ZVBoardPictures } from '../board/zv_board_pictures'
import { exportImage } from './painting/zv_export_painter'

/** What lies on an answer board, and the commands of the screen that owns the board. */
export class ZVBoardController {
  /** The full score of the scoring item that is being marked, as decimal text. */
  questionScore = ''
  clickType: ZVBoardImageClickType = 'none'
  /** The value that the next tap places: "+2", "-0.5", or empty. */
  clickText = ''
  /** Which scoring item of the question is being marked. */
  sub = 0
  scanCallback: (() => void) | undefined = undefined
  /** Asked when a stroke begins. */
  takesTouch: () => boolean = () => true
  /** Asked at each tap that would change the score by a click mark. */
  takesScore: () => boolean = () => true
  /** Told the new score of the changed scoring item and that of all. */
  clickChangeCallback: ((itemScore: number, totalScore: number) => void) | undefined = undefined
  clickTapCallback: ((sub: number) => void) | undefined = undefined

  appendType: ZVBoardImageAppendType = 'vertical'
  /** A pointer draws. Otherwise it moves the page, and a tap places a click mark. */
  isDrawing = false
  /** In logical pixels before the page is magnified. */
  lineWidth = 0
  lineColor = 'black'

  /** Of the answer that the board was given last. Only one that is shown may be scored. */
  pictureState: 'loading' | 'shown' | 'failed' = 'shown'
  /**
   * Of the strokes that an earlier marking left on pictures that are shown. Unless they are there
   * the pen does not draw, and the answer has to keep the stroke file that it has.
   */
  strokeState: 'loading' | 'shown' | 'failed' = 'shown'
  /** The places of the pictures that could not be loaded, from 0. */
  missing: readonly number[] = []
  /** Empty unless the pictures are shown: never those of another answer. */
  images: readonly ZVBoardImageModel[] = []
  /** A stroke has been begun on this answer, or loaded with it. */
  hasInk = false
  /** Every stroke in the order in which it was loaded or drawn. */
  traceHistory: ZVBoardLineTrace[] = []
  /** Counts the changes of the finished strokes, which are plain data. */
  traceVersion = 0
  /** The strokes as they were loaded or saved last, and their version. */
  private settled: { traces: readonly ZVBoardLineTrace[]; version: number } = {
    traces: [],
    version: 0,
  }

  readonly viewer = new QorInteractiveViewer()
  readonly clickMarks = new ZVBoardClickMarks(this)
  private readonly pictures: ZVBoardPictures
  private request: BoardRequest = { imageUrls: [] }
  /** Ends the load that a newer one replaces. */
  private loading = new AbortController()

  /** `pictures`: `read` for a board that is exported. */
  constructor(pictures: PictureUse = 'show') {
    this.pictures = new ZVBoardPictures(pictures)
    makeAutoObservable<ZVBoardController, 'settled' | 'pictures' | 'request' | 'loading'>(
      this,
      {
        questionScore: false,
        clickType: false,
        clickText: false,
        sub: false,
        scanCallback: false,
        takesTouch: false,
        takesScore: false,
        clickChangeCallback: false,
        clickTapCallback: false,
        images: observableRef,
        missing: observableRef,
        traceHistory: false,
        settled: observableRef,
        viewer: false,
        clickMarks: false,
        pictures: false,
        request: false,
        imageCount: false,
        loading: false,
      },
      { autoBind: true },
    )
  }

  /** What is still loading ends with the signal, so that the next visit asks for it anew. */
  open(signal: AbortSignal): void {
    onEnd(signal, () => {
      this.loading.abort()
      this.pictures.fetchAhead([])
    })
  }

  /** The pictures and all that an earlier marking left on them are there, or some have failed. */
  get loadState(): 'ready' | 'loading' | 'failed' {
    if (this.pictureState !== 'shown') return this.pictureState
    return this.strokeState === 'shown' ? 'ready' : 'failed'
  }

  /** Strokes were drawn or taken back that are not saved. The one under the pen counts as well. */
  get hasNewStrokes(): boolean {
    const { traces, version } = this.settled
    if (this.loadState !== 'ready') return false
    if (this.images.some(({ currentPoints }) => currentPoints.length > 1)) return true
    if (this.traceVersion === version) return false
    const isSame = this.traceHistory.every((trace, at) => trace === traces[at])
    return !isSame || this.traceHistory.length !== traces.length
  }

  /** Others for every answer that is put on the board, and for the same when it is loaded anew. */
  get imagesInSight(): readonly ZVBoardImageModel[] | undefined {
    return this.pictureState === 'shown' ? this.images : undefined
  }

  get imageCount(): number {
    return this.request.imageUrls.length
  }

  /** Replaces the images and everything on them. The magnification stays. */
  changeImageData(
    imageUrls: readonly string[],
    earlier: Omit<BoardRequest, 'imageUrls'> = {},
  ): void {
    this.request = { ...earlier, imageUrls }
    void this.load()
  }

  /** Loads the pictures of the answer that comes next, so that it appears at once. */
  fetchAhead(imageUrls: readonly string[]): void {
    this.pictures.fetchAhead(imageUrls)
  }

  /** The same for an answer that is waited for. */
  prepare(imageUrls: readonly string[]): Promise<void> {
    this.pictures.fetchAhead(imageUrls)
    return this.pictures.haveArrived()
  }

  /** Asks again for what has failed. */
  retry(): void {
    if (this.missing.length > 0) {
      this.pictures.tryAgain()
      void this.load(this.images)
    } else if (this.pictureState === 'failed') void this.load()
    else if (this.strokeState === 'failed') void this.loadStrokes()
  }

  /**
   * If the user agrees, blank sheets take the place of the pictures that have failed. Asked once for
   * an answer. What an earlier marking has drawn can't be shown then, and stays as it is.
   */
  async goWithoutMissing(ask: () => Promise<boolean>): Promise<void> {
    const { request } = this
    const isAgreed = await ask()
    if (!isAgreed || request !== this.request || this.pictureState !== 'failed') return
    for (const url of request.imageUrls) dispensablePictures.add(url)
    void this.load()
  }

  setAppendType(type: ZVBoardImageAppendType): void {
    if (type === this.appendType) return
    this.appendType = type
    this.viewer.reset()
  }

  startDrawing(isDrawing: boolean): void {
    this.isDrawing = isDrawing
    this.viewer.stop()
  }

  setLineWidth(width: number): void {
    this.lineWidth = width
  }

  setLineColor(color: string): void {
    this.lineColor = color
  }

  beginTrace(): void {
    this.hasInk = true
  }

  /** Ends the stroke under the pen, wherever it is. */
  endStroke(): void {
    for (const image of this.images) this.endTrace(image)
  }

  /** Ends the stroke under the pen and keeps it. */
  endTrace(image: ZVBoardImageModel): void {
    const trace = image.penUp()
    if (!trace) return
    this.traceHistory.push(trace)
    this.traceVersion++
  }

  /** The server has the strokes as they are. */
  strokesSaved(): void {
    this.settled = { traces: [...this.traceHistory], version: this.traceVersion }
  }

  /** Takes the last stroke back, which may still be under the pen. */
  withdrawLastTrace(): void {
    this.endStroke()
    const trace = this.traceHistory.pop()
    if (!trace) return
    for (const { lineTraces } of this.images) {
      const index = lineTraces.lastIndexOf(trace)
      if (index >= 0) lineTraces.splice(index, 1)
    }
    this.traceVersion++
  }

  /** Which scoring item is marked. A selected click mark of another one is deselected. */
  setQuestionScoreAndSub(questionScore: string, sub: number): void {
    this.questionScore = questionScore
    this.sub = sub
    const { selected } = this.clickMarks
    if (selected && selected.sub !== sub) selected.setSelected(false)
  }

  clearAllClickTrace(): void {
    for (const { clickTraces } of this.images) clickTraces.clear()
  }

  /** Back to the whole page. */
  initScaleAndTranslate(): void {
    this.viewer.reset()
  }

  /** The images with their strokes as one PNG. Undefined when there is nothing to export. */
  exportImage(): Promise<Uint8Array | undefined> {
    this.endStroke()
    return exportImage(this)
  }

  /** `before`: the same images, which may have got click marks since. */
  private async load(before: readonly ZVBoardImageModel[] = []): Promise<void> {
    this.loading.abort()
    this.loading = new AbortController()
    const { signal } = this.loading
    this.clear()
    const answer = await loadAnswer(this.request, this.pictures, signal)
    if (signal.aborted) return
    for (const { imageIndex, clickTraces } of before)
      answer?.images[imageIndex]?.clickTraces.replace(clickTraces)
    this.show(answer)
  }

  /** The pictures stay, with the click marks that they have by now. */
  private async loadStrokes(): Promise<void> {
    const { signal } = this.loading
    this.strokeState = 'loading'
    const file = await loadStrokeFile(this.request.traceUrl ?? '', signal)
    if (!signal.aborted) this.showStrokes(readTraces(file, this.images))
  }

  /** The lists are replaced, not emptied: a submission under way still reads the old ones. */
  private clear(): void {
    this.endStroke()
    this.images = []
    this.traceHistory = []
    this.hasInk = false
    this.pictureState = 'loading'
    this.strokeState = 'shown'
    this.missing = []
  }

  private show(answer: BoardAnswer | undefined): void {
    this.pictureState = answer ? 'shown' : 'failed'
    this.missing = this.pictures.missingAmong(this.request.imageUrls)
    if (!answer) return
    this.images = answer.images
    this.showStrokes(answer.traces)
  }

  private showStrokes(traces: BoardAnswer['traces']): void {
    this.strokeState = traces ? 'shown' : 'failed'
    this.traceHistory = [...(traces ?? [])]
    this.hasInk = this.traceHistory.length > 0
    this.traceVersion++
    this.strokesSaved()
  }
}
