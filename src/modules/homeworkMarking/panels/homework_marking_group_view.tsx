/*
 * Draws the score tag of the current answer over the marking area. The answer is turned into one
 * box, or none while there is no answer, and a places object kept for the life of the view
 * remembers where the box lies.
 */
import { observer } from 'mobx-react-lite'
import { useLayoutEffect, useState } from 'react'
import { MarkingBoxPlaces } from '../../../marking/controls/boxes/marking_box_places'
import {
  type MarkingScoreBox,
  MarkingScoreBoxes,
} from '../../../marking/controls/boxes/marking_score_boxes'
import type { MarkingGate } from '../../../marking/controls/marking_gate'
import type { HomeworkMarkingStuQuestionInfoModel } from '../models/homework_marking_stu_question_info_model'
import { verdictOf } from '../models/homework_marking_texts'

/** The tag with the answer's score. Dragged aside, it stays until the answer or the view's size changes. */
export const HomeworkMarkingGroupView = observer(function HomeworkMarkingGroupView({
  answer,
  gate,
}: {
  answer: HomeworkMarkingStuQuestionInfoModel | undefined
  gate: MarkingGate
}) {
  const [places] = useState(() => new MarkingBoxPlaces())
  const { width, height } = places.size
  useLayoutEffect(() => {
    // A view without a measured size has no place to give, so the reset waits for both sides to be
    // above 0.
    if (answer && width > 0 && height > 0) places.reset(1)
  }, [places, answer, width, height])
  return <MarkingScoreBoxes boxes={answer ? [boxOf(answer)] : []} places={places} gate={gate} />
})

function boxOf({ record, score, fullScore }: HomeworkMarkingStuQuestionInfoModel): MarkingScoreBox {
  const { questionName: showName, questionScore } = record
  // Without a full score the answer is right or wrong, so the box also gets the mark and name of
  // the verdict.
  const verdict = fullScore ? undefined : verdictOf(score)
  return {
    showName,
    score,
    questionScore,
    isCurrent: true,
    mark: verdict?.mark,
    markName: verdict?.name,
  }
}
