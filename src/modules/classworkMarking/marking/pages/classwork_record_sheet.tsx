/*
 * Joins the place's students with freshly loaded results and lists them as rows. The place sets
 * the order and the indexes, the results supply names, scores and flags. The rows are reversed
 * only for display, after each has taken its index, so a tap still reports the right student.
 */
import { scoreWithUnit } from '../../../../marking/controls/scores/score_values'
import {
  MarkingRecordList,
  MarkingRecordSheet,
} from '../../../../marking/controls/sheets/marking_record_list'
import type { ClassworkMarkingDetailTask } from '../../models/classwork_marking_detail'
import type { ClassworkPlace } from '../flow/classwork_place'
import { OwnPicture } from '../../../../kit/frame/own_picture'

interface ClassworkRecordSheetProps {
  place: ClassworkPlace
  /** The same students as the place's, with their results of this moment. */
  results: readonly ClassworkMarkingDetailTask[]
  /**
   * The index counts in place.tasks, not in the rows as shown.
   */
  onSelect: (taskIndex: number) => void
}

/** The students of the current group with their results, the last one first. */
export function ClassworkRecordSheet({ place, results, onSelect }: ClassworkRecordSheetProps) {
  // A single question without points is enough to give every row an icon instead of a score.
  const isScored = place.currentGroup.every(({ hasScore }) => hasScore)
  // Students without a result are left out, yet the index stays that of the place: with A, B, C
  // and no result for B, the rows are C with 2 and A with 0.
  const rows = place.tasks.flatMap(({ stuId }, index) => {
    // When a student occurs more than once in the results, the last entry counts.
    const task = results.findLast((one) => one.stuId === stuId)
    if (!task) return []
    return {
      name: task.stuName,
      label: task.hasMarked && isScored ? '得分：' : '',
      result: task.hasMarked && (isScored ? recordScoreText(task) : <ResultIcon task={task} />),
      isCurrent: index === place.taskIndex,
      choose: () => onSelect(index),
    }
  })
  return (
    <MarkingRecordSheet>
      <MarkingRecordList rows={rows.toReversed()} />
    </MarkingRecordSheet>
  )
}

/**
 * A marked task can come without a score text; it then reads 已批 instead of a unit with no number.
 */
function recordScoreText({ score }: ClassworkMarkingDetailTask): string {
  return score === '' ? '已批' : scoreWithUnit(score)
}

const icons = {
  CORRECT: { src: 'images/score_right_commit.svg', alt: '全对' },
  HALF_CORRECT: { src: 'images/score_wrong_half_orange.svg', alt: '半对' },
  ERROR: { src: 'images/score_wrong.svg', alt: '错误' },
}

function ResultIcon({ task: { correctFlag } }: { task: ClassworkMarkingDetailTask }) {
  // Without a flag there is no icon to look up, and the row's result stays blank.
  if (!correctFlag) return null
  const { src, alt } = icons[correctFlag]
  return <OwnPicture src={src} alt={alt} width={21} height={15} />
}
