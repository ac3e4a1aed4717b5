/*
 * Draws the microphone button from an `AHRecorderState` and passes taps on to its owner, which
 * decides whether one starts or ends a recording.
 */
import { observer } from 'mobx-react-lite'
import { ZVFormatter } from '../../common/format/zv_formatter'
import type { AHRecorderState } from './ah_recorder_state'
import { OwnPicture } from '../../kit/frame/own_picture'
import './ah_microphone.css'

interface AHMicrophoneProps {
  recorder: AHRecorderState
  /** Stands under it while no time runs. */
  idleText: string
  onTap: () => void
}

/** The button that starts and ends a recording. */
export const AHMicrophone = observer(function AHMicrophone(props: AHMicrophoneProps) {
  // Read inside the observer, so each tick redraws the label. `showsTime` also covers `finishing`:
  // the time stays until the file is saved.
  const { showsTime, seconds } = props.recorder
  return (
    <button type="button" className="ah-microphone" onClick={props.onTap}>
      <OwnPicture
        src={`images/audio_mic_${showsTime ? 'recording' : 'blueBgi'}.svg`}
        alt={showsTime ? '结束录音' : ''}
        width={72}
        height={72}
      />
      <span>{showsTime ? ZVFormatter.formatterMMSSBySec(seconds) : props.idleText}</span>
    </button>
  )
})
