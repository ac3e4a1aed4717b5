import { ZVInkWell } from '../../kit/buttons/zv_ink_well'
import './table_header_item.css'

interface TableHeaderItemProps {
  title: string
  /** The column's share of the width. */
  flex?: number | undefined
  /** A tap on the cell. It sorts by this column. */
  onTap?: (() => void) | undefined
  /** The picture that tells the order, in a cell with `onTap`. */
  iconName?: string | undefined
  textColor?: string | undefined
}

/** A column's title at the head of a table. */
export function TableHeaderItem(props: TableHeaderItemProps) {
  const { title, flex = 1, onTap, iconName, textColor: color } = props
  if (!onTap) {
    return (
      <div className="table-header-item" style={{ flex, color }}>
        {title}
      </div>
    )
  }
  return (
    <ZVInkWell callBack={onTap} clickGap={0} className="table-header-item" style={{ flex, color }}>
      {title}
      {iconName && <img src={iconName} alt="" width={8} height={11} />}
    </ZVInkWell>
  )
}

/** A cell below a title with the same `flex`. */
export function TableContentItem({ text, flex = 1 }: { text: string; flex?: number | undefined }) {
  return (
    <div className="table-content-item" style={{ flex }}>
      <span className="table-content-item__text">{text}</span>
    </div>
  )
}
