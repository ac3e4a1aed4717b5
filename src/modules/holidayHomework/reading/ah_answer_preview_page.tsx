/*
 * Shows a handed-in reading and offers to change it. The state loads the homework, the frame shows
 * how the load stands and calls the function below once there is a model, and `Preview` lays out
 * the cards. Its button goes back to the state, which opens the answer page with that model.
 */
import { AHButtons } from '../../../audio_homework/ah_buttons'
import { ownStanding } from '../../../audio_homework/own_standing'
import { AHArticles } from '../../../audio_homework/views/ah_articles'
import { AHAudioGrid } from '../../../audio_homework/views/ah_audio_play_cell'
import { AHTipBar } from '../../../audio_homework/views/ah_tip_bar'
import { AHWorkCard, AHWorkCards } from '../../../audio_homework/views/ah_work_card'
import { useScreenState } from '../../../kit/life/use_screen_state'
import type { PageProps } from '../../../kit/navigation/qor_routes'
import { AHAnswerPreviewPageState } from './ah_answer_preview_page_state'
import type { AHInfoModel } from './ah_info_model'
import { AHReadingFrame } from './ah_reading_frame'

/** A student's reading as it was handed in, with what the teacher has said. */
export function AHAnswerPreviewPage({ args }: PageProps<'/AHAnswerPreviewPage'>) {
  const state = useScreenState(() => new AHAnswerPreviewPageState(args))
  return (
    <AHReadingFrame title={args.navTitle} reading={state.reading}>
      {(model) => <Preview model={model} onChange={() => state.change(model)} />}
    </AHReadingFrame>
  )
}

/**
 * The articles are passed on as their `question`, which holds the address the server sent, and not
 * as `audioPath`, which may point to a file on the device.
 */
function Preview({ model, onChange }: { model: AHInfoModel; onChange: () => void }) {
  const { articles, info } = model
  // `tip` also decides about the button at the end: an empty one removes it. The teacher's card
  // needs a reading that is already marked and has a level; a level of 0 counts, as the test is
  // against undefined.
  const { isToMarked, tip, stamp } = ownStanding(info)
  return (
    <>
      <AHTipBar tip={tip} />
      <AHWorkCards>
        <AHWorkCard title="我完成的作业" stamp={stamp}>
          <AHArticles questions={articles.map(({ question }) => question)} />
        </AHWorkCard>
        {!isToMarked && info.level !== undefined && (
          <AHWorkCard title="教师评语">
            <p>{info.tchComment || '暂无评语'}</p>
            <AHAudioGrid audioPaths={info.tchVoiceUrl} />
          </AHWorkCard>
        )}
      </AHWorkCards>
      {tip !== '' && <AHButtons title="修改作业" callBack={onChange} />}
    </>
  )
}
