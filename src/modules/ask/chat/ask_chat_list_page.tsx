/*
 * Draws the screen of one topic, an ordinary question or a discussion group, and hands taps on to
 * AskChatListPageState. Without a topic in the route's arguments it shows a toast and closes
 * instead. Otherwise one state object feeds the top bar, the question and the thread, and the
 * components that read it are observers, so a new model or new replies redraw them. What a tap
 * does, such as closing the topic, changing the group or leaving, is decided in the state and its
 * conversation.
 */
import { observer } from 'mobx-react-lite'
import { useMemo } from 'react'
import { QorSafeStack } from '../../../common/page/qor_safe_stack'
import { ZVInkWell } from '../../../kit/buttons/zv_ink_well'
import { ZVSwitch } from '../../../kit/buttons/zv_switch'
import { ZVToast } from '../../../kit/feedback/zv_toast'
import { ZVNavBar } from '../../../kit/frame/zv_nav_bar'
import { useScreenState } from '../../../kit/life/use_screen_state'
import type { PageProps } from '../../../kit/navigation/qor_routes'
import { useLayer } from '../../../kit/navigation/zv_navigator_view'
import { OwnPicture } from '../../../kit/frame/own_picture'
import { previewPictures } from '../../homework/media/hd_thumbnails'
import { counterpartOf, type QorAskModel } from '../model/qor_ask_model'
import { questionLineOf, topicGone } from '../views/ask_texts'
import { QorAskFilesView, reportLength } from '../views/qor_ask_files_view'
import { AskChatListPageState } from './ask_chat_list_page_state'
import { type AskMenuEntry, showAskMenu } from './ask_menu'
import { AskComposer } from './composer/ask_composer'
import { AskChatListCell, type ThreadContext } from './thread/ask_chat_list_cell'
import { AskThread } from './thread/ask_thread'
import './ask_chat_list_page.css'

export function AskChatListPage({ args }: PageProps<'/AskChatListPage'>) {
  // The choice is made before the hooks of Conversation run, so they can rely on having a topic.
  return args ? <Conversation topic={args} /> : <NoTopic />
}

function NoTopic() {
  const layer = useLayer()
  // Toast and close are side effects, so they belong in the screen's open callback and not in the
  // render, which just returns null.
  useScreenState(() => ({
    open: () => {
      ZVToast.show(topicGone)
      layer.close()
    },
  }))
  return null
}

const Conversation = observer(function Conversation({ topic }: { topic: QorAskModel }) {
  const layer = useLayer()
  const state = useScreenState(() => new AskChatListPageState(topic, () => layer.close()))
  const { model, conversation } = state
  // The context object stays the same until state, conversation or model changes. A reload puts in
  // a new model, and the context is then rebuilt with that topic.
  const context = useMemo<ThreadContext>(() => {
    const onImageTap = (url: string) => {
      conversation.audio.stop()
      // The list is read at the moment of the tap, so replies loaded since the last render count
      // too. indexOf finds the first equal URL, so a picture that occurs twice opens at its
      // earlier place.
      previewPictures(state.pictures, state.pictures.indexOf(url))
    }
    return { conversation, topic: model, onImageTap }
  }, [state, conversation, model])
  const question = state.isGroup ? (
    <DiscussionCard topic={model} onImageTap={context.onImageTap} />
  ) : (
    <AskChatListCell reply={model.askInfo} showTime isQuestion context={context} />
  )
  // When canReply is false this value is false too, which React renders as nothing, so a closed
  // topic has no input.
  const composer = state.canReply && (
    <AskComposer
      conversation={conversation}
      topic={model}
      onLengthLearned={(file, seconds) => void reportLength(topic.replyId, file, seconds)}
    />
  )
  return (
    <QorSafeStack title="" topBar={<TopBar state={state} />} onWillPop={() => {}}>
      <AskThread
        context={context}
        replies={state.replies}
        question={question}
        composer={composer}
      />
    </QorSafeStack>
  )
})

const TopBar = observer(function TopBar({ state }: { state: AskChatListPageState }) {
  const { model } = state
  // A topic may have no counterpart; the empty object then keeps the destructuring from throwing,
  // and the title stays blank.
  const { name, className } = counterpartOf(model) ?? {}
  const person = (
    <>
      {name}
      {className && <small className="ask-chat-page__class"> ({className})</small>}
    </>
  )
  const place = { top: 'calc(var(--safe-area-top) + 52px)', right: 10 }
  const actions = (
    <>
      <label className="ask-chat-page__switch">
        允许回复
        <ZVSwitch name="允许回复" isOn={state.isOpen} toggle={() => void state.finishTopic()} />
      </label>
      {model.topicStatus !== 'FINISH' && (
        <ZVInkWell
          label="更多"
          className="ask-chat-page__more"
          clickGap={0}
          callBack={() => showAskMenu(menuOf(state), place)}
        >
          <OwnPicture src="images/icon_askChat_more.svg" alt="" width={22} height={22} />
        </ZVInkWell>
      )}
    </>
  )
  // Back goes through the conversation's leave(), which can ask first when an unsent answer waits.
  // Closing the layer directly would lose that answer without a word.
  return (
    <ZVNavBar
      title={state.isGroup ? model.topicName : person}
      actions={actions}
      navBackClick={() => void state.conversation.leave()}
    />
  )
})

/**
 * Built on each tap, so the entries fit the state of that moment. A free group with one reply gets
 * just the member entry; a group made from a question also gets 解散, however many replies it has.
 */
function menuOf(state: AskChatListPageState): AskMenuEntry[] {
  if (!state.isGroup) {
    return [{ title: '创建讨论组', icon: 'icon_askchat_create', act: () => state.createGroup() }]
  }
  const members = {
    title: '成员管理',
    icon: 'icon_askchat_member',
    act: () => state.manageMembers(),
  }
  const title = state.model.change ? '解散' : '删除'
  const end = { title, icon: 'icon_askchat_member_close', act: () => state.endGroup() }
  return state.canEndGroup ? [members, end] : [members]
}

const DiscussionCard = observer(function DiscussionCard(props: {
  topic: QorAskModel
  onImageTap: (url: string) => void
}) {
  const { topic, onImageTap } = props
  const mark = topic.topicStatus === 'OPEN' ? 'open' : 'close'
  // With a paperName the two parts are joined by a dot, otherwise by a space, which is also the
  // result when the topic has no content.
  const asker = [topic.publishUser.name, questionLineOf(topic)]
  return (
    <section className="ask-discussion-card">
      <OwnPicture src={`images/icon_askchat_${mark}.svg`} alt="" width={20} height={20} />
      <div>
        <h2>{topic.topicName}</h2>
        <small>{asker.join(topic.content?.paperName ? '·' : ' ')}</small>
        <p>{topic.content?.content}</p>
        <QorAskFilesView reply={topic.askInfo} onImageTap={onImageTap} />
      </div>
    </section>
  )
})
