import { ZVSingleBtn } from '../../kit/buttons/zv_single_btn'
import { OwnPicture } from '../../kit/frame/own_picture'
import type { Neighbours } from './filter_state'
import './filter_stepper.css'

interface FilterStepperProps<T> {
  /** What the value is called. */
  name: string
  value: string
  neighbours: Neighbours<T>
  onStep: (value: T) => void
}

/** A value between two arrows that lead to the one before and the one after it. */
export function FilterStepper<T>({ name, value, neighbours, onStep }: FilterStepperProps<T>) {
  const { previous, next } = neighbours
  return (
    <div className="filter-stepper">
      <span className="filter-stepper__name">{name}：</span>
      <Arrow
        label={`上一${name}`}
        icon={previous ? 'icon_xueqing_lastenable' : 'ic_filter_left_arrow_disable'}
        callBack={previous && (() => onStep(previous))}
      />
      <span className="filter-stepper__value">{value}</span>
      <Arrow
        label={`下一${name}`}
        icon={next ? 'icon_xueqing_nextenable' : 'ic_filter_right_arrow_disable'}
        callBack={next && (() => onStep(next))}
      />
    </div>
  )
}

function Arrow(props: { label: string; icon: string; callBack: (() => void) | undefined }) {
  const { label, icon, callBack } = props
  return (
    // several steps are often needed, one right after the other
    <ZVSingleBtn
      label={label}
      callBack={callBack}
      clickGap={0}
      radius={4}
      btnWidth={44}
      btnHeight={44}
    >
      <OwnPicture src={`images/${icon}.svg`} alt="" width={34} height={34} />
    </ZVSingleBtn>
  )
}
