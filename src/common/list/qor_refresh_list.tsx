import { observer } from 'mobx-react-lite'
import { type ReactNode, type RefObject, useEffect, useLayoutEffect, useRef, useState } from 'react'
import type { QorRefreshListHead, QorRefreshStatus } from './qor_refresh_list_head'
import { QorRefreshListNotice } from './qor_refresh_list_notice'
import type { QorLoadMoreStatus, QorRefreshListFoot } from './qor_refresh_list_pages'
import { useRefreshListGesture } from './use_refresh_list_gesture'
import './qor_refresh_list.css'

const headTexts: Record<QorRefreshStatus, string> = {
  idle: '',
  pulling: '下拉刷新',
  ready: '释放刷新',
  refreshing: '刷新中...',
  done: '刷新完毕',
  failed: '刷新失败',
}

const footTexts: Record<QorLoadMoreStatus, string> = {
  idle: '上拉加载更多',
  pulling: '上拉加载更多',
  ready: '释放加载更多',
  loading: '加载中...',
  failed: '加载失败',
  exhausted: '没有更多数据了',
}

/** The next page is asked for while the end is still so far away. */
const loadAhead = '300px 0px'

interface QorRefreshListProps {
  /** Given, the list is refreshed by pulling it down. */
  head?: QorRefreshListHead | undefined
  /** Given, the next page follows when the end comes near or is pulled up. */
  pages?: QorRefreshListFoot | undefined
  /** A chat: it begins at the bottom, where its head is, and its ends show only their signs. */
  isUpward?: boolean
  className?: string | undefined
  children: ReactNode
}

/** The scrolling list of every screen. It fills the place it stands in. */
export function QorRefreshList(props: QorRefreshListProps) {
  const { head, pages, isUpward = false, className = '', children } = props
  const scroller = useRef<HTMLDivElement>(null)
  const gesture = useRefreshListGesture(scroller, head, pages, isUpward)
  return (
    <div
      ref={scroller}
      tabIndex={0}
      className={`qor-refresh-list ${isUpward ? 'qor-refresh-list--upward' : ''} ${className}`}
      {...gesture}
    >
      {head && <Head head={head} scroller={scroller} />}
      <div className="qor-refresh-list__content">{children}</div>
      {pages && <Foot pages={pages} scroller={scroller} isUpward={isUpward} />}
    </div>
  )
}

type Scroller = RefObject<HTMLDivElement | null>

const Head = observer(function Head(props: { head: QorRefreshListHead; scroller: Scroller }) {
  const { status, height } = props.head
  const { scroller } = props
  // while it goes it still says how the refresh ended
  const [told, setTold] = useState(status)
  if (status !== 'idle' && status !== told) setTold(status)
  // a finger that turns back while the browser scrolls must not move the rows twice
  useLayoutEffect(() => {
    if (isPull(status)) scroller.current?.scrollTo({ top: 0 })
  }, [status, height, scroller])
  const place = isPull(told) || told === 'idle' ? '' : 'qor-refresh-list__head--over'
  return (
    <div
      className={`qor-refresh-list__head qor-refresh-list__head--${status} ${place}`}
      style={{ height }}
    >
      <QorRefreshListNotice status={told} text={headTexts[told]} />
    </div>
  )
})

function isPull(status: string): boolean {
  return status === 'pulling' || status === 'ready'
}

const Foot = observer(function Foot(props: {
  pages: QorRefreshListFoot
  scroller: Scroller
  isUpward: boolean
}) {
  const { pages, scroller, isUpward } = props
  const { status, rows, footHeight } = pages
  const foot = useRef<HTMLButtonElement>(null)
  // watched anew after each page: a short one leaves the end in sight
  useEffect(() => {
    const watch = ([entry]: IntersectionObserverEntry[]) => {
      // after a failure the user decides
      if (entry?.isIntersecting === true && pages.status === 'idle') void pages.loadMore()
    }
    const observer = new IntersectionObserver(watch, {
      root: scroller.current,
      rootMargin: loadAhead,
    })
    if (foot.current) observer.observe(foot.current)
    return () => observer.disconnect()
  }, [pages, rows, scroller])
  // the rows follow the finger
  useLayoutEffect(() => {
    const top = isUpward ? -1e9 : 1e9
    if (isPull(status)) scroller.current?.scrollTo({ top })
  }, [status, footHeight, scroller, isUpward])
  // a chat that was loaded anew shows its newest row
  const [first] = rows
  useLayoutEffect(() => {
    if (isUpward) scroller.current?.scrollTo({ top: 0 })
  }, [first, scroller, isUpward])
  return (
    <button
      ref={foot}
      type="button"
      className="qor-refresh-list__foot"
      style={{ height: footHeight }}
      hidden={!pages.hasFoot || (isUpward && status === 'exhausted')}
      disabled={status !== 'failed'}
      onClick={() => void pages.loadMore()}
    >
      <QorRefreshListNotice status={status} text={footTexts[status]} />
    </button>
  )
})
