/*
 * Shows the questions in three tabs, with the page state as the source of tabs, list and badge. A
 * tap on a tab goes to select and a tap on a topic to openTopic; the observer then redraws what
 * they changed.
 */
import { observer } from 'mobx-react-lite'
import { QorSafeStack } from '../../../common/page/qor_safe_stack'
import { type QorTab, QorTabBar } from '../../../common/tabs/qor_tab_bar'
import { useScreenState } from '../../../kit/life/use_screen_state'
import type { PageProps } from '../../../kit/navigation/qor_routes'
import { TopicGrid } from '../../ask/tchAsk/topic_grid'
import { QorAskListCell } from '../../ask/views/qor_ask_list_cell'
import { AnswerQuesListPageState, type TopicTab } from './answer_ques_list_page_state'

export const AnswerQuesListPage = observer(function AnswerQuesListPage({
  args,
}: PageProps<'/AnswerQuesListPage'>) {
  const state = useScreenState(() => new AnswerQuesListPageState(args))
  // Each value doubles as the status sent with the list request. Only the first tab carries a
  // badge, as the state counts nothing else.
  const tabs: QorTab<TopicTab>[] = [
    { value: 'UN_DO', label: '未回复', badge: state.unansweredCount },
    { value: 'DO', label: '已回复' },
    { value: 'CLOSED', label: '已关闭' },
  ]
  return (
    <QorSafeStack title={args.name} elevation={0} onWillPop={() => {}}>
      <div className="bar-and-rest">
        <QorTabBar tabs={tabs} selected={state.tab} onSelect={(tab) => void state.select(tab)} />
        <TopicGrid page={state}>
          {(topic) => (
            <QorAskListCell model={topic} isFromMyAsk onTap={() => void state.openTopic(topic)} />
          )}
        </TopicGrid>
      </div>
    </QorSafeStack>
  )
})
