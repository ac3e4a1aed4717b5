/*
 * Places, selects, changes and removes the marks that lie on the controller's images. It keeps no
 * list of its own: `all` and `selected` are derived from the images, so replacing those replaces
 * the marks as well. A tap or a step has to pass `takesScore` and then the limit of its scoring
 * item before it changes a mark and reports the new scores; a removal skips the limit.
 */
import { Decimal } from 'decimal.js'
import { makeAutoObservable } from 'mobx'
import type { Point } from '../board/board_geometry'
import { ZVToast } from '../kit/feedback/zv_toast'
import {
  clickTraceSize,
  ZVBoardClickTrace,
  type ZVBoardImageClickType,
} from './zv_board_click_trace'
import type { ZVBoardImageModel } from './zv_board_image_model'

/** What the marks need of the board's controller. */
interface ClickBoard {
  readonly images: readonly ZVBoardImageModel[]
  readonly questionScore: string
  readonly clickType: ZVBoardImageClickType
  readonly clickText: string
  readonly sub: number
  readonly takesScore: () => boolean
  readonly clickChangeCallback: ((itemScore: number, totalScore: number) => void) | undefined
  readonly clickTapCallback: ((sub: number) => void) | undefined
}

/** Scoring by click marks. Every change is reported to the screen, which makes a score of it. */
export class ZVBoardClickMarks {
  private readonly controller: ClickBoard

  constructor(controller: ClickBoard) {
    // The controller builds this object while its own fields are still being set, so it is only
    // stored here and read later.
    this.controller = controller
    makeAutoObservable<ZVBoardClickMarks, 'controller'>(this, { controller: false })
  }

  get all(): ZVBoardClickTrace[] {
    return this.controller.images.flatMap((image) => image.clickTraces)
  }

  get selected(): ZVBoardClickTrace | undefined {
    return this.all.find((trace) => trace.isSelected)
  }

  /** Places a mark with the chosen value around a point of an image. */
  place(image: ZVBoardImageModel, { x, y }: Point): void {
    const { clickType, clickText, sub } = this.controller
    if (clickType === 'none' || !this.controller.takesScore()) return
    if (clickText === '') {
      ZVToast.show('请先选择打分分值')
      return
    }
    const trace = new ZVBoardClickTrace({ sub, text: clickText, x, y })
    // Has to come before the push, or the new value would count twice.
    if (!this.caculateClickScore(clickType === 'addition', sub, trace.value)) return
    // `x` is the left edge of the box, so half its size centres it on the tap: 500 becomes 463.
    // `y` is the centre already.
    trace.moveTo({ x: x - clickTraceSize / 2, y }, image)
    image.clickTraces.push(trace)
    this.callBackClickChange(sub)
  }

  select(trace: ZVBoardClickTrace): void {
    for (const other of this.all) other.setSelected(other === trace)
    this.controller.clickTapCallback?.(trace.sub)
  }

  /** Raises or lowers a mark by one point. */
  handleClickToolEvent(trace: ZVBoardClickTrace, step: 1 | -1): void {
    if (!this.controller.takesScore()) return
    if (!this.caculateClickScore(trace.type === 'addition', trace.sub, step)) return
    trace.setValue(Decimal.add(trace.value, step).toString())
    this.callBackClickChange(trace.sub)
  }

  remove(trace: ZVBoardClickTrace): void {
    if (!this.controller.takesScore()) return
    for (const { clickTraces } of this.controller.images) clickTraces.remove(trace)
    this.callBackClickChange(trace.sub)
  }

  /** Whether the marks of a scoring item may grow by a value; says why not. */
  private caculateClickScore(adds: boolean, sub: number, value: Decimal.Value): boolean {
    // Sizes without their signs, so additions and deductions of one item use up the same limit: 2
    // + 2 of 5 leaves room for 1.
    const marked = this.all.filter((trace) => trace.sub === sub).map((trace) => trace.value)
    const isAllowed = Decimal.sum(value, ...marked).lte(this.fullScore)
    if (!isAllowed) {
      ZVToast.show(`所${adds ? '加' : '减'}分值大于本题分值，请重新选择`)
    }
    return isAllowed
  }

  private callBackClickChange(sub: number): void {
    // The signed texts are added to the base: from 5, a -1 on this item and a -2 on another give 4
    // and 2.
    const base = this.controller.clickType === 'subtraction' ? this.fullScore : 0
    const score = (traces: ZVBoardClickTrace[]) =>
      Decimal.sum(base, ...traces.map((trace) => trace.text)).toNumber()
    const ofItem = this.all.filter((trace) => trace.sub === sub)
    this.controller.clickChangeCallback?.(score(ofItem), score(this.all))
  }

  private get fullScore(): Decimal.Value {
    return this.controller.questionScore || 0
  }
}
