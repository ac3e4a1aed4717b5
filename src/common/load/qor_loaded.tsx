import { observer } from 'mobx-react-lite'
import type { ReactNode } from 'react'
import { useNextScreens } from '../../kit/navigation/next_screens'
import type { QorFailure } from '../../net/ask'
import { QorEmptyView } from './qor_empty_view'
import { QorLoadView } from './qor_load_view'

/** A `QorLoad`, or the rows of a `QorRefreshListPages`. */
interface Loading<T> {
  readonly value: T | undefined
  readonly status: string
  readonly failure?: QorFailure | undefined
  reload(): unknown
}

interface QorLoadedProps<T> {
  load: Loading<T>
  /** In place of the ring: `null` where a list's head or the overlay shows the wait. */
  loading?: ReactNode
  /** In place of "暂无内容". */
  empty?: ReactNode
  /** Absent: a list without entries is empty. */
  isEmpty?: (value: T) => boolean
  /** Absent below a table, which shows the rows itself. */
  children?: (value: T) => ReactNode
}

/** Shows what was loaded, or else that it loads, has failed and can be tried again, or is empty. */
export const QorLoaded = observer(function QorLoaded<T>(props: QorLoadedProps<T>) {
  const { load, loading = <QorLoadView />, empty = <QorEmptyView />, isEmpty = hasNoRows } = props
  const { value, status, failure } = load
  useNextScreens(value !== undefined)
  if (value !== undefined) return isEmpty(value) ? empty : props.children?.(value)
  if (status !== 'failed') return loading
  return <QorLoadView failure={failure} retry={() => void load.reload()} />
})

function hasNoRows(value: unknown): boolean {
  return Array.isArray(value) && value.length === 0
}
