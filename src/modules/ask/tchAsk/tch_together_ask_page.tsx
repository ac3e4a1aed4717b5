/*
 * Lets further unanswered topics be ticked, to be answered with the same reply. The state loads
 * the topics, counts them for the title and serves as the `choice` of each card; nothing reaches
 * the caller until the button is pressed.
 */
import { observer } from 'mobx-react-lite'
import { QorSafeStack } from '../../../common/page/qor_safe_stack'
import { ZVSingleBtnView } from '../../../kit/buttons/zv_single_btn_view'
import { useScreenState } from '../../../kit/life/use_screen_state'
import type { PageProps } from '../../../kit/navigation/qor_routes'
import { useLayer } from '../../../kit/navigation/zv_navigator_view'
import { TogetherAskListCell } from '../views/qor_ask_list_cell'
import { TchTogetherAskPageState } from './tch_together_ask_page_state'
import { TopicGrid } from './topic_grid'
import './tch_together_ask_page.css'

export const TchTogetherAskPage = observer(function TchTogetherAskPage({
  args,
}: PageProps<'/TchTogetherAskPage'>) {
  const layer = useLayer()
  const state = useScreenState(() => new TchTogetherAskPageState(args))
  // Hands over the whole choice, not the changes to it. It can be empty, when everything chosen
  // earlier was taken back.
  const confirm = () => {
    args.callBack(state.chosen)
    layer.close()
  }
  return (
    <QorSafeStack title={`${state.otherCount}个未答`}>
      <div className="tch-together-ask-page">
        <TopicGrid page={state}>
          {(topic) => <TogetherAskListCell model={topic} choice={state} />}
        </TopicGrid>
        <ZVSingleBtnView
          title="确定"
          bgColor="var(--main-color)"
          callBack={state.canConfirm ? confirm : undefined}
        />
      </div>
    </QorSafeStack>
  )
})
