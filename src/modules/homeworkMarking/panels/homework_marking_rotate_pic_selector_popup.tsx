/*
 * Opens a small menu above a tool button in which pictures are chosen by number, then hands the
 * chosen indexes to the caller. The position is measured once, at the tap, and passed to the popup
 * as style values. The choice lives in the popup until it is confirmed.
 */
import { type CSSProperties, useState } from 'react'
import { ZVSingleBtn } from '../../../kit/buttons/zv_single_btn'
import { useLayer } from '../../../kit/navigation/zv_navigator_view'
import { ZVPopup } from '../../../kit/sheets/zv_popup'
import { OwnPicture } from '../../../kit/frame/own_picture'
import { MarkingSettingOption } from '../../../marking/controls/sheets/marking_setting_row'
import { switchValue } from '../../../marking/controls/scores/score_values'
import './homework_marking_rotate_pic_selector_popup.css'

interface SelectorProps {
  imageCount: number
  /**
   * Gets zero-based indexes, and at least one, since the confirm button has no callback while
   * nothing is chosen.
   */
  onPicked: (indexes: number[]) => void
}

/** Asks, above the tool that was tapped, which pictures are to be turned. */
export function showRotatePicSelectorPopup(tool: Element, selector: SelectorProps): void {
  // The tap may land on an icon inside the button, so the button around it is measured; without
  // one the element itself is.
  const { left, right, top } = (tool.closest('button') ?? tool).getBoundingClientRect()
  // The tip points at the middle of the button: edges at 100 and 140 give 120px. `bottom` counts
  // from the lower edge of the window: with a height of 800 and a top of 700 it is 102, which
  // leaves a gap of 2 pixels.
  const place = {
    '--tip': `${(left + right) / 2}px`,
    '--count': selector.imageCount,
    bottom: innerHeight - top + 2,
  }
  ZVPopup.showMenu(() => <HomeworkMarkingRotatePicSelectorPopup {...selector} place={place} />, {
    duration: 100,
    closesOnBack: true,
  })
}

function HomeworkMarkingRotatePicSelectorPopup(props: SelectorProps & { place: CSSProperties }) {
  const { imageCount, onPicked, place } = props
  const layer = useLayer()
  const [chosen, setChosen] = useState<number[]>([])
  const confirm = () => {
    // The menu closes before the caller acts on the choice.
    layer.close()
    onPicked(chosen)
  }
  return (
    <div className="rotate-pic-selector" style={place} role="group" aria-label="选择要旋转的图片">
      {/* a finger that misses a number must not close the popup */}
      <div className="rotate-pic-selector__box" onClick={(event) => event.stopPropagation()}>
        <div className="rotate-pic-selector__pictures">
          {Array.from({ length: imageCount }, (_, index) => (
            <MarkingSettingOption
              key={index}
              title={String(index + 1)}
              selected={chosen.includes(index)}
              tap={() => setChosen(switchValue(chosen, index))}
              shape="square"
            />
          ))}
        </div>
        <ZVSingleBtn
          callBack={chosen.length > 0 ? confirm : undefined}
          label="旋转"
          className="rotate-pic-selector__confirm"
        >
          <OwnPicture src="images/ic_mark_right.svg" alt="" width={18} height={14} />
        </ZVSingleBtn>
      </div>
    </div>
  )
}
