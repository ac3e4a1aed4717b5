import type { ReactNode } from 'react'
import { ZVSingleBtn } from '../../kit/buttons/zv_single_btn'
import { useLayer } from '../../kit/navigation/zv_navigator_view'
import { ZVPopupList } from '../../kit/sheets/zv_popup_list'
import { MenuArrow } from '../icons/arrows'
import './qor_selection.css'

interface QorSelectionBarProps {
  count: number
  /** Given, it stands in place of a count of 0 and of the link to the details. */
  emptyText?: string
  /** For details that open above the bar and leave it in sight: its arrow follows them. */
  areDetailsOpen?: boolean
  onDetails: () => void
  onConfirm: () => void
}

/** The foot of a screen on which people are ticked. Its buttons need at least one. */
export function QorSelectionBar(props: QorSelectionBarProps) {
  const { count, emptyText, areDetailsOpen, onDetails, onConfirm } = props
  const arrow = areDetailsOpen === false ? 'down' : 'up'
  const hasChoice = count > 0
  return (
    <div className="qor-selection__bar qor-selection__bar--foot">
      {!hasChoice && emptyText ? (
        <span>
          已选：<small>{emptyText}</small>
        </span>
      ) : (
        <>
          <Count count={count} />
          <ZVSingleBtn
            callBack={hasChoice ? onDetails : undefined}
            clickGap={300}
            className="qor-selection__link"
          >
            详细
            <MenuArrow isOpen={arrow === 'up'} />
          </ZVSingleBtn>
        </>
      )}
      <ZVSingleBtn callBack={hasChoice ? onConfirm : undefined} className="qor-selection__confirm">
        确定
      </ZVSingleBtn>
    </div>
  )
}

interface QorSelectionListProps {
  /** One without `onRemove` has to stay. */
  entries: readonly { key: string; label: ReactNode; onRemove: (() => void) | undefined }[]
}

/** All who are ticked, to be taken out again. */
export function QorSelectionSheet({
  height,
  entries,
}: QorSelectionListProps & { height: number | string }) {
  const layer = useLayer()
  return (
    <div className="qor-selection" style={{ height }}>
      <div className="qor-selection__bar">
        <Count count={entries.length} />
        <ZVSingleBtn callBack={() => layer.close()} className="qor-selection__link">
          确定
        </ZVSingleBtn>
      </div>
      <QorSelectionList entries={entries} />
    </div>
  )
}

/** The same, in a sheet with a head of its own. */
export function QorSelectionList({ entries }: QorSelectionListProps) {
  return (
    <ZVPopupList className="qor-selection__list">
      {entries.map(({ key, label, onRemove }) => (
        <div key={key} className="qor-selection__bar">
          <span>{label}</span>
          {onRemove && (
            <ZVSingleBtn callBack={onRemove} className="qor-selection__remove">
              移除
            </ZVSingleBtn>
          )}
        </div>
      ))}
    </ZVPopupList>
  )
}

function Count({ count }: { count: number }) {
  return (
    <span>
      已选：<em>{count}</em> 人
    </span>
  )
}
