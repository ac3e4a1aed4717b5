/*
 * Shows the quality cards of a paper or a class under a bar for choosing one question or all.
 * QualityTabState holds the cards and the questions. The choice isn't stored apart but read back
 * from the query of the cards, so bar, cards and chart button follow the same question.
 */
import { observer } from 'mobx-react-lite'
import { QorLoaded } from '../../../../common/load/qor_loaded'
import { ZVSingleBtnView } from '../../../../kit/buttons/zv_single_btn_view'
import { useScreenState } from '../../../../kit/life/use_screen_state'
import { QorRouter } from '../../../../kit/navigation/qor_router'
import { showQuestionSheet } from '../../question_grid'
import { questionName } from '../models/monitor_figures'
import type { MonitorScope } from '../monitor_requests'
import { ChoiceBar } from '../views/monitor_parts'
import { MonitorQualityListCell } from './monitor_quality_list_cell'
import { QualityTabState } from './quality_tab_state'
import '../views/monitor_column.css'
import './monitor_quality_tab.css'

/** How well the questions are marked, in the whole paper or in one class. */
export const MonitorQualityTab = observer(function MonitorQualityTab(props: {
  scope: MonitorScope
  courseCode: string
}) {
  const { scope } = props
  const state = useScreenState(() => new QualityTabState(scope))
  const { question } = state
  // Waits for the question list, which may have to be asked for again. If it doesn't come, no
  // sheet opens and the choice stays as it was.
  const choose = async () => {
    if (!(await state.hasQuestions())) return
    showQuestionSheet({
      questions: state.questionList,
      current: question,
      // Starting the cards with a question is what chooses it; there is no other selection to set.
      onTap: (chosen) => void state.cards.start(chosen),
    })
  }
  // Passes on the cards as they are at the tap, or an empty list while there are none.
  const showChart = () =>
    void QorRouter.jumpToPageWithNavigator('/QuestionMarkReviewBarChartPage', {
      arguments: {
        dataSource: state.cards.value ?? [],
        exam_paper_id: scope.examPaperId,
        question_list: state.questionList,
        current_question_id: question.questionId,
      },
    })
  return (
    <div className="monitor-column monitor-quality">
      <ChoiceBar name={questionName(question)} onTap={() => void choose()} />
      <div className="monitor-column__rest" tabIndex={0}>
        <QorLoaded load={state.cards}>
          {(cards) => (
            <ul className="monitor-quality__cards">
              {cards.map((card, index) => (
                <MonitorQualityListCell key={index} {...props} card={card} question={question} />
              ))}
            </ul>
          )}
        </QorLoaded>
      </div>
      {scope.classId === undefined && (
        <ZVSingleBtnView
          title={question.questionId === undefined ? '各题进度柱状图' : '本题教师进度柱状图'}
          bgColor="var(--main-color)"
          callBack={showChart}
        />
      )}
    </div>
  )
})
