/*
 * Holds what the toolbar shows as selected and forwards each change to the page through `BarPage`.
 * Taps and menu choices come in as method calls, update the observable fields and then go out as a
 * call on the page. Recording runs through the recorder: the page hears of a start once it has
 * succeeded, and of an end once there is a film. `open` connects the recorder and the event bus
 * for as long as its signal lasts.
 */
import { makeAutoObservable } from 'mobx'
import type { FilmPainter } from '../../../../host/services/host_recorders'
import { ZVClickGap } from '../../../../kit/buttons/zv_click_gap'
import { ZVEventBus } from '../../../../kit/events/zv_event_bus'
import { ZVToast } from '../../../../kit/feedback/zv_toast'
import type { QorSNBSharpType } from '../../../../noteboard/strokes/qnsb_path_model'
import { StuBoardRefreshToolBarEvent } from '../board_events'
import { BoardRecorder } from './board_recorder'

export type StuNoteBoardBarType =
  | 'pen'
  | 'eraser'
  | 'circle'
  | 'touch'
  | 'clear'
  | 'clearAll'
  | 'image'
  | 'camera'
  | 'video'
  | 'recording'
  | 'answerImage'
  | 'askImage'
  | 'duplicateImage'
  | 'pageStyle'
  | 'sharp'
  | 'addImage'
  | 'undo'
  | 'redo'

export type BarTool = 'pen' | 'sharp' | 'eraser' | 'image'
export type BarMenu = 'pen' | 'sharp' | 'clear' | 'image'

/** The bar never touches the board: it tells its page. */
export interface BarPage {
  /** Only `recording` comes with a path. */
  barClick(type: StuNoteBoardBarType, videoPath?: string): void
  penChange(color: number, width: number): void
  sharpChange(type: QorSNBSharpType): void
  touchChange(isOn: boolean): void
  /** What a film shows where the device can't film its screen. */
  paint: FilmPainter
}

/**
 * The alpha byte comes first, then red, green and blue: 0xffff0000 is opaque red.
 */
export const colorList = [0xffff0000, 0xff0000ff, 0xffff00ff, 0xffffc300, 0xff00e124, 0xff000000]
/** In milliseconds, for each button and between two changes of the tool. */
export const barClickGap = 300

export class StuNoteBoardBarState {
  currentType: BarTool = 'pen'
  currentColor = 0xff000000
  penWidth = 2
  currentSharpType: QorSNBSharpType = 'sharpLine'
  /** Fingers draw. */
  touchEnable: boolean
  readonly recorder = new BoardRecorder()
  private readonly gap = new ZVClickGap()
  private readonly page: BarPage

  constructor(page: BarPage, touchEnable: boolean) {
    this.page = page
    this.touchEnable = touchEnable
    // `page` is left out of the observables; being private, it has to be named in the type
    // argument as well. `autoBind` lets the methods be handed over as plain callbacks.
    makeAutoObservable<StuNoteBoardBarState, 'page'>(this, { page: false }, { autoBind: true })
  }

  open(signal: AbortSignal): void {
    const { paint } = this.page
    // A recording that ends by itself takes the same way as a tap on the stop button, so its film
    // reaches the page too.
    this.recorder.open(paint, (why) => void this.stopRecording(why), signal)
    ZVEventBus.on(StuBoardRefreshToolBarEvent, () => this.backToPen(), signal)
  }

  /** Answers with the menu that the tap opens. */
  tapTool(tool: BarTool): BarMenu | undefined {
    const isCurrent = tool === this.currentType
    // This comes before the gap is asked, so opening a pen or line menu is never refused as too
    // quick.
    if (isCurrent && (tool === 'pen' || tool === 'sharp')) return tool
    if (!this.gap.accepts(barClickGap)) return undefined
    if (!isCurrent) {
      this.currentType = tool
      // The line tool starts solid each time it is selected, whatever was chosen before. The page
      // gets no `sharpChange` for it, just the click on `sharp`.
      if (tool === 'sharp') this.currentSharpType = 'sharpLine'
      this.page.barClick(tool === 'image' ? 'addImage' : tool)
    }
    // The image tool opens its menu on the first tap as well as on later ones, but `addImage` is
    // sent just when the tool changes.
    return tool === 'image' ? tool : undefined
  }

  choose(type: StuNoteBoardBarType): void {
    this.page.barClick(type)
  }

  changePen(color: number, width: number): void {
    this.currentColor = color
    this.penWidth = width
    this.page.penChange(color, width)
  }

  changeSharp(type: QorSNBSharpType): void {
    if (type === this.currentSharpType) return
    this.currentSharpType = type
    this.page.sharpChange(type)
  }

  toggleTouch(): void {
    this.touchEnable = !this.touchEnable
    this.page.touchChange(this.touchEnable)
  }

  async videoHandle(): Promise<void> {
    if (await this.recorder.start()) this.page.barClick('video')
  }

  /** `why`: the recording has ended by itself. */
  async stopRecording(why = ''): Promise<void> {
    ZVToast.show(why)
    const videoPath = await this.recorder.stop()
    // Without a path the page hears nothing, so a `recording` click always brings a film.
    if (!videoPath) return
    // a film may be written for longer than a toast stays
    ZVToast.show(why)
    this.page.barClick('recording', videoPath)
  }

  private backToPen(): void {
    // The page isn't told, because the event reports a change that the board has already made.
    this.currentType = 'pen'
  }
}
