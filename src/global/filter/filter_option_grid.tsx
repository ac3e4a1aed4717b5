/*
 * Lays out options as a grid of radio buttons and reports the one picked. It keeps no selection of
 * its own: the checked button follows from the selected code, so the caller must store the new
 * option for the change to show.
 */
import { observer } from 'mobx-react-lite'
import { useId } from 'react'
import { QorCommonUiSetting } from '../../common/page/qor_common_ui_setting'
import type { FilterOption } from './filter_choice'
import './filter_option_grid.css'

interface FilterOptionGridProps {
  label: string
  options: readonly FilterOption[]
  /**
   * Compared by code alone, so codes must be unique within the options; they serve as the React
   * keys too.
   */
  selected: Pick<FilterOption, 'code'>
  /**
   * Set on the fieldset, which disables all the radio buttons inside it.
   */
  disabled?: boolean
  /** Absent: as many as a filter has. */
  columns?: number
  onSelected: (option: FilterOption) => void
}

/** Options of which one is chosen, all in sight. */
export const FilterOptionGrid = observer(function FilterOptionGrid(props: FilterOptionGridProps) {
  const { label, options, selected, disabled, onSelected } = props
  // Radio buttons with the same name exclude one another, so each grid needs its own name to stay
  // independent of the others in a drawer.
  const name = useId()
  const columns = props.columns ?? QorCommonUiSetting.instance.siftRowCount
  return (
    <fieldset className="filter-option-grid" disabled={disabled}>
      <legend className="filter-option-grid__label">{label}</legend>
      <div
        className="filter-option-grid__options"
        style={{ gridTemplateColumns: `repeat(${columns}, minmax(0, 1fr))` }}
      >
        {options.map((option) => (
          <label key={option.code} className="filter-option-grid__option">
            <input
              type="radio"
              name={name}
              checked={option.code === selected.code}
              onChange={() => onSelected(option)}
            />
            <span>{option.name}</span>
          </label>
        ))}
      </div>
    </fieldset>
  )
})
