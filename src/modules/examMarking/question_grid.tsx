import { ZVSingleBtn } from '../../kit/buttons/zv_single_btn'
import './question_grid.css'

interface QuestionGridProps<Q> {
  questions: readonly Q[]
  current: Q | undefined
  shape: 'round' | 'square'
  canChoose?: (question: Q) => boolean
  onTap: (question: Q) => void
}

/** The numbers of a paper's questions, of which a leader chooses one. */
export function QuestionGrid<Q extends { seqName: string }>(props: QuestionGridProps<Q>) {
  const { questions, current, shape, canChoose = () => true, onTap } = props
  return (
    <div className={`question-grid question-grid--${shape}`}>
      {questions.map((question, at) => (
        <ZVSingleBtn
          key={at}
          callBack={canChoose(question) ? () => onTap(question) : undefined}
          pressed={question === current}
          className="question-grid__cell"
        >
          {question.seqName}
        </ZVSingleBtn>
      ))}
    </div>
  )
}
