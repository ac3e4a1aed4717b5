import { observer } from 'mobx-react-lite'
import { useScreenState } from '../../../kit/life/use_screen_state'
import type { QuestionIndexPath } from '../../manager/question_manager'
import { useMarking } from '../../pages/marking_context'
import { MarkingGroupItem } from './marking_group_item'
import { MarkingGroupViewState } from './marking_group_view_state'
import { useViewSize } from '../use_view_size'
import './marking_group_view.css'

interface MarkingGroupViewProps {
  /** Asks to mark this scoring item. */
  selectItemCallBack: (path: QuestionIndexPath) => void
  /** A tap on a box has changed a score. */
  scoreChangeCallBack: () => void
}

/** Lies over the answer board with a small box for each score of the student. */
export const MarkingGroupView = observer(function MarkingGroupView(props: MarkingGroupViewProps) {
  const { questionManager, missionManager } = useMarking()
  const state = useScreenState(() => new MarkingGroupViewState(questionManager, missionManager))
  const view = useViewSize((size) => state.setSize(size))
  return (
    // a button with the focus would take the keys from the keypad
    <div ref={view} className="marking-group-view" onMouseDown={(event) => event.preventDefault()}>
      {state.boxes.map((box) => (
        <MarkingGroupItem
          key={`${box.path.section} ${box.path.row}`}
          box={box}
          state={state}
          {...props}
        />
      ))}
    </div>
  )
})
