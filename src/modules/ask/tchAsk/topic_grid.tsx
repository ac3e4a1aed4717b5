/*
 * Lays out a page's topics through `TaskList` and provides the page's `AudioManager` to the cards,
 * so that the voice messages and links inside them share one player. The caller decides by
 * `children` how a topic looks.
 */
import { observer } from 'mobx-react-lite'
import type { ReactNode } from 'react'
import type { QorRefreshListPages } from '../../../common/list/qor_refresh_list_pages'
import { QorCommonDefine } from '../../../common/qor_common_define'
import type { AudioManager } from '../../../common/sound/audio_manager'
import { AudioManagerContext } from '../../../common/sound/audio_play_item'
import { TaskList } from '../../../global/task_tab/task_tab'
import type { QorAskModel } from '../model/qor_ask_model'

/**
 * Asks for no more than `list` and `audio`, so different page states fit, whatever their list is
 * searched by.
 */
interface TopicGridProps<Query> {
  page: { list: QorRefreshListPages<QorAskModel, Query>; audio: AudioManager }
  children: (topic: QorAskModel) => ReactNode
}

/** The cards of topics, in as many columns as the device has room for. */
export const TopicGrid = observer(function TopicGrid<Query>({
  page,
  children,
}: TopicGridProps<Query>) {
  // Counts only on a tablet; a phone keeps one column even in landscape.
  const onTablet = QorCommonDefine.isLandscape() ? 3 : 2
  return (
    <AudioManagerContext value={page.audio}>
      <TaskList list={page.list} columns={QorCommonDefine.isIpad() ? onTablet : 1}>
        {children}
      </TaskList>
    </AudioManagerContext>
  )
})
