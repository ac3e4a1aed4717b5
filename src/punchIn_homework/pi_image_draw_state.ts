/*
 * Keeps the drawing board of one photo and decides how the screen ends. Saving exports the board,
 * hands the PNG to `onDrawn` and closes; going back closes too, but asks first if there are new
 * strokes. Both run through the same `Once`, and both rely on the signal that `open` stores.
 */
import { ZVConfirm } from '../kit/alerts/zv_confirm'
import { ZVLoading } from '../kit/feedback/zv_loading'
import { ZVToast } from '../kit/feedback/zv_toast'
import { Once } from '../kit/life/once'
import { holdsWork } from '../kit/life/unsent_work'
import { ZVBoardController } from '../whiteboard/zv_board_controller'

/** A photo under the red pen, until it is handed over as a new picture or given up. */
export class PIImageDrawState {
  readonly board = new ZVBoardController('read')
  private readonly ending = new Once()
  /**
   * Already aborted until `open` replaces it, so a save before that would hand nothing over.
   */
  private signal = AbortSignal.abort()
  private readonly onDrawn: (png: Blob) => void
  private readonly close: () => void

  constructor(onDrawn: (png: Blob) => void, close: () => void) {
    this.onDrawn = onDrawn
    this.close = close
  }

  open(signal: AbortSignal): void {
    this.signal = signal
    this.board.open(signal)
    holdsWork(() => this.board.hasNewStrokes, signal)
  }

  async saveImage(): Promise<void> {
    const { signal } = this
    await this.ending.run(async () => {
      // A failed export becomes undefined, which ends in the toast below and leaves the page open
      // with its strokes.
      const exported = this.board.exportImage().catch(() => undefined)
      const bytes = await ZVLoading.whileReading(exported, { signal })
      // The screen may have ended during the export; then nothing is shown, handed over or closed.
      if (signal.aborted) return
      ZVToast.show(bytes ? '点评结果已更新至最底部' : '图片生成失败，请重试')
      if (!bytes) return
      this.onDrawn(new Blob([bytes.slice()], { type: 'image/png' }))
      this.close()
    })
  }

  async back(): Promise<void> {
    await this.ending.run(async () => {
      if (!this.board.hasNewStrokes || (await this.givesUp())) this.close()
    })
  }

  private givesUp(): Promise<boolean> {
    return ZVConfirm.ask({
      look: 'wide',
      title: '提示',
      message: '返回后将不保存图片的批改内容',
      left: '再想想',
      right: '确认返回',
      signal: this.signal,
    })
  }
}
