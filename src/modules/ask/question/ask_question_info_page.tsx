/*
 * Shows the question that a topic is about in a card, under the paper's name for holiday homework
 * and under a fixed label otherwise. The state object loads the HTML; the component picks between
 * that HTML, a loading view and an empty view.
 */
import { observer } from 'mobx-react-lite'
import { QorEmptyView } from '../../../common/load/qor_empty_view'
import { QorLoadView } from '../../../common/load/qor_load_view'
import { QorSafeStack } from '../../../common/page/qor_safe_stack'
import { QorLatextWebview } from '../../../common/question/qor_latext_webview'
import { useScreenState } from '../../../kit/life/use_screen_state'
import type { PageProps } from '../../../kit/navigation/qor_routes'
import { AskQuestionInfoPageState } from './ask_question_info_page_state'
import { QuestionCard } from './question_card'

export const AskQuestionInfoPage = observer(function AskQuestionInfoPage({
  args: topic,
}: PageProps<'/AskQuestionInfoPage'>) {
  const { html, isHoliday } = useScreenState(() => new AskQuestionInfoPageState(topic))
  // A failed load ends in the same empty view as a question without text: `html.value` is tested
  // for truth below, so an empty string lands there too.
  const hasEnded = html.status === 'ready' || html.status === 'failed'
  const instead = hasEnded ? <QorEmptyView tip="本题未录入题目" height={320} /> : <QorLoadView />
  return (
    <QorSafeStack title="原题">
      <QuestionCard {...(isHoliday ? { paperName: topic.content?.paperName } : { label: '题目' })}>
        {html.value ? (
          <QorLatextWebview html={html.value} color={isHoliday ? '#606266' : '#161618'} />
        ) : (
          instead
        )}
      </QuestionCard>
    </QorSafeStack>
  )
})
