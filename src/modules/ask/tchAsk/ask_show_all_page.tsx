/*
 * Shows one topic with its replies and decides which control a reply gets. Opened for quoting, the
 * page offers the user's own replies, and a tap hands the reply to `args.callBack` and closes the
 * page. Otherwise a reply whose `rollBackInfo` says so can be withdrawn through the state. A topic
 * from the history comes without the refresh head.
 */
import { observer } from 'mobx-react-lite'
import { QorRefreshList } from '../../../common/list/qor_refresh_list'
import { QorLoaded } from '../../../common/load/qor_loaded'
import { QorSafeStack } from '../../../common/page/qor_safe_stack'
import { AudioManagerContext } from '../../../common/sound/audio_play_item'
import { ZVInkWell } from '../../../kit/buttons/zv_ink_well'
import { useScreenState } from '../../../kit/life/use_screen_state'
import type { PageProps } from '../../../kit/navigation/qor_routes'
import { useLayer } from '../../../kit/navigation/zv_navigator_view'
import { WholeAskListCell } from '../views/qor_ask_list_cell'
import type { QorAskReplyInfo } from '../model/qor_ask_reply_info'
import { isMe } from '../model/qor_ask_user'
import { AskShowAllPageState } from './ask_show_all_page_state'
import '../views/ask_control.css'

export const AskShowAllPage = observer(function AskShowAllPage({
  args,
}: PageProps<'/AskShowAllPage'>) {
  const layer = useLayer()
  const state = useScreenState(() => new AskShowAllPageState(args))
  const { topics, head, replies } = state
  const { value, status, failure } = topics
  // A topic that is gone leaves an empty list and so `topic` undefined; the list then gets no
  // pages and no cell is drawn.
  const [topic] = value ?? []
  const quote = (reply: QorAskReplyInfo) => {
    if (!args.callBack) return
    args.callBack(reply)
    layer.close()
  }
  const controlOf = (reply: QorAskReplyInfo) =>
    args.isQuto
      ? isMe(reply.publishUser) && (
          <ZVInkWell callBack={() => quote(reply)} className="ask-control ask-control--main">
            引用
          </ZVInkWell>
        )
      : reply.rollBackInfo?.show && (
          <ZVInkWell callBack={() => void state.withdraw(reply)} className="ask-control">
            撤回
          </ZVInkWell>
        )
  // Reading the replies here, in this observer's own render, makes the page redraw when they
  // change, wherever `QorLoaded` calls the function below.
  const shown = topic && state.repliesOf(topic)
  return (
    <QorSafeStack title="详情">
      <AudioManagerContext value={state.audio}>
        <QorRefreshList head={args.isFromHistory ? undefined : head} pages={topic && replies}>
          <QorLoaded load={{ value, status, failure, reload: () => head.refresh() }} loading={null}>
            {() =>
              shown && <WholeAskListCell model={topic} replies={shown} controlOf={controlOf} />
            }
          </QorLoaded>
        </QorRefreshList>
      </AudioManagerContext>
    </QorSafeStack>
  )
})
