// The views that play and record sound, on one page as the screens of later features hold them.
import { observable } from 'mobx'
import { observer } from 'mobx-react-lite'
import { showAudioSheet } from '../../src/audio_homework/recording/ah_audio_sheet'
import { PIHTchAudioModel } from '../../src/audio_homework/recording/pih_tch_audio_model'
import { HDResource } from '../../src/common/file/hd_resource'
import { QorSafeStack } from '../../src/common/page/qor_safe_stack'
import { AudioManager } from '../../src/common/sound/audio_manager'
import { AudioManagerContext, AudioPlayItem } from '../../src/common/sound/audio_play_item'
import { ZVToast } from '../../src/kit/feedback/zv_toast'
import { useScreenState } from '../../src/kit/life/use_screen_state'
import { zvNavigator } from '../../src/kit/navigation/zv_navigator'
import { useLayer } from '../../src/kit/navigation/zv_navigator_view'
import { HDAudioPlayCell } from '../../src/modules/homework/media/hd_audio_play_cell'
import { HDVideoCell } from '../../src/modules/homework/media/hd_video_cell'

/**
 * What a test puts on the page. Messages carry a length that may be corrected once the sound is
 * loaded, while cells have only a path and find out their length themselves.
 */
export interface TrialSounds {
  messages: { name: string; path: string; duration: number }[]
  cells: { name: string; path: string }[]
  video: string
}

export function openTrial(sounds: TrialSounds): void {
  // The observable is deep, so `messages` becomes an observable array. Spreading it into props
  // below passes on that same array, and a recording pushed later redraws the page without a new
  // `openTrial`.
  const shown = observable(sounds)
  zvNavigator.push({
    kind: 'page',
    transition: 'fade',
    duration: 0,
    build: () => <Trial {...shown} />,
  })
}

/**
 * Has to be an observer: the list of messages grows by mutation, and without tracking it a new
 * recording would not appear.
 */
const Trial = observer(function Trial({ messages, cells, video }: TrialSounds) {
  // One manager for the life of the screen, handed to the messages through the context. Made anew
  // on each render, it would lose track of which message is playing. The cells further down stand
  // outside this provider.
  const manager = useScreenState(() => new AudioManager())
  const { signal } = useLayer()
  const record = async () => {
    // Each recording gets a model of its own, so an earlier one in the list keeps its path and
    // length.
    const audioModel = await PIHTchAudioModel.init('', 1111)
    // Reads the model when the sheet calls it, not when it is set up, since path and length are
    // known only after recording. Without a local file no row is added.
    const finishCallback = () => {
      const { localExist, localPath: path, duration } = audioModel
      if (localExist) messages.push({ name: '我的录音', path, duration })
    }
    // The layer's signal goes along, which ties the sheet to the page that opened it.
    await showAudioSheet(
      { audioModel, finishCallback, isDialog: false, bottomSafeArea: true },
      signal,
    )
  }
  return (
    <QorSafeStack title="声音">
      <div style={{ maxWidth: 600, padding: 14 }}>
        <AudioManagerContext value={manager}>
          <div style={{ display: 'grid', gridTemplateColumns: 'repeat(4, 81px)', gap: 12 }}>
            {messages.map(({ name, ...sound }) => (
              <div key={sound.path} role="group" aria-label={name}>
                <AudioPlayItem
                  {...sound}
                  reportDuration
                  onDurationLearned={(seconds) => ZVToast.show(`${seconds}秒`)}
                />
              </div>
            ))}
          </div>
        </AudioManagerContext>
        {cells.map(({ name, path }) => (
          <HDAudioPlayCell key={path} resource={HDResource.remote(path, name)} />
        ))}
        <HDVideoCell resource={HDResource.remote(video, '')} />
        <button type="button" style={{ marginTop: 12 }} onClick={() => void record()}>
          录制语音
        </button>
      </div>
    </QorSafeStack>
  )
})
