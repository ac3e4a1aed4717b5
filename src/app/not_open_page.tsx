import { QorEmptyView } from '../common/load/qor_empty_view'
import { QorSafeStack } from '../common/page/qor_safe_stack'
import { useLayer } from '../kit/navigation/zv_navigator_view'
import { QorRouter } from '../kit/navigation/qor_router'

/** Stands in for a screen, or for a tab of the tab view, that is not open to users yet. */
export function NotOpenPage({ title = '' }: { title?: string }) {
  const isTab = QorRouter.isAboveHome(useLayer())
  return (
    <QorSafeStack title={title} leading={isTab ? <></> : undefined}>
      <QorEmptyView tip="暂未开放" />
    </QorSafeStack>
  )
}
