/*
 * Shows a paper's questions as a grid of buttons, either in place or in a sheet from below. The
 * sheet wraps the same grid and puts its own handler before the caller's `onTap`, so that it can
 * close itself.
 */
import { observer } from 'mobx-react-lite'
import { ZVSingleBtn } from '../../kit/buttons/zv_single_btn'
import { useLayer } from '../../kit/navigation/zv_navigator_view'
import { ZVCommonSheet } from '../../kit/sheets/zv_common_sheet'
import { usePicked } from '../../kit/sheets/use_picked'
import { ZVPopupList } from '../../kit/sheets/zv_popup_list'
import { ZVSheet } from '../../kit/sheets/zv_sheet'
import './question_grid.css'

interface QuestionGridProps<Q> {
  questions: readonly Q[]
  current: Q | undefined
  shape: 'round' | 'square'
  canChoose?: (question: Q) => boolean
  onTap: (question: Q) => void
}

/** The numbers of a paper's questions, of which a leader chooses one. */
export const QuestionGrid = observer(function QuestionGrid<Q extends { seqName: string }>(
  props: QuestionGridProps<Q>,
) {
  // Without `canChoose` each question can be tapped; one that it refuses stays visible but gets no
  // callback.
  const { questions, current, shape, canChoose = () => true, onTap } = props
  const [shown, pick] = usePicked(current)
  const choose = (question: Q) => {
    pick(question)
    onTap(question)
  }
  return (
    <ZVPopupList choice={current} className={`question-grid question-grid--${shape}`}>
      {questions.map((question, at) => (
        <ZVSingleBtn
          key={at}
          callBack={canChoose(question) ? () => choose(question) : undefined}
          pressed={question === shown}
          className="question-grid__cell"
        >
          {question.seqName}
        </ZVSingleBtn>
      ))}
    </ZVPopupList>
  )
})

type QuestionChoice<Q> = Pick<QuestionGridProps<Q>, 'questions' | 'current' | 'onTap'>

/** The grid in a sheet from below. A tap on the current question does nothing. */
export function showQuestionSheet<Q extends { seqName: string }>(choice: QuestionChoice<Q>): void {
  ZVSheet.sheet(() => <QuestionSheet {...choice} />)
}

function QuestionSheet<Q extends { seqName: string }>(props: QuestionChoice<Q>) {
  const layer = useLayer()
  const choose = (question: Q) => {
    // Compares objects, not names, so `current` has to be the very object from `questions`. An
    // equal copy would count as a new choice.
    if (question === props.current) return
    // Closed before `onTap` runs, so whatever the caller does next starts after the sheet was told
    // to go.
    layer.close()
    props.onTap(question)
  }
  // The spread has to come first, or the caller's `onTap` would replace `choose` and the sheet
  // would stay open.
  return (
    <ZVCommonSheet title="选题" height={270}>
      <QuestionGrid {...props} shape="round" onTap={choose} />
    </ZVCommonSheet>
  )
}
