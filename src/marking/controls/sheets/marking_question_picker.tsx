import { Fragment } from 'react'
import { ZVSingleBtn } from '../../../kit/buttons/zv_single_btn'
import { useLayer } from '../../../kit/navigation/zv_navigator_view'
import { ZVToast } from '../../../kit/feedback/zv_toast'
import { usePicked } from '../../../kit/sheets/use_picked'
import { ZVPopupList } from '../../../kit/sheets/zv_popup_list'
import { MarkingCommonPicker } from './marking_common_picker'
import './marking_question_picker.css'

interface MarkingQuestionPickerProps {
  /** The questions, or groups of them. */
  groups: readonly { label: string; canAppeal?: boolean }[]
  /** Of the sections: each stands before the group with this index. */
  headings?: readonly { text: string; before: number }[]
  currentIndex: number
  /** What a tap on a question says of which nothing can be marked. */
  nothingToMark?: string
  /** How many answers of the current question have been dealt with. */
  progress?: { done: number; all: number } | undefined
  /** A tap on the current question closes the sheet too. */
  closesOnCurrent?: boolean
  onSelect: (index: number) => void
}

/** The sheet in which another question is chosen. */
export function MarkingQuestionPicker(props: MarkingQuestionPickerProps) {
  const { groups, headings = [], currentIndex, nothingToMark = '', progress, onSelect } = props
  const layer = useLayer()
  const [shownIndex, pick] = usePicked(currentIndex)
  const choose = (index: number) => {
    if (index === currentIndex && !props.closesOnCurrent) return
    pick(index)
    layer.close()
    if (index !== currentIndex) onSelect(index)
  }
  const headingsBefore = (index: number) =>
    headings
      .filter(({ before }) => before === index)
      .map(({ text }, at) => (
        <h3 key={at} className="marking-question-picker__heading">
          {text}
        </h3>
      ))
  return (
    <MarkingCommonPicker title="选题" headerRow={progress && <Progress {...progress} />}>
      <ZVPopupList choice={currentIndex} className="marking-question-picker">
        {groups.map(({ label, canAppeal = true }, index) => (
          <Fragment key={index}>
            {headingsBefore(index)}
            <ZVSingleBtn
              callBack={canAppeal ? () => choose(index) : undefined}
              nullCallBack={() => ZVToast.show(nothingToMark)}
              pressed={index === shownIndex}
              className="marking-question-picker__group"
            >
              <span>{label}</span>
            </ZVSingleBtn>
          </Fragment>
        ))}
        {headingsBefore(groups.length)}
      </ZVPopupList>
    </MarkingCommonPicker>
  )
}

function Progress({ done, all }: { done: number; all: number }) {
  return (
    <p className="marking-question-picker__progress">
      （ 已处理<b>{done}</b>份，共<b>{all}</b>份）
    </p>
  )
}
