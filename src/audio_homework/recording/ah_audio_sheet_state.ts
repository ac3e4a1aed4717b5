import { ZVConfirm } from '../../kit/alerts/zv_confirm'
import { ZVToast } from '../../kit/feedback/zv_toast'
import { AHRecorderState, type AHRecording } from './ah_recorder_state'
import type { PIHTchAudioModel } from './pih_tch_audio_model'

export interface AHAudioSheetOptions {
  /** The sheet records to its `localPath`, and sets `localExist` and `duration`. */
  audioModel: PIHTchAudioModel
  /** After every attempt, also a failed one: `localExist` tells which. */
  finishCallback: () => void
  /** On the question pages: there the close button doesn't end a recording. */
  isDialog: boolean
  bottomSafeArea: boolean
}

/** The sheet records one voice comment, and closes when it has one. */
export class AHAudioSheetState {
  readonly recorder = new AHRecorderState((recording) => this.keep(recording))
  private readonly options: AHAudioSheetOptions
  private readonly closeSheet: () => void

  constructor(options: AHAudioSheetOptions, closeSheet: () => void) {
    this.options = options
    this.closeSheet = closeSheet
  }

  open(signal: AbortSignal): void {
    this.recorder.open(signal)
  }

  tapMicrophone(): Promise<void> {
    return this.recorder.tap(this.options.audioModel.localPath)
  }

  async tapClose(): Promise<void> {
    if (this.recorder.status !== 'recording') await this.back()
    else if (this.options.isDialog) ZVToast.show('当前正在录音中')
    else await this.offerToLeave()
  }

  private async offerToLeave(): Promise<void> {
    const leaves = await ZVConfirm.ask({
      title: '提示',
      message: '当前正在录音中，确定退出并保存录音?',
      left: '再想想',
      right: '退出保存',
      signal: this.recorder.running,
    })
    if (leaves) await this.recorder.finish()
  }

  /** A recording is saved first. */
  async back(): Promise<void> {
    if (this.recorder.showsTime) await this.recorder.finish()
    else this.closeSheet()
  }

  private keep({ hasFile, seconds }: AHRecording): void {
    const { audioModel, finishCallback } = this.options
    audioModel.localExist = hasFile
    if (hasFile && seconds !== undefined) audioModel.duration = seconds
    finishCallback()
    if (hasFile) this.closeSheet()
  }
}
