/*
 * Adds to the common board a background made from HTML content, and two ways for a finished film,
 * told apart by isAnswerVideo. An answer video is named and its new path goes to recordCallback;
 * an explanation is offered for upload, after which the host is sent backRefresh. Success closes
 * the page through leave, and giving up keeps it open.
 */
import { host } from '../../../host/current_host'
import { ZVLoading } from '../../../kit/feedback/zv_loading'
import { wishDisplay } from '../../../kit/life/wish_display'
import { QorStuNoteBoardImageModel } from '../../../noteboard/images/qor_stu_note_board_image_model'
import { isAnswerVideo, type TchRecordBoardArguments } from './board_arguments'
import { BoardPageState } from './board_page_state'
import { ExplanationUpload } from './explanation_upload'
import { nameAnswerVideo } from './name_answer_video'

export class TchRecordBoardPageState extends BoardPageState {
  private readonly args: TchRecordBoardArguments
  private readonly close: () => void

  constructor(args: TchRecordBoardArguments, close: () => void) {
    super({ askUrls: args.askUrls, touchEnable: true, firstSecond: 1 })
    this.args = args
    this.close = close
  }

  get title(): string {
    const data = this.args.arguments
    return isAnswerVideo(data) ? '录制视频' : `录制讲解（题目: ${data.showName}）`
  }

  override open(signal: AbortSignal): void {
    super.open(signal)
    void wishDisplay({ orientation: 'landscape' }, signal)
    if (this.args.arguments.content !== '')
      void ZVLoading.whileReading(this.showBackground(), { signal })
  }

  protected override showBackground(): Promise<void> {
    // The board's colour is part of the page, which is why applyStyle calls this again after a
    // change of colour.
    const page = { html: this.args.arguments.content, backgroundColor: this.controller.boardColor }
    return this.controller.changeImageData(QorStuNoteBoardImageModel.initWithResource(page))
  }

  protected leave(): void {
    // Runs for an explanation also when the user goes back without a film. An answer video reports
    // through recordCallback instead.
    if (!isAnswerVideo(this.args.arguments)) this.args.callBack()
    this.close()
  }

  protected async finishRecording(videoPath: string): Promise<void> {
    const data = this.args.arguments
    if (isAnswerVideo(data)) {
      const path = await nameAnswerVideo(videoPath, data, this.signal)
      // Without a path the film was not named, and the board stays open for another recording.
      if (!path) return
      this.args.recordCallback?.(path)
    } else {
      if (!(await new ExplanationUpload(videoPath, data, this.signal).offer())) return
      void host().commonChannel.invoke('backRefresh')
    }
    this.leave()
  }
}
