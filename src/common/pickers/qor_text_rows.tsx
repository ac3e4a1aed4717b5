import { ZVInkWell } from '../../kit/buttons/zv_ink_well'
import { useLayer } from '../../kit/navigation/zv_navigator_view'
import { usePicked } from '../../kit/sheets/use_picked'
import { ZVPopupList } from '../../kit/sheets/zv_popup_list'
import './qor_text_rows.css'

export interface QorTextRowsProps {
  dataSource: readonly string[]
  selectedIndex: number
  /** Told only of another row than the present one. */
  onSelected: (index: number) => void
  /** The present row was chosen again. */
  onReselected?: () => void
  disabledIndexes?: ReadonlySet<number> | undefined
}

/** A list of texts to pick from. A tap on any of them closes the layer that the list stands on. */
export function QorTextRows(props: QorTextRowsProps) {
  const { dataSource, selectedIndex, onSelected, onReselected, disabledIndexes } = props
  const layer = useLayer()
  const [shownIndex, pick] = usePicked(selectedIndex)
  const choose = (index: number) => {
    pick(index)
    layer.close()
    if (index === selectedIndex) onReselected?.()
    else onSelected(index)
  }
  return (
    <ZVPopupList choice={selectedIndex} role="menu" className="qor-text-rows">
      {dataSource.map((text, index) => (
        <ZVInkWell
          key={index}
          role="menuitemradio"
          pressed={index === shownIndex}
          callBack={disabledIndexes?.has(index) ? undefined : () => choose(index)}
          className={`qor-text-rows__row ${index === shownIndex ? 'qor-text-rows__row--selected' : ''}`}
        >
          <span className="qor-text-rows__text">{text}</span>
        </ZVInkWell>
      ))}
    </ZVPopupList>
  )
}
