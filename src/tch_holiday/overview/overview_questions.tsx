/*
 * Lists questions section by section, each with a button and a progress bar. The components keep
 * no state: a tap climbs through `onMark` with the `totalSeq` of the question, and the caller
 * decides what follows.
 */
import { ZVInkWell } from '../../kit/buttons/zv_ink_well'
import type { QuestionModel, QuestionSectionModel } from '../models/homework_detail_model'
import { markedPercent } from './overview_figures'
import './overview_questions.css'

interface OverviewQuestionsProps {
  sections: readonly QuestionSectionModel[]
  onMark: (totalSeq: number) => void
}

/** Every question, with the share of its answers that is marked. */
export function OverviewQuestions({ sections, onMark }: OverviewQuestionsProps) {
  // `totalSeq` has to be unique within a section, since it is the React key of a question and also
  // all that `onMark` is told about it.
  return sections.map(({ name, questions }, index) => (
    <section key={index} className="overview-questions">
      <h3 className="overview-questions__name">{name}</h3>
      <ul className="overview-questions__grid">
        {questions.map((one) => (
          <Question key={one.totalSeq} question={one} onMark={() => onMark(one.totalSeq)} />
        ))}
      </ul>
    </section>
  ))
}

function Question({ question, onMark }: { question: QuestionModel; onMark: () => void }) {
  // Computed once, so that the bar and the text agree; it is a whole number of at most 100, the
  // `max` of the bar.
  const percent = markedPercent(question)
  return (
    <li className="overview-questions__question">
      <ZVInkWell callBack={onMark} className="overview-questions__btn">
        <span className="overview-questions__btn-text">{question.name}</span>
      </ZVInkWell>
      <progress value={percent} max={100} aria-label={question.name} />
      <span>{percent}%</span>
    </li>
  )
}
