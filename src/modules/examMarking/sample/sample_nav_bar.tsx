/*
 * Draws the sample's top bar from the manager's observable state and turns its title, score and
 * source into buttons. Each button opens a popup that gets the same manager, so a choice made
 * there changes the manager, and the bar redraws because it observes it. Nothing is handed back to
 * the bar directly.
 */
import { observer } from 'mobx-react-lite'
import type { ReactNode } from 'react'
import { useLayer } from '../../../kit/navigation/zv_navigator_view'
import { MarkingTopBar, MarkingTopBarChoice } from '../../../marking/controls/bar/marking_nav_bar'
import { showSheet } from '../../../marking/controls/sheets/marking_common_picker'
import type { SampleQuestionManager } from '../manager/sample_question_manager'
import {
  SampleQuestionPickerPopup,
  SampleScoreFilterPopup,
  SampleTypeFilterPopup,
} from './sample_popups'

/** Names question, score range and source of the sample, and opens the choice of each. */
export const SampleNavBar = observer(function SampleNavBar(props: {
  manager: SampleQuestionManager
}) {
  const { question, questions, isQuestionFixed, fullScore, scoreFilterText, source } = props.manager
  const layer = useLayer()
  // Until the list has loaded the count is 0, so there is no arrow. A single question gives none
  // either.
  const hasOthers = !isQuestionFixed && (questions.value?.length ?? 0) > 1
  const title = question && (
    <MarkingTopBarChoice
      kind="question"
      callBack={isQuestionFixed ? undefined : opener(<SampleQuestionPickerPopup {...props} />)}
      hasArrow={hasOthers}
    >
      第{question.seqName}题
    </MarkingTopBarChoice>
  )
  // Offered only once fullScore is known, since the popup limits its input by it.
  const chooseScore = opener(<SampleScoreFilterPopup {...props} />)
  return (
    <MarkingTopBar title={title} onBack={() => layer.close()}>
      <MarkingTopBarChoice callBack={fullScore === undefined ? undefined : chooseScore}>
        分值：{scoreFilterText}
      </MarkingTopBarChoice>
      <MarkingTopBarChoice callBack={opener(<SampleTypeFilterPopup {...props} />)}>
        来源：{source?.name}
      </MarkingTopBarChoice>
    </MarkingTopBar>
  )
})

function opener(sheet: ReactNode): () => void {
  return () => showSheet(() => sheet, { customWidth: '306px' })
}
