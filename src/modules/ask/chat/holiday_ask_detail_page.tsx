/*
 * Shows a holiday conversation with one student: name and actions on top, the thread below, and a
 * composer only while a reply is allowed. The route's args go into the state object, whose
 * observed getters decide what is drawn. Taps go back to that state or to its conversation, and
 * the state closes the page through the layer.
 */
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { QorSafeStack } from '../../../common/page/qor_safe_stack'
import { ZVInkWell } from '../../../kit/buttons/zv_ink_well'
import { useScreenState } from '../../../kit/life/use_screen_state'
import type { PageProps } from '../../../kit/navigation/qor_routes'
import { useLayer } from '../../../kit/navigation/zv_navigator_view'
import { previewPictures } from '../../homework/media/hd_thumbnails'
import { AskComposer } from './composer/ask_composer'
import { HolidayAskDetailPageState } from './holiday_ask_detail_page_state'
import { AskThread } from './thread/ask_thread'
import './holiday_ask_detail_page.css'

export const HolidayAskDetailPage = observer(function HolidayAskDetailPage({
  args,
}: PageProps<'/HolidayAskDetailPage'>) {
  const layer = useLayer()
  const state = useScreenState(() => new HolidayAskDetailPageState(args, () => layer.close()))
  const { model, conversation } = state
  // useState without its setter keeps the first object across renders. It may hold the
  // conversation, which the state creates once and never replaces.
  const [context] = useState({
    conversation,
    // The pictures are read at the tap, so pages loaded since the first render count too. Of three
    // pictures, the second gives index 1.
    onImageTap: (url: string) => previewPictures(state.pictures, state.pictures.indexOf(url)),
  })
  const actions = (
    <div className="holiday-ask-actions">
      {model && state.hasQuestion && (
        <ZVInkWell callBack={() => conversation.openQuestion(model)}>原题</ZVInkWell>
      )}
      {state.canMute && (
        <ZVInkWell callBack={() => void state.toggleMute()}>
          {state.mayAsk ? '禁言' : '取消禁言'}
        </ZVInkWell>
      )}
    </div>
  )
  return (
    <QorSafeStack
      title={model?.publishUser.name ?? ''}
      actions={actions}
      navBackClick={() => void conversation.leave()}
      onWillPop={() => {}}
    >
      <AskThread
        context={context}
        replies={conversation.thread.rows}
        tips={state.tips}
        composer={state.canReply && <AskComposer conversation={conversation} topic={model} />}
      />
    </QorSafeStack>
  )
})
