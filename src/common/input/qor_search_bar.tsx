import { type ReactNode, useRef } from 'react'
import { ZVInkWell, type ZVInkWellProps } from '../../kit/buttons/zv_ink_well'
import { OwnPicture } from '../../kit/frame/own_picture'
import './qor_search_bar.css'

interface BarProps {
  placeholder: string
  /** At the right of the field: `QorSearchCancel`, `QorSearchFilter` or a `QorSearchAction`. */
  children?: ReactNode
}

interface QorSearchBarProps extends BarProps {
  value: string
  onChange: (text: string) => void
  /** The keyboard's search key. */
  onSubmit: (text: string) => void
  /** Told after the clear button has emptied the field. */
  onClear?: (() => void) | undefined
}

/** The bar with a search field. Typing searches nothing; the keyboard's search key does. */
export function QorSearchBar(props: QorSearchBarProps) {
  const { placeholder, value, onChange, onSubmit, onClear, children } = props
  const field = useRef<HTMLInputElement>(null)
  const clear = () => {
    onChange('')
    onClear?.()
  }
  return (
    <div className="qor-search-bar">
      {/* a form, so that the Enter that ends a word of Pinyin submits nothing */}
      <form
        role="search"
        className="qor-search-bar__box"
        onSubmit={(event) => {
          event.preventDefault()
          field.current?.blur()
          onSubmit(value)
        }}
      >
        <SearchIcon />
        <input
          className="bare-input"
          ref={field}
          type="search"
          enterKeyHint="search"
          autoComplete="off"
          aria-label={placeholder}
          placeholder={placeholder}
          value={value}
          onChange={(event) => onChange(event.target.value)}
        />
        {value !== '' && (
          <ZVInkWell callBack={clear} clickGap={0} label="清除" className="qor-search-bar__clear">
            <OwnPicture src="images/icon_search_clear.svg" alt="" width={16} height={16} />
          </ZVInkWell>
        )}
      </form>
      {children}
    </div>
  )
}

/** Looks like the search bar, and opens the page that searches. */
export function QorSearchEntry({ placeholder, onTap, children }: BarProps & { onTap: () => void }) {
  return (
    <div className="qor-search-bar">
      <ZVInkWell callBack={onTap} className="qor-search-bar__box qor-search-bar__box--entry">
        <SearchIcon />
        <span className="qor-search-bar__placeholder">{placeholder}</span>
      </ZVInkWell>
      {children}
    </div>
  )
}

export function QorSearchCancel({ onTap }: { onTap: () => void }) {
  return (
    <ZVInkWell callBack={onTap} className="qor-search-bar__action qor-search-bar__action--cancel">
      取消
    </ZVInkWell>
  )
}

export function QorSearchFilter({ onTap }: { onTap: () => void }) {
  return (
    <QorSearchAction callBack={onTap} clickGap={0}>
      筛选
      <OwnPicture src="images/icon_tool_sift.svg" alt="" width={14} height={14} />
    </QorSearchAction>
  )
}

export function QorSearchAction(props: Omit<ZVInkWellProps, 'className'>) {
  return <ZVInkWell {...props} className="qor-search-bar__action" />
}

function SearchIcon() {
  return <OwnPicture src="images/icon_search.svg" alt="" width={16} height={16} />
}
