import { QorLoad } from '../../../../common/load/qor_load'
import type { ScreenState } from '../../../../kit/life/use_screen_state'
import { done, type QorAnswer } from '../../../../net/ask'

export interface ChartSource<Row> {
  /** The entry that the opening tab showed, and its rows. */
  index: number
  rows: readonly Row[]
  fetch: (index: number, signal: AbortSignal) => Promise<QorAnswer<readonly Row[]>>
}

/** The rows of the entry that is chosen in a chart page's drawer. */
export class ProgressChartState<Row> implements ScreenState {
  readonly rows = new QorLoad((index: number, signal) => this.ask(index, signal))
  private readonly source: ChartSource<Row>
  /** Empty when they are used up, or the tab had none yet. */
  private given: readonly Row[]

  constructor(source: ChartSource<Row>) {
    this.source = source
    this.given = source.rows
  }

  open(signal: AbortSignal): void {
    void this.rows.endWith(signal).start(this.source.index)
  }

  get index(): number {
    return this.rows.query ?? this.source.index
  }

  private async ask(index: number, signal: AbortSignal): Promise<QorAnswer<readonly Row[]>> {
    const { given } = this
    this.given = []
    return given.length > 0 ? done(given) : this.source.fetch(index, signal)
  }
}
