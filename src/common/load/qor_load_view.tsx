import type { ReactNode } from 'react'
import { ZVBarBtn } from '../../kit/buttons/zv_bar_btn'
import { ZVRing } from '../../kit/feedback/zv_ring'
import { EmptyView } from './empty_view'
import './qor_load_view.css'

interface QorLoadViewProps {
  /** Given when the loading has failed. */
  retry?: (() => void) | undefined
  /** What the failure is called. */
  tip?: string | undefined
  /** Another way out of it. */
  children?: ReactNode
}

/** Stands where a page is being loaded, and offers to try again when that has failed. */
export function QorLoadView({
  retry,
  tip = '页面加载失败，请检查网络后重试',
  children,
}: QorLoadViewProps) {
  return (
    <div className="qor-load-view">
      {retry ? (
        <>
          <EmptyView tip={tip} height={200} />
          <div className="qor-load-view__retry">
            <ZVBarBtn title="重新加载" callBack={retry} bgColor="var(--main-color)" />
            {children}
          </div>
        </>
      ) : (
        <ZVRing />
      )}
    </div>
  )
}
