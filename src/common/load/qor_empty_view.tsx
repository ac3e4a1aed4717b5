import { EmptyView } from './empty_view'

interface QorEmptyViewProps {
  tip?: string | undefined
  /** Absent: as high as the place it stands in. */
  height?: number | undefined
}

/** Stands in place of an empty list. */
export function QorEmptyView({ tip = '暂无内容', height }: QorEmptyViewProps) {
  return <EmptyView tip={tip} picture="images/icon_common_nodata.svg" height={height} />
}
