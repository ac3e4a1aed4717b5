/*
 * Draws a grid of questions for each section, where every question has a button, a progress bar
 * and its percentage. The caller supplies the numbers and the action. `percentOf` runs while this
 * observer renders, so MobX state that it reads redraws the grid when it changes.
 */
import { observer } from 'mobx-react-lite'
import { ZVInkWell } from '../../kit/buttons/zv_ink_well'
import './overview_questions.css'

interface OverviewQuestionsProps<Q> {
  sections: readonly { name: string; questions: readonly Q[] }[]
  /**
   * On a scale of 0 to 100. The text prints it unrounded, so 62.5 reads "62.5%".
   */
  percentOf: (question: Q) => number
  onMark: (question: Q) => void
}

/** Every question, with the share of its answers that is marked. */
export const OverviewQuestions = observer(function OverviewQuestions<
  Q extends { name: string; totalSeq: number },
>(props: OverviewQuestionsProps<Q>) {
  const { sections, percentOf, onMark } = props
  // Sections are keyed by place, so two may share a name. Questions are keyed by `totalSeq`, which
  // must differ within a section.
  return sections.map(({ name, questions }, index) => (
    <section key={index} className="overview-questions">
      <h3 className="overview-questions__name">{name}</h3>
      <ul className="overview-questions__grid">
        {questions.map((one) => (
          <Question
            key={one.totalSeq}
            name={one.name}
            percent={percentOf(one)}
            onMark={() => onMark(one)}
          />
        ))}
      </ul>
    </section>
  ))
})

function Question({
  name,
  percent,
  onMark,
}: {
  name: string
  percent: number
  onMark: () => void
}) {
  return (
    <li className="overview-questions__question">
      <ZVInkWell callBack={onMark} className="overview-questions__btn">
        <span className="overview-questions__btn-text">{name}</span>
      </ZVInkWell>
      <progress value={percent} max={100} aria-label={name} />
      <span>{percent}%</span>
    </li>
  )
}
