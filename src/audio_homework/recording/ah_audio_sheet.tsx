/*
 * Opens the recording sheet over a page and waits until it has closed. Microphone, close button
 * and back key all lead to one `AHAudioSheetState`, which saves what is being recorded and then
 * closes the layer through the callback it was given.
 */
import { observer } from 'mobx-react-lite'
import { useScreenState } from '../../kit/life/use_screen_state'
import { useBackHandler, useLayer } from '../../kit/navigation/zv_navigator_view'
import { ZVSheet } from '../../kit/sheets/zv_sheet'
import { OwnPicture } from '../../kit/frame/own_picture'
import { type AHAudioSheetOptions, AHAudioSheetState } from './ah_audio_sheet_state'
import { AHMicrophone } from './ah_microphone'
import './ah_audio_sheet.css'

/** Completes when the sheet has closed. It goes with its page's `signal` at the latest. */
export async function showAudioSheet(
  options: AHAudioSheetOptions,
  signal: AbortSignal,
): Promise<void> {
  // `closeWith` is reached only after the sheet is up, so a page that has already gone must be
  // caught here.
  if (signal.aborted) return
  // Neither way out passes through the state, so both are off: a running recording would not be
  // saved.
  const sheet = ZVSheet.sheet(() => <AHAudioSheet {...options} />, {
    isDismissible: false,
    enableDrag: false,
  })
  sheet.closeWith(signal)
  await sheet.result
}

const AHAudioSheet = observer(function AHAudioSheet(options: AHAudioSheetOptions) {
  const layer = useLayer()
  const state = useScreenState(() => new AHAudioSheetState(options, () => layer.close()))
  useBackHandler(() => void state.back())
  return (
    <div className={`ah-audio-sheet ${options.bottomSafeArea ? 'ah-audio-sheet--safe' : ''}`}>
      <button type="button" className="ah-audio-sheet__close" onClick={() => void state.tapClose()}>
        <OwnPicture src="images/icon_groupAppeal_wrong.svg" alt="关闭" width={20} height={20} />
      </button>
      <AHMicrophone
        recorder={state.recorder}
        idleText="点击录音"
        onTap={() => void state.tapMicrophone()}
      />
      <p className="ah-audio-sheet__hint">最多支持三段语音，每段上限10分钟</p>
    </div>
  )
})
