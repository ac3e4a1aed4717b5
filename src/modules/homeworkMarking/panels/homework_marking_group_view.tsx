import { observer } from 'mobx-react-lite'
import { useLayoutEffect, useState } from 'react'
import { MarkingBoxPlaces } from '../../../marking/controls/boxes/marking_box_places'
import { MarkingScoreBoxes } from '../../../marking/controls/boxes/marking_score_boxes'
import type { HomeworkMarkingStuQuestionInfoModel } from '../models/homework_marking_stu_question_info_model'
import { verdictOf } from '../models/homework_marking_texts'
import './homework_marking_group_view.css'

/** The tag with the score of one answer. Dragged aside, it stays there until the view has another size. */
export const HomeworkMarkingGroupView = observer(function HomeworkMarkingGroupView(props: {
  answer: HomeworkMarkingStuQuestionInfoModel
}) {
  const { record, score, fullScore } = props.answer
  const [places] = useState(() => new MarkingBoxPlaces())
  const { width, height } = places.size
  useLayoutEffect(() => {
    if (width > 0 && height > 0) places.reset(1)
  }, [places, width, height])
  const verdict = fullScore ? undefined : verdictOf(score)
  const box = {
    showName: record.questionName,
    score,
    questionScore: record.questionScore,
    isCurrent: true,
  }
  return (
    <div className="homework-marking-group-view">
      <MarkingScoreBoxes
        boxes={[{ ...box, mark: verdict?.mark, markName: verdict?.name }]}
        places={places}
      />
    </div>
  )
})
