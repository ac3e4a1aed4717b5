import { host } from '../../host/current_host'
import { after } from '../../kit/life/lifetime'
import { wishDisplay } from '../../kit/life/wish_display'
import type { ZVBoardController } from '../../whiteboard/zv_board_controller'
import type { MarkingDirection } from '../models/marking_setting'

type MarkedWork = 'exam' | 'homework' | 'classwork'

interface Needs {
  work: MarkedWork
  /** One that does not fit itself to the new shape. */
  board?: ZVBoardController
  wanted: () => MarkingDirection | undefined
}

/** Turns a marking screen the way that its setting wants. */
export class MarkingDisplay {
  private signal = AbortSignal.abort()
  private direction: MarkingDirection | undefined
  private readonly needs: Needs

  constructor(needs: Needs) {
    this.needs = needs
  }

  endWith(signal: AbortSignal): void {
    this.signal = signal
    void this.turnAsUsual()
  }

  applyDirection(): void {
    const { work, board, wanted } = this.needs
    const direction = wanted()
    if (direction === this.direction) return
    if (direction) keepUsual(work, direction)
    this.turn(direction)
    board?.initScaleAndTranslate()
  }

  private async turnAsUsual(): Promise<void> {
    const { work } = this.needs
    const direction = usual.get(work) ?? (await recallUsual(work))
    if (this.direction === undefined) this.turn(direction)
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

/** As the last screen for such work lay, the next one most likely will. */
const usual = new Map<MarkedWork, MarkingDirection>()

async function recallUsual(work: MarkedWork): Promise<MarkingDirection> {
  const kept = await host()
    .preferences.get(keyOf(work))
    .catch(() => undefined)
  return kept === 'vertical' ? kept : 'horizontal'
}

function keepUsual(work: MarkedWork, direction: MarkingDirection): void {
  usual.set(work, direction)
  host()
    .preferences.set(keyOf(work), direction)
    .catch(() => {})
}

function keyOf(work: MarkedWork): string {
  return `marking_direction_v1:${work}`
}
