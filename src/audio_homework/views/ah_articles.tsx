import type { AHQuestionModel } from '../ah_correct_model'
import { AHAudioPlayCell } from './ah_audio_play_cell'
import { AHExpandText } from './ah_expand_text'
import './ah_articles.css'

/** The articles of a reading, each with the recording that was handed in. */
export function AHArticles({ questions }: { questions: readonly AHQuestionModel[] }) {
  return questions.map(({ name, content, stuAnswerVoiceUrl }) => (
    <article key={name} className="ah-article" aria-label={`文章${name}`}>
      <h2>文章{name}</h2>
      <AHExpandText text={content} isExpand={questions.length === 1} />
      <AHAudioPlayCell audioPath={stuAnswerVoiceUrl} />
    </article>
  ))
}
