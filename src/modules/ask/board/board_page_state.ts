/*
 * Runs what two kinds of drawing board share: the drawing controller, the toolbar, the observable
 * fields around the board and the course of a recording. Toolbar choices come in through
 * selectHandle, which looks up the action in one table. open has to run before the tools are used,
 * as it replaces the aborted starting signal with one that the clock, the confirmations and the
 * pickers are tied to. A recording goes through startRecord and stopRecord, which checks for the
 * file and passes it to the subclass. Subclasses decide how the page is left and what becomes of a
 * film, and may add a background and pasting.
 */
import { reaction } from 'mobx'
import { QorCameraAsset } from '../../../common/device/qor_camera_asset'
import { host } from '../../../host/current_host'
import type { HostFile } from '../../../host/services/host_files'
import { ZVConfirm } from '../../../kit/alerts/zv_confirm'
import { ZVEventBus } from '../../../kit/events/zv_event_bus'
import {
  ZVNAuthTokenUpdateFailedEvent,
  ZVNUserDidKickedOutEvent,
} from '../../../kit/events/zv_events'
import { ZVLoading } from '../../../kit/feedback/zv_loading'
import { ZVToast } from '../../../kit/feedback/zv_toast'
import { every, onEnd } from '../../../kit/life/lifetime'
import { Newest } from '../../../kit/life/newest'
import { QorRouter } from '../../../kit/navigation/qor_router'
import { zvNavigator } from '../../../kit/navigation/zv_navigator'
import { holdsWork } from '../../../kit/life/unsent_work'
import { QorStuNoteBoardImageModel } from '../../../noteboard/images/qor_stu_note_board_image_model'
import { QorStuNoteBoardController } from '../../../noteboard/qor_stu_note_board_controller'
import { cssColor } from '../../../noteboard/strokes/qor_snb_paint'
import { StuNoteBoardBarState, type StuNoteBoardBarType } from './bar/stu_note_board_bar_state'
import { StuBoardRefreshToolBarEvent } from './board_events'
import { BoardZoomChipState } from './board_zoom_chip_state'
import { type PageStyle, showPageStyleAlert } from './snb_page_style_alert'
import { StuNoteBoardNotify } from './stu_note_board_notify'

interface BoardSetting {
  askUrls?: readonly string[] | undefined
  imageUrls?: readonly string[] | undefined
  touchEnable: boolean
  /** What the clock shows when a recording starts. */
  firstSecond: number
}

/** The colour around the board. */
export const surroundings = 0xfff2f3f5
export const noPicture = '获取照片失败, 请重试'

/** What both board pages do: the tools, pictures, and a recording up to its file. */
export abstract class BoardPageState {
  readonly controller = new QorStuNoteBoardController()
  readonly notify = new StuNoteBoardNotify()
  readonly zoomChip = new BoardZoomChipState(this.controller, this.notify)
  readonly bar: StuNoteBoardBarState
  readonly askUrls: readonly string[]
  readonly imageUrls: readonly string[]
  /** Ends with the page, or before it with the session. */
  protected signal = AbortSignal.abort()
  /**
   * Gives the signal that the recording clock ticks under. stopRecord cancels it, and open ties it
   * to the life of the page.
   */
  private readonly clock = new Newest()
  private readonly firstSecond: number
  /**
   * 0 until keptWidth is first asked, then the width that the content was laid out for.
   */
  private boardWidth = 0
  /** A film is being made, or waits for the user to keep it. */
  private hasFilm = false

  constructor({ askUrls = [], imageUrls = [], touchEnable, firstSecond }: BoardSetting) {
    const { controller } = this
    this.askUrls = askUrls
    this.imageUrls = imageUrls
    this.firstSecond = firstSecond
    // Used by the bar's switch and once below for the starting value, so that the controller and
    // the bar begin with the same setting.
    const touchChange = (isOn: boolean) => controller.set({ gesterType: isOn ? 'touch' : 'stylus' })
    this.bar = new StuNoteBoardBarState(
      {
        barClick: (type, videoPath) => void this.selectHandle(type, videoPath),
        penChange: (lineColor, lineWidth) => controller.set({ lineColor, lineWidth }),
        sharpChange: (type) => controller.setSharpType(type),
        touchChange,
        paint: (context) => this.paint(context),
      },
      touchEnable,
    )
    touchChange(touchEnable)
    // The same number as 米色 in the page style dialog, which therefore opens with that colour
    // marked.
    controller.set({ boardColor: 0xfffffae7 })
  }

  open(pageSignal: AbortSignal): void {
    const { controller, notify } = this
    // What follows takes this signal and not the page's, so a lost session also ends it while the
    // page may still be up.
    const signal = untilSessionEnds(pageSignal)
    this.signal = signal
    this.bar.open(signal)
    this.zoomChip.open(signal)
    this.clock.endWith(signal)
    void host().playback.keepAwake(signal)
    // A mobx reaction runs on a change and not at once, so canSubmit keeps its starting false
    // until the board gets its first content.
    reaction(
      () => controller.hasContent,
      (canSubmit) => notify.set({ canSubmit }),
      { signal },
    )
    // The film counts on its own, since a recording made over an empty board is also work to lose.
    holdsWork(() => controller.hasContent || this.hasFilm, signal)
    controller.penResetCallBack = () => ZVEventBus.fire(new StuBoardRefreshToolBarEvent())
    onEnd(signal, () => controller.dispose())
  }

  /** The board's width, where it would like this one: what lies on a board keeps its place. */
  keptWidth(wanted: number): number {
    const { controller } = this
    // Strokes and inserted pictures both fix the width. If 800 is wanted on an empty board, 800 is
    // kept; after a stroke a wish for 600 still gives 800; once the board is cleared, 600 is
    // taken.
    const isEmpty = controller.getTracesData().length + controller.insertedImages.length === 0
    if (isEmpty || this.boardWidth === 0) this.boardWidth = wanted
    return this.boardWidth
  }

  /**
   * Leaving closes the page, and stopRecord drops a film once the signal has ended, so the user
   * has to stop the recording first.
   */
  backAction(): void {
    if (this.bar.recorder.isRecording) ZVToast.show('当前正在录屏, 无法返回')
    else this.leave()
  }

  /**
   * The Record type keeps the table complete: a bar type without an entry does not compile.
   * Entries that return a promise are awaited, so this settles after the chosen action has. The
   * videoPath matters to the recording entry alone.
   */
  async selectHandle(type: StuNoteBoardBarType, videoPath?: string): Promise<void> {
    const { controller, signal } = this
    // An empty pick gives an undefined path, which insert passes over.
    const insertFirst = ([file]: HostFile[]) => this.insert(file?.path)
    const actions: Record<StuNoteBoardBarType, () => void | Promise<void>> = {
      pen: () => controller.setPainterType('pen'),
      eraser: () => controller.setPainterType('eraser'),
      circle: () => controller.setPainterType('circle'),
      sharp: () => controller.setPainterType('onceSharp'),
      addImage: () => controller.setPainterType('image'),
      // The mode itself is set through touchChange, so the click has nothing left to do.
      touch: () => {},
      clear: () => this.clear({ withImages: false }),
      clearAll: () => this.clear({ withImages: true }),
      image: () => QorCameraAsset.assetImages(insertFirst, 1, { signal }),
      camera: () => QorCameraAsset.cameraImages(insertFirst, { signal }),
      askImage: () => this.pickImage(this.askUrls, '对话图片'),
      answerImage: () => this.pickImage(this.imageUrls, '作答图片'),
      duplicateImage: () => this.paste?.(),
      pageStyle: () => showPageStyleAlert(controller, (style) => this.applyStyle(style)),
      video: () => this.startRecord(),
      recording: () => this.stopRecord(videoPath),
      undo: () => void controller.revoke(),
      redo: () => controller.resume(),
    }
    await actions[type]()
  }

  /** Closes the page without a picture or a film. */
  protected abstract leave(): void
  /** A recording has left this file. */
  protected abstract finishRecording(videoPath: string): void | Promise<void>
  /** Lays the background anew, after it was cleared or the board has changed its colour. */
  protected showBackground?(): Promise<void>
  protected paste?(): Promise<void>

  protected async insert(picture: string | Uint8Array | undefined): Promise<void> {
    if (!picture) return
    const { controller, signal } = this
    const adding = controller.addImageData(QorStuNoteBoardImageModel.initWithResource(picture))
    // A falsy result means that the picture could not be added. The user is told, unless the page
    // has ended meanwhile.
    if (!(await ZVLoading.whileReading(adding, { signal })) && !signal.aborted)
      ZVToast.show(noPicture)
  }

  private async pickImage(imageUrls: readonly string[], title: string): Promise<void> {
    const options = { arguments: { imageUrls, title } }
    const picking = QorRouter.jumpToPageWithNavigator('/SNBAnswerImagePage', options)
    // The order matters: the push above is started but not awaited, so the top of the navigator is
    // the picker when it is tied to the signal. After the await the picker would already be
    // closed.
    zvNavigator.top?.closeWith(this.signal)
    await this.insert(await picking)
  }

  private async clear({ withImages }: { withImages: boolean }): Promise<void> {
    const message = `此操作不可撤销，本页所有${withImages ? '图片和' : ''}笔迹书写内容将被清除`
    if (!(await ZVConfirm.ask({ message, right: '确认清空', signal: this.signal }))) return
    if (withImages) {
      this.controller.clearAll()
      // The background goes with the pictures and has to be laid again. The other branch leaves
      // pictures in place and needs no such step.
      await this.showBackground?.()
    } else {
      this.controller.clearTraces()
    }
  }

  private applyStyle({ boardColor, paperType }: PageStyle): void {
    // Compared before set overwrites the old colour. A change of paper alone does not lay the
    // background anew.
    const isRecoloured = boardColor !== this.controller.boardColor
    this.controller.set({ boardColor, paperType })
    if (isRecoloured) void this.showBackground?.()
  }

  /** What the teacher sees of the board, without the tools. */
  private paint(context: CanvasRenderingContext2D): void {
    // The whole canvas is filled first, so that whatever paintView leaves uncovered has the
    // surrounding colour and not remains of the frame before.
    const { width, height } = context.canvas
    context.fillStyle = cssColor(surroundings)
    context.fillRect(0, 0, width, height)
    this.controller.paintView(context)
  }

  private startRecord(): void {
    const { notify } = this
    // Set at the start and not when the file arrives, so that the recording counts as unsent work
    // throughout.
    this.hasFilm = true
    notify.set({ showBottomBtn: false, recordTime: this.firstSecond })
    const tick = () => {
      // not while the film is being written
      if (this.bar.recorder.status === 'recording')
        notify.set({ recordTime: notify.recordTime + 1 })
    }
    // With a firstSecond of 1 the clock shows 1 at once and 2 after a second; with 0 it shows 0
    // and then 1.
    every(1000, tick, this.clock.begin())
  }

  private async stopRecord(videoPath: string | undefined): Promise<void> {
    this.clock.cancel()
    this.notify.set({ showBottomBtn: true })
    // A missing path, a missing file and a failed check all count as no film.
    const hasFile =
      videoPath &&
      (await host()
        .files.exists(videoPath)
        .catch(() => false))
    // The page or the session may have ended during the check, and then no dialog or upload may
    // start.
    if (this.signal.aborted) return
    if (hasFile) await this.finishRecording(videoPath)
    else ZVToast.show('录屏失败')
    // Reset after finishRecording, which can wait long for a dialog or an upload; until then the
    // film is still work to lose.
    this.hasFilm = false
  }
}

/** A recorder takes its time to stop, and must have stopped when the login screen comes. */
function untilSessionEnds(signal: AbortSignal): AbortSignal {
  // Whoever merely holds a signal cannot abort it, so a controller of its own joins the three
  // endings: the page, being kicked out and a failed token update. The listeners are bound to the
  // page's signal.
  const life = new AbortController()
  const end = () => life.abort()
  onEnd(signal, end)
  ZVEventBus.on(ZVNUserDidKickedOutEvent, end, signal)
  ZVEventBus.on(ZVNAuthTokenUpdateFailedEvent, end, signal)
  return life.signal
}
