import type { ReactNode } from 'react'
import { RowArrow } from '../../common/icons/arrows'
import { ZVSingleBtn } from '../../kit/buttons/zv_single_btn'
import './user_center_cell.css'

interface UserCenterCellProps {
  title: string
  detail?: string | undefined
  /** Whether the row leads to another screen. */
  arrow?: boolean | undefined
  callBack: () => void
}

/** A row of the user centre and of the settings. */
export function UserCenterCell({ title, detail, arrow = true, callBack }: UserCenterCellProps) {
  return (
    <ZVSingleBtn callBack={callBack} className="user-center-cell">
      <span className="user-center-cell__title">{title}</span>
      {detail !== undefined && <span className="user-center-cell__detail">{detail}</span>}
      {arrow && <RowArrow />}
    </ZVSingleBtn>
  )
}

/** Rows that belong together, with lines between them. Without any row it takes no room. */
export function UserCenterCellGroup({ children }: { children: ReactNode }) {
  return <div className="user-center-cell-group">{children}</div>
}
