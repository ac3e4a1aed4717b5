/*
 * Shows the microphone for the current article and, once something is recorded, a player for it.
 * The article tells what exists and the state tells whether a recording runs; taps go to the
 * caller, which knows where the recording belongs.
 */
import { observer } from 'mobx-react-lite'
import { AHMicrophone } from '../../../audio_homework/recording/ah_microphone'
import { AHAudioPlayCell } from '../../../audio_homework/views/ah_audio_play_cell'
import type { AHArticle } from './ah_article'
import type { AHRecordViewState } from './ah_record_view_state'
import './ah_record_view.css'

interface AHRecordViewProps {
  question: AHArticle
  state: AHRecordViewState
  onTap: () => void
}

/** The microphone under an article, and beside it what was recorded. */
export const AHRecordView = observer(function AHRecordView(props: AHRecordViewProps) {
  const { question, state, onTap } = props
  // A new recording lands at the same `localPath`, so `audioPath` may stay the same. The key
  // `takes` changes with each kept recording and thereby mounts a new player.
  return (
    <div className="ah-record-view">
      <AHMicrophone
        recorder={state.recorder}
        idleText={question.recorded ? '点击重录' : '点击录音'}
        onTap={onTap}
      />
      {/* it would play into the microphone */}
      {question.recorded && !state.isRecording && (
        <div className="ah-record-view__mine" role="group" aria-label="我的录音">
          <AHAudioPlayCell key={state.takes} audioPath={question.audioPath} />
          <span>我的录音</span>
        </div>
      )}
      <p className="ah-record-view__hint">语音时长上限10分钟</p>
    </div>
  )
})
