import { observer } from 'mobx-react-lite'
import { useScreenState } from '../../../kit/life/use_screen_state'
import { MarkingScoreBoxes } from '../../controls/boxes/marking_score_boxes'
import type { MarkingGate } from '../../controls/marking_gate'
import type { MissionAnswers } from '../../manager/mission_answers'
import type { QuestionIndexPath, QuestionManager } from '../../manager/question_manager'
import type { MarkingGroupItemModel } from './marking_group_item_model'
import { MarkingGroupViewState } from './marking_group_view_state'

interface MarkingGroupViewProps {
  questions: QuestionManager
  answers: MissionAnswers
  gate: MarkingGate
  /** Asks to mark this scoring item. */
  selectItemCallBack: (path: QuestionIndexPath) => void
  /** A tap on a box has changed a score. */
  scoreChangeCallBack: () => void
}

/** The score boxes of an exam: a tap selects a scoring item, or marks it right or wrong. */
export const MarkingGroupView = observer(function MarkingGroupView(props: MarkingGroupViewProps) {
  const { questions, answers, gate, selectItemCallBack, scoreChangeCallBack } = props
  const state = useScreenState(() => new MarkingGroupViewState(questions, answers))
  const select = ({ isCurrent, path }: MarkingGroupItemModel) => {
    if (!isCurrent) selectItemCallBack(path)
  }
  const toggle = (box: MarkingGroupItemModel) => {
    // scored first: the screen does not leave an unscored item for another one
    state.toggleScore(box)
    select(box)
    scoreChangeCallBack()
  }
  return (
    <MarkingScoreBoxes
      boxes={state.boxes}
      places={state.places}
      gate={gate}
      select={select}
      toggle={toggle}
    />
  )
})
