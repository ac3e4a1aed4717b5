import { useScreenState } from '../../kit/life/use_screen_state'
import type { PageProps } from '../../kit/navigation/qor_routes'
import { useLayer } from '../../kit/navigation/zv_navigator_view'
import { AHAudioPlayCell } from '../views/ah_audio_play_cell'
import { AHExpandText } from '../views/ah_expand_text'
import { CorrectingFrame } from './correcting_frame'
import { reading } from './correcting_kinds'
import { CorrectingState } from './correcting_state'
import './ah_correct_page.css'

/** The teacher listens to the articles that each student has read aloud, and answers. */
export function AHCorrectPage({ args }: PageProps<'/AHCorrectPage'>) {
  const layer = useLayer()
  const state = useScreenState(() => new CorrectingState(reading, args, () => layer.close()))
  return (
    <CorrectingFrame state={state}>
      {({ record: { questions } }) =>
        questions.map(({ name, content, stuAnswerVoiceUrl }) => (
          <article key={name} className="ah-article">
            <h2>文章{name}</h2>
            <AHExpandText text={content} isExpand={questions.length === 1} />
            <AHAudioPlayCell audioPath={stuAnswerVoiceUrl} />
          </article>
        ))
      }
    </CorrectingFrame>
  )
}
