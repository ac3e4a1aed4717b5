/*
 * Shows the question groups as buttons and reports the index of the one that is picked. A group is
 * represented by its first question, which supplies the key, decides whether the button can be
 * used and, for the current group, provides the counts in the header. The header counts are left
 * out for exams. The sheet keeps no state of its own: the current index comes from the parent and
 * changes only through `onSelect`.
 */
import { ZVSingleBtn } from '../../../kit/buttons/zv_single_btn'
import { useLayer } from '../../../kit/navigation/zv_navigator_view'
import { ZVToast } from '../../../kit/feedback/zv_toast'
import type { PaperType } from '../../manager/paper_type'
import type { QuestionGroup } from '../../manager/question_groups'
import type { QuestionInfo } from '../../manager/question_info'
import { MarkingCommonPicker } from '../../controls/marking_common_picker'
import './marking_question_picker.css'

interface MarkingQuestionPickerProps {
  paperType: PaperType
  groups: readonly QuestionGroup[]
  currentIndex: number
  onSelect: (index: number) => void
}

/**
 * Shown as a toast when a group is pressed whose first question has no `canAppeal`. Such a button
 * has no callback, so `choose` is not reached.
 */
const nothingToMark = {
  exam: '暂无阅卷任务，请选择其他题目批阅',
  arbitration: '暂无仲裁任务',
  exception: '暂无问题卷任务',
}

/** The sheet in which another question is chosen. */
export function MarkingQuestionPicker(props: MarkingQuestionPickerProps) {
  const { paperType, groups, currentIndex, onSelect } = props
  const layer = useLayer()
  // Undefined when the index is outside the groups or the group is empty, and the header then has
  // no progress.
  const current = groups[currentIndex]?.[0]
  const choose = (index: number) => {
    // Pressing the current group leaves the sheet open and doesn't make the parent select the same
    // question again.
    if (index === currentIndex) return
    layer.close()
    onSelect(index)
  }
  return (
    <MarkingCommonPicker
      title="选题"
      headerRow={
        current && paperType !== 'exam' && <Progress question={current} type={paperType} />
      }
    >
      <div className="marking-question-picker">
        {groups.map((group, index) => (
          <ZVSingleBtn
            key={group[0]?.questionId}
            callBack={group[0]?.canAppeal ? () => choose(index) : undefined}
            nullCallBack={() => ZVToast.show(nothingToMark[paperType])}
            pressed={index === currentIndex}
            className="marking-question-picker__group"
          >
            <span>{groupLabel(group)}</span>
          </ZVSingleBtn>
        ))}
      </div>
    </MarkingCommonPicker>
  )
}

/** How many answers of the current question have been dealt with. */
function Progress({ question, type }: { question: QuestionInfo; type: PaperType }) {
  // The counts come in pairs that belong together: arbitration compares marked answers with tasks,
  // while problem papers compare dealt answers with the total. Mixing the pairs would show a wrong
  // remainder.
  const [done, all] =
    type === 'arbitration'
      ? [question.markedCount, question.taskCount]
      : [question.dealtCount, question.totalCount]
  return (
    <p className="marking-question-picker__progress">
      （ 已处理<b>{done}</b>份，共<b>{all}</b>份）
    </p>
  )
}

/**
 * Names a group by its ends: 3, 4 and 5 give "3~5", and a single 3 gives "3". An empty group gives
 * an empty label. The order is that of the group; nothing is sorted here.
 */
function groupLabel(group: QuestionGroup): string {
  const names = group.map(({ seqName }) => seqName)
  return names.length > 1 ? `${names[0]}~${names.at(-1)}` : names.join('')
}
