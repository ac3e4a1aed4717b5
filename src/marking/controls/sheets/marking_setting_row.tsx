import { observer } from 'mobx-react-lite'
import type { ReactNode } from 'react'
import { ZVSingleBtn } from '../../../kit/buttons/zv_single_btn'
import './marking_setting_row.css'

interface MarkingSettingRowProps {
  title: string
  children?: ReactNode
}

/** A setting: its title and its options. */
export function MarkingSettingRow({ title, children }: MarkingSettingRowProps) {
  return (
    <div className="marking-setting-row" role="group" aria-label={title}>
      <h3 className="marking-setting-row__title">{title}</h3>
      <div className="marking-setting-row__options">{children}</div>
    </div>
  )
}

type Shape = 'wide' | 'round' | 'square'

interface MarkingSettingOptionProps {
  title: string
  selected: boolean
  /** Absent: the option is not to be had now. */
  tap: (() => void) | undefined
  shape?: Shape | undefined
}

export function MarkingSettingOption({ title, selected, tap, shape }: MarkingSettingOptionProps) {
  return (
    <ZVSingleBtn
      callBack={tap}
      clickGap={0}
      pressed={selected}
      className={`marking-setting-option marking-setting-option--${shape ?? 'wide'}`}
    >
      {title}
    </ZVSingleBtn>
  )
}

interface MarkingSettingChoiceProps<T> {
  title: string
  options: readonly { value: T; title: string; isActive?: boolean }[]
  isChosen: (value: T) => boolean
  choose: (value: T) => void
  shape?: Shape
}

/** A setting of which one option is chosen. */
export const MarkingSettingChoice = observer(function MarkingSettingChoice<
  T extends string | number,
>(props: MarkingSettingChoiceProps<T>) {
  const { title, options, isChosen, choose, shape } = props
  const chooseOther = (value: T) => {
    if (!isChosen(value)) choose(value)
  }
  return (
    <MarkingSettingRow title={title}>
      {options.map(({ value, title, isActive = true }) => (
        <MarkingSettingOption
          key={value}
          title={title}
          selected={isChosen(value)}
          tap={isActive ? () => chooseOther(value) : undefined}
          shape={shape}
        />
      ))}
    </MarkingSettingRow>
  )
})
