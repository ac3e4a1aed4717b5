/*
 * Connects the sample manager to the whiteboard for as long as the page is open, and turns the
 * manager's results into alerts. The signal given to open ends the board, the reaction and the
 * manager's work together, and is kept so that later alerts end with the page too.
 */
import { reaction } from 'mobx'
import { ZVConfirm } from '../../../kit/alerts/zv_confirm'
import { onEnd } from '../../../kit/life/lifetime'
import type { ScreenState } from '../../../kit/life/use_screen_state'
import { wishDisplay } from '../../../kit/life/wish_display'
import type { RouteArguments } from '../../../kit/navigation/qor_routes'
import { ZVBoardController } from '../../../whiteboard/zv_board_controller'
import type { SampledAnswer } from '../manager/sample_draw'
import { SampleQuestionManager } from '../manager/sample_question_manager'

/** Keeps the board on the sample's answer, and says when the sample is used up. */
export class SamplePageState implements ScreenState {
  readonly manager
  readonly board = new ZVBoardController()
  private signal: AbortSignal | undefined

  constructor(args: RouteArguments['/SamplePage']) {
    this.manager = new SampleQuestionManager(args)
  }

  open(signal: AbortSignal): void {
    this.signal = signal
    void wishDisplay({ orientation: 'landscape' }, signal)
    this.board.open(signal)
    // Set up before initManager, because a reaction skips the value it starts with and runs on
    // later changes only. Without an answer the board gets an empty list, which removes the
    // previous pictures.
    const stop = reaction(
      () => this.manager.draw?.current,
      (answer) => this.board.changeImageData(answer?.imageUrls ?? []),
    )
    onEnd(signal, stop)
    this.manager.initManager(signal)
  }

  async changeNext(): Promise<void> {
    // Only a used-up sample is reported here; every other result ends quietly.
    if ((await this.manager.changeNext()) !== 'exhausted') return
    await ZVConfirm.tell({
      message: '已抽样全部已批阅任务',
      right: '我知道了',
      signal: this.signal,
    })
  }

  /** Whether the reason may be asked for. If not, the user is told why. */
  offersSendBack(): boolean {
    // Answered at once: the alert is not awaited, so the caller can stop straight away.
    if (!this.manager.currentQuestionIsFill) return true
    void ZVConfirm.tell({ message: '填空题暂不支持打回', signal: this.signal })
    return false
  }

  async sendBack(answer: SampledAnswer, reason: string): Promise<void> {
    if ((await this.manager.markingRollBack(answer, reason)) === 'failed') await this.changeNext()
  }
}
