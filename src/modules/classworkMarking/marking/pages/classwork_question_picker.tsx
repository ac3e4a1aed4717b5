/*
 * Shows the questions of each section as cells and reports the totalSeq of the one tapped. A group
 * can hold several questions, so all cells of the current group look pressed, while the list is
 * given only the first as its choice. Cells and legend get their class names from the same
 * function, which keeps their colours in step.
 */
import { observer } from 'mobx-react-lite'
import { ZVSingleBtn } from '../../../../kit/buttons/zv_single_btn'
import { useLayer } from '../../../../kit/navigation/zv_navigator_view'
import { ZVPopupList } from '../../../../kit/sheets/zv_popup_list'
import { MarkingCommonPicker } from '../../../../marking/controls/sheets/marking_common_picker'
import type { ClassworkPlace } from '../flow/classwork_place'
import './classwork_question_picker.css'

/**
 * The keys are the result flags and also end up in the class names, so the stylesheet must follow
 * when one changes.
 */
const legend = { CORRECT: '全对', HALF_CORRECT: '半对', ERROR: '错误', NONE: '未批' }

interface ClassworkQuestionPickerProps {
  place: ClassworkPlace
  onSelect: (totalSeq: number) => void
}

/** The questions, section by section. By student each has the colour of its result. */
export const ClassworkQuestionPicker = observer(function ClassworkQuestionPicker({
  place,
  onSelect,
}: ClassworkQuestionPickerProps) {
  const layer = useLayer()
  // The picker is told to close before the choice is handed on, so the page acts on it after the
  // picker's part is over.
  const choose = (totalSeq: number) => {
    layer.close()
    onSelect(totalSeq)
  }
  // The legend explains result colours, which belong to one student, so it is left out by
  // question.
  return (
    <MarkingCommonPicker title="选题" headerRow={!place.byQuestion && <Legend />}>
      <ZVPopupList choice={place.currentGroupTotalSeqs[0]} className="classwork-question-picker">
        {place.sections.map((section, at) => (
          <section key={at}>
            <h3>{section.name}</h3>
            {section.questions.map(({ name, totalSeq }) => (
              <ZVSingleBtn
                key={totalSeq}
                callBack={() => choose(totalSeq)}
                pressed={place.currentGroupTotalSeqs.includes(totalSeq)}
                className={`classwork-question-picker__cell ${look(place.studentQuestion(totalSeq)?.correctFlag)}`}
              >
                <span>{name}</span>
              </ZVSingleBtn>
            ))}
          </section>
        ))}
      </ZVPopupList>
    </MarkingCommonPicker>
  )
})

function Legend() {
  return (
    <div className="classwork-question-picker__legend">
      {Object.entries(legend).map(([flag, label]) => (
        <span key={flag} className={look(flag)}>
          {label}
        </span>
      ))}
    </div>
  )
}

/**
 * A question without a result counts as NONE and so looks like 未批 in the legend. HALF_CORRECT
 * becomes classwork-question-picker--half_correct. The default covers undefined only, so null must
 * not be passed.
 */
function look(flag = 'NONE'): string {
  return `classwork-question-picker--${flag.toLowerCase()}`
}
