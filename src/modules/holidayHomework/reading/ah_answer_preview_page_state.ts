/*
 * Loads a reading for the preview and passes it on to the answer page. `open` ties the load and
 * the keep-alive to the signal before it starts the load.
 */
import { AHStopPlayAudioEvent } from '../../../audio_homework/audio_homework_events'
import { ZVEventBus } from '../../../kit/events/zv_event_bus'
import { QorRouter } from '../../../kit/navigation/qor_router'
import type { AHInfoModel } from './ah_info_model'
import { AHReading } from './ah_reading'
import type { FetchedReading } from './reading_arguments'

export class AHAnswerPreviewPageState {
  readonly reading = new AHReading()
  private readonly args: FetchedReading

  constructor(args: FetchedReading) {
    this.args = args
  }

  open(signal: AbortSignal): void {
    this.reading.open(signal)
    this.reading.keepAlive(signal)
    void this.reading.load.start(this.args)
  }

  /**
   * Playback is told to stop before the jump. With `isChange` the answer page takes the given
   * model and does not load again.
   */
  change(infoModel: AHInfoModel): void {
    ZVEventBus.fire(new AHStopPlayAudioEvent())
    void QorRouter.jumpToPageWithNavigator('/AudioHomeworkAnswerPage', {
      arguments: { isChange: true, navTitle: this.args.navTitle, infoModel },
    })
  }
}
