/*
 * Draws the icon and text for an end of a list. One table serves the statuses of both ends, and
 * the status also names the CSS modifier class.
 */
import type { QorRefreshStatus } from './qor_refresh_list_head'
import type { QorLoadMoreStatus } from './qor_refresh_list_pages'
import './qor_refresh_list_notice.css'

const arrow = 'M12 4v15M6 13l6 6 6-6'
/**
 * Runs clockwise from the top to the left, three quarters of a circle.
 */
const ring = 'M12 4a8 8 0 1 1-8 8'
const tick = 'M5 12.500l5 5L19 7.500'
const cross = 'M6.500 6.500l11 11M17.500 6.500l-11 11'

/**
 * The key type demands an entry for every status of both unions; `exhausted` has no icon.
 */
const icons: Record<QorRefreshStatus | QorLoadMoreStatus, string | undefined> = {
  idle: arrow,
  pulling: arrow,
  ready: arrow,
  refreshing: ring,
  loading: ring,
  done: tick,
  failed: cross,
  exhausted: undefined,
}

interface QorRefreshListNoticeProps {
  status: QorRefreshStatus | QorLoadMoreStatus
  text: string
}

/** What an end of a list says of itself. */
export function QorRefreshListNotice({ status, text }: QorRefreshListNoticeProps) {
  const icon = icons[status]
  return (
    <span className={`qor-refresh-list__notice qor-refresh-list__notice--${status}`}>
      {icon && (
        <svg viewBox="0 0 24 24" width="18" height="18" aria-hidden>
          <path d={icon} />
        </svg>
      )}
      {text}
    </span>
  )
}
