/*
 * Shows the answered topics, searchable by the asker's name, and hands one reply of them to the
 * caller. Typing only changes the text in the state; submitting or cancelling starts the search. A
 * tap on a card opens that topic with `pick` as its callback, so the choice comes back through
 * this page before its layer closes.
 */
import { observer } from 'mobx-react-lite'
import { dropFocus } from '../../../common/input/drop_focus'
import { QorSearchBar, QorSearchCancel } from '../../../common/input/qor_search_bar'
import { QorSafeStack } from '../../../common/page/qor_safe_stack'
import { useScreenState } from '../../../kit/life/use_screen_state'
import type { PageProps } from '../../../kit/navigation/qor_routes'
import { useLayer } from '../../../kit/navigation/zv_navigator_view'
import { QorAskListCell } from '../views/qor_ask_list_cell'
import type { QorAskReplyInfo } from '../model/qor_ask_reply_info'
import { TchQuoteAskPageState } from './tch_quote_ask_page_state'
import { TopicGrid } from './topic_grid'

export const TchQuoteAskPage = observer(function TchQuoteAskPage({
  args,
}: PageProps<'/TchQuoteAskPage'>) {
  const layer = useLayer()
  // The model counts only for a holiday homework; otherwise undefined makes the state list
  // ordinary topics.
  const state = useScreenState(
    () => new TchQuoteAskPageState(args.isHoliday ? args.model : undefined),
  )
  const pick = (reply: QorAskReplyInfo) => {
    args.callBack(reply)
    layer.close()
  }
  // The text is emptied before the search, because the search takes whatever the state holds at
  // that moment.
  const cancel = () => {
    state.type('')
    state.search()
    dropFocus()
  }
  return (
    <QorSafeStack title="引用回复" elevation={0}>
      <div className="bar-and-rest">
        <QorSearchBar
          placeholder="输入提问者姓名搜索"
          value={state.userNameLike}
          onChange={(text) => state.type(text)}
          onSubmit={() => state.search()}
        >
          <QorSearchCancel onTap={cancel} />
        </QorSearchBar>
        <TopicGrid page={state}>
          {(topic) => <QorAskListCell model={topic} onTap={() => state.pickFrom(topic, pick)} />}
        </TopicGrid>
      </div>
    </QorSafeStack>
  )
})
