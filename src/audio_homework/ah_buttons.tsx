import { ZVSingleBtn } from '../kit/buttons/zv_single_btn'
import './ah_buttons.css'

interface AHButtonsProps {
  title: string
  /** Absent: the button is faint. */
  callBack: (() => void) | undefined
  clickGap?: number | undefined
  /** Given, "上一题" stands to the left of it. */
  onPrevious?: (() => void) | undefined
}

/**
 * The bar at the foot of a correcting page: one button, or two. The main one stays the same button
 * when the other comes or goes, so that a double tap never counts twice.
 */
export function AHButtons({ title, callBack, clickGap, onPrevious }: AHButtonsProps) {
  return (
    <div className="ah-buttons">
      {onPrevious && (
        <ZVSingleBtn callBack={onPrevious} clickGap={0} className="ah-buttons__previous">
          上一题
        </ZVSingleBtn>
      )}
      <ZVSingleBtn callBack={callBack} clickGap={clickGap} className="ah-buttons__main">
        {title}
      </ZVSingleBtn>
    </div>
  )
}
