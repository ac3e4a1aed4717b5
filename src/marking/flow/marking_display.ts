import { after } from '../../kit/life/lifetime'
import { wishDisplay } from '../../kit/life/wish_display'
import type { ZVBoardController } from '../../whiteboard/zv_board_controller'
import type { MarkingDirection } from '../models/marking_setting'

/** As the last marking screen lay, the next one most likely will. */
let usual: MarkingDirection = 'horizontal'

/** Turns a marking screen the way that its setting wants. */
export class MarkingDisplay {
  private signal = AbortSignal.abort()
  private direction: MarkingDirection | undefined
  private readonly board: ZVBoardController | undefined
  private readonly wanted: () => MarkingDirection | undefined

  /** `board`: one that does not fit itself to the new shape. */
  constructor(board: ZVBoardController | undefined, wanted: () => MarkingDirection | undefined) {
    this.board = board
    this.wanted = wanted
  }

  endWith(signal: AbortSignal): void {
    this.signal = signal
    this.turn(usual)
  }

  applyDirection(): void {
    const direction = this.wanted()
    if (direction === this.direction) return
    if (direction) usual = direction
    this.turn(direction)
    this.board?.initScaleAndTranslate()
  }

  private turn(direction: MarkingDirection | undefined): void {
    this.direction = direction
    const orientation = direction === 'horizontal' ? 'landscape' : 'portrait'
    void wishDisplay({ orientation, isChosen: direction !== undefined }, this.signal)
  }

  /** A turn would tear the sheet that is on its way out. */
  applyAfterSheet(): void {
    after(300, () => this.applyDirection(), this.signal)
  }
}
