import { ZVSheet } from '../../../../kit/sheets/zv_sheet'
import { MarkingQuestionPicker } from '../../../../marking/controls/sheets/marking_question_picker'
import './question_grid_sheet.css'

/** The sheet "选题" of a leader's screens. `onSelect` is told only of another question. */
export function showQuestionGrid(
  labels: readonly string[],
  currentIndex: number,
  onSelect: (index: number) => void,
): void {
  const groups = labels.map((label) => ({ label }))
  ZVSheet.sheet(() => (
    <div className="question-grid-sheet">
      <MarkingQuestionPicker {...{ groups, currentIndex, onSelect }} />
    </div>
  ))
}
