import { observer } from 'mobx-react-lite'
import { ClassBatch } from '../../../global/task_tab/class_card'
import type { ExamOperations } from './exam_operations'

/** How far the classes of an exam are, and the buttons for all of them. */
export const ExamBatch = observer(function ExamBatch(props: {
  operations: ExamOperations
  /** Also above a row without buttons. */
  isAlwaysLabelled?: boolean
}) {
  const { operations, isAlwaysLabelled = false } = props
  const buttons = operations.batchButtons
  return (
    <ClassBatch
      summary={operations.summary}
      isLabelled={isAlwaysLabelled || buttons.some(({ isShown }) => isShown)}
      operations={buttons}
      onOperate={(name) => void operations.operate(name)}
    />
  )
})
