/*
 * Loads the html of one question and shows it in a card. The small state class wraps a single
 * load, which starts when the screen opens and ends with its signal. The page observes that load
 * and shows the card, a loading view or an empty view.
 */
import { observer } from 'mobx-react-lite'
import { QorEmptyView } from '../../../common/load/qor_empty_view'
import { QorLoad } from '../../../common/load/qor_load'
import { QorLoadView } from '../../../common/load/qor_load_view'
import { QorSafeStack } from '../../../common/page/qor_safe_stack'
import { QorLatextWebview } from '../../../common/question/qor_latext_webview'
import { kind } from '../../../json/qor_model'
import { useScreenState } from '../../../kit/life/use_screen_state'
import type { PageProps, RouteArguments } from '../../../kit/navigation/qor_routes'
import { ask } from '../../../net/ask'
import { QorResourcesNet } from '../../../net/qor_resources_net'
import { QuestionCard } from '../../ask/question/question_card'

type Question = RouteArguments['/QuestionInfoPage']

class QuestionInfoPageState {
  /**
   * The sender is built when the load runs, not when this field is set up, as question is assigned
   * only later, in the constructor.
   */
  readonly html = new QorLoad((_: void, signal) => ask(this.sender(), kind.text, signal))
  private readonly question: Question

  constructor(question: Question) {
    this.question = question
  }

  open(signal: AbortSignal): void {
    void this.html.endWith(signal).start()
  }

  private sender() {
    const { resourceSource, exampaperId, questionId } = this.question
    return resourceSource === 'HOLIDAY_COMMON'
      ? QorResourcesNet.getHtmlByQuestionId(exampaperId, resourceSource, questionId)
      : QorResourcesNet.getCommonHolidayHtmlByQuestionId(exampaperId, questionId)
  }
}

/** One question of a holiday homework or of a plan of videos. */
export const QuestionInfoPage = observer(function QuestionInfoPage({
  args,
}: PageProps<'/QuestionInfoPage'>) {
  // Reading value and status during the render is what makes the observer follow the load.
  const { value, status } = useScreenState(() => new QuestionInfoPageState(args)).html
  // A failure and a finished load without html look the same to the user: the empty view, with no
  // retry offered.
  const hasEnded = status === 'ready' || status === 'failed'
  const instead = hasEnded ? <QorEmptyView tip="没有信息哦~" /> : <QorLoadView />
  return (
    <QorSafeStack title="查看原题">
      {value ? (
        <QuestionCard label={args.questionName}>
          <QorLatextWebview html={value} color="#606266" />
        </QuestionCard>
      ) : (
        instead
      )}
    </QorSafeStack>
  )
})
