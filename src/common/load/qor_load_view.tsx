import { type ReactNode, useLayoutEffect } from 'react'
import { ZVBarBtn } from '../../kit/buttons/zv_bar_btn'
import { ZVRing } from '../../kit/feedback/zv_ring'
import { ZVToast } from '../../kit/feedback/zv_toast'
import type { QorFailure } from '../../net/ask'
import { ZVNetError } from '../../net/request/zv_net_error'
import { EmptyView } from './empty_view'
import './qor_load_view.css'

interface QorLoadViewProps {
  /** Given when the loading has failed. */
  retry?: (() => void) | undefined
  retryTitle?: string | undefined
  /** What has failed. The server's own reason, if it gave one, says more than any `tip`. */
  failure?: QorFailure | undefined
  /** What the failure is called otherwise. */
  tip?: string | undefined
  /** Another way out of it. */
  children?: ReactNode
}

/** Stands where a page is being loaded, and offers to try again when that has failed. */
export function QorLoadView(props: QorLoadViewProps) {
  const { retry, retryTitle = '重新加载', failure, tip, children } = props
  // the page says it itself
  useLayoutEffect(() => failure && ZVToast.withdraw(failure.message), [failure])
  const isRefused = failure && failure.message !== ZVNetError.zvnet_commonMsg
  const otherwise = `页面加载失败，${isRefused ? '请稍后' : '请检查网络后'}重试`
  const text = (isRefused && failure.message) || tip || otherwise
  return (
    <div className="qor-load-view">
      {retry ? (
        <>
          <EmptyView tip={text} height={200} />
          <div className="qor-load-view__retry">
            <ZVBarBtn title={retryTitle} callBack={retry} bgColor="var(--main-color)" />
            {children}
          </div>
        </>
      ) : (
        <ZVRing />
      )}
    </div>
  )
}
